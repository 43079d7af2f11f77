/*
 * Gives a gRPC completion queue a thread, and each operation a callback. Begin() puts the callback
 * on the heap and uses its address as the tag; Serve() takes it back, runs it and frees it.
 * Close() must keep its order: refuse new operations, abort those under way, shut the queue down,
 * then wait for the thread to drain it.
 */
#include "completions.h"

#include <utility>
#include <vector>

#include <grpc/grpc.h>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

void KeepGrpcAlive() {
  static std::once_flag once;
  std::call_once(once, &grpc_init);
}

grpc::ByteBuffer BufferOf(const std::string& bytes) {
  const grpc::Slice slice(bytes);
  return {&slice, 1};
}

std::string BytesOf(const grpc::ByteBuffer& buffer) {
  std::string bytes;
  if (std::vector<grpc::Slice> slices; buffer.Dump(&slices).ok()) {
    for (const grpc::Slice& slice : slices) bytes.append(slice.begin(), slice.end());
  }
  return bytes;
}

Completions::Completions(std::unique_ptr<grpc::CompletionQueue> queue)
    : queue_(std::move(queue)), thread_(&Completions::Serve, this) {}

Completions::~Completions() {
  Close();
}

void Completions::Begin(const Start& start, Done done) {
  if (const std::lock_guard lock(mutex_); !is_closed_) return start(new Done(std::move(done)));
  // The lock is free again here, so done may itself call Begin().
  done(false);
}

void Completions::Close(const std::function<void()>& abort) {
  {
    const std::lock_guard lock(mutex_);
    if (std::exchange(is_closed_, true)) return;
    if (abort) abort();
  }
  queue_->Shutdown();
  thread_.join();
}

void Completions::Serve() {
  void* tag = nullptr;
  // Next() returns false only when the queue is both shut down and empty.
  for (bool ok = false; queue_->Next(&tag, &ok);) {
    // An operation may end before whoever began it is through with that.
    { const std::lock_guard lock(mutex_); }
    const std::unique_ptr<Done> done(static_cast<Done*>(tag));
    Log::Guard([&] { (*done)(ok); });
  }
}

}  // namespace OrvikGames::Tamsic
