#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include <grpcpp/completion_queue.h>
#include <grpcpp/support/byte_buffer.h>

namespace OrvikGames::Tamsic {

// gRPC stays set up for the life of the process: to tear it down after each battle would only take time.
void KeepGrpcAlive();

grpc::ByteBuffer BufferOf(const std::string& bytes);
std::string BytesOf(const grpc::ByteBuffer& buffer);

// A queue of gRPC, and a thread of ours that hears how its operations end.
class Completions final {
 public:
  using Start = std::function<void(void* tag)>;
  using Done = std::function<void(bool ok)>;

  explicit Completions(std::unique_ptr<grpc::CompletionQueue> queue);
  ~Completions();

  grpc::CompletionQueue& Queue() { return *queue_; }

  // Runs `start` with the tag for one operation, never two at once. Once closed, the operation fails inside this call.
  void Begin(const Start& start, Done done);
  // No operation begins any more. Returns when those under way have ended, which `abort` must see to.
  void Close(const std::function<void()>& abort = nullptr);

 private:
  void Serve();

  const std::unique_ptr<grpc::CompletionQueue> queue_;
  std::mutex mutex_;
  bool is_closed_ = false;
  std::thread thread_;
};

}  // namespace OrvikGames::Tamsic
