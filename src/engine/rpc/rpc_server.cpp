/*
 * Runs a gRPC server that passes each call to one handler, as a method name and raw bytes.
 * Machinery keeps a request for the next call pending; when one comes, it asks for another, reads
 * the message and gives the handler a ServerCall. That refers to its Wire weakly, while open_
 * keeps the Wire alive until its last operation has ended. Answers may come from any thread, so
 * Wire and Machinery each guard their state with a mutex.
 */
#include "engine/rpc/rpc_server.h"

#include <deque>
#include <set>

#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/security/server_credentials.h>
#include <grpcpp/server.h>
#include <grpcpp/server_builder.h>

#include "engine/lifetime/subscription.h"
#include "engine/log/log.h"
#include "engine/text/format.h"

#include "completions.h"

namespace OrvikGames::Tamsic {

// gRPC takes one operation at a time from each call, so the others line up here.
class ServerCall::Wire final : public std::enable_shared_from_this<Wire> {
 public:
  // Whoever is told of the end lets go of the call.
  Wire(Completions& completions, std::function<void(const Shared<Wire>&)> ended)
      : completions_(completions), ended_(std::move(ended)) {}

  void SendHeaders() {
    Enqueue([this](void* tag) { stream.SendInitialMetadata(tag); });
  }

  void Write(std::string message) {
    Enqueue([this, message = std::move(message)](void* tag) { stream.Write(BufferOf(message), tag); });
  }

  void Finish(RpcStatus status) {
    const auto finish = [this, status = std::move(status)](void* tag) {
      // Trailers go out with the status, so they must be added before the stream is finished.
      for (const auto& [key, value] : status.trailers) context.AddTrailingMetadata(key, value);
      stream.Finish({static_cast<grpc::StatusCode>(status.code), status.detail}, tag);
    };
    Enqueue(finish, true);
  }

  grpc::GenericServerContext context;
  grpc::GenericServerAsyncReaderWriter stream{&context};
  grpc::ByteBuffer request;

 private:
  void Enqueue(Completions::Start operation, bool is_last = false) {
    {
      const std::lock_guard lock(mutex_);
      if (takes_no_more_) return;
      takes_no_more_ = is_last;
      waiting_.push_back(operation);
      if (waiting_.size() > 1) return;
    }
    Begin(operation);
  }

  void Begin(const Completions::Start& operation) {
    completions_.Begin(operation, [self = shared_from_this()](bool ok) { self->GoOn(ok); });
  }

  // Headers, a message and a status sent in a row leave three operations in line. Each completion
  // removes the front one and begins the next; the third finds the line empty and closed, and
  // calls ended_.
  void GoOn(bool ok) {
    std::unique_lock lock(mutex_);
    waiting_.pop_front();
    // After a failure nothing more can be sent on this call, so the rest is dropped and the call
    // is over.
    if (!ok) waiting_.clear();
    takes_no_more_ |= !ok;
    const Completions::Start next = waiting_.empty() ? nullptr : waiting_.front();
    const bool has_ended = !next && takes_no_more_;
    // Given up before Begin(), which on a closed queue calls GoOn() again from within this call
    // and would lock the mutex twice.
    lock.unlock();
    if (next) Begin(next);
    if (has_ended) ended_(shared_from_this());
  }

  Completions& completions_;
  const std::function<void(const Shared<Wire>&)> ended_;
  std::mutex mutex_;
  std::deque<Completions::Start> waiting_;  // the first is under way
  bool takes_no_more_ = false;
};

void ServerCall::SendHeaders() const {
  if (const Shared<Wire> wire = wire_.lock()) wire->SendHeaders();
}

void ServerCall::Write(std::string message) const {
  if (const Shared<Wire> wire = wire_.lock()) wire->Write(std::move(message));
}

void ServerCall::Finish(RpcStatus status) const {
  if (const Shared<Wire> wire = wire_.lock()) wire->Finish(std::move(status));
}

class RpcServer::Machinery {
 public:
  Machinery(int wanted_port, Handler handler) : handler_(std::move(handler)) {
    KeepGrpcAlive();
    grpc::ServerBuilder builder;
    // By default two servers could share a port, and each would get some of the calls.
    builder.AddChannelArgument(GRPC_ARG_ALLOW_REUSEPORT, 0);
    // Port 0 lets the system choose; BuildAndStart() writes the port really taken to the member.
    builder.AddListeningPort(Format("127.0.0.1:{0}", wanted_port), grpc::InsecureServerCredentials(), &port);
    builder.RegisterAsyncGenericService(&service_);
    auto queue = builder.AddCompletionQueue();
    queue_ = queue.get();
    server_ = builder.BuildAndStart();
    // Made before the check below, so that the queue is shut down and drained, as gRPC demands,
    // even if the constructor throws.
    completions_.emplace(std::move(queue));
    if (!server_) throw std::runtime_error(Format("The server cannot listen on 127.0.0.1:{0}.", wanted_port));
    Accept();
  }

  // The library waits until all calls have been let go of.
  ~Machinery() {
    std::unique_lock lock(mutex_);
    is_closing_ = true;
    // Handle() takes the same lock, so a call that it sees is either put in this set in time, or
    // finds is_closing_ set and is hung up on there.
    std::set<Shared<Wire>> open = std::exchange(open_, {});
    lock.unlock();
    for (const Shared<Wire>& wire : open) HangUp(*wire);
    open.clear();
    // A deadline of now cancels the calls that have not ended yet. The queue is closed only
    // afterwards, since those calls still complete on it.
    server_->Shutdown(std::chrono::system_clock::now());
    completions_->Close();
    server_.reset();
  }

  int port = 0;

 private:
  using Wire = ServerCall::Wire;

  static void HangUp(Wire& wire) { wire.Finish({RpcCode::Unavailable, "The server is shutting down."}); }

  void Accept() {
    const auto wire = std::make_shared<Wire>(*completions_, [this](const Shared<Wire>& ended) {
      const std::lock_guard lock(mutex_);
      open_.erase(ended);
    });
    const auto read_request = [this, wire](bool has_come) {
      // False once the server shuts down, which ends the chain of Accept() calls.
      if (!has_come) return;
      Accept();
      completions_->Begin([&](void* tag) { wire->stream.Read(&wire->request, tag); },
                          [this, wire](bool ok) { ok ? Handle(wire) : wire->Finish({RpcCode::InvalidArgument}); });
    };
    completions_->Begin([&](void* tag) { service_.RequestCall(&wire->context, &wire->stream, queue_, queue_, tag); },
                        read_request);
  }

  void Handle(const Shared<Wire>& wire) {
    std::unique_lock lock(mutex_);
    const bool is_taken = !is_closing_ && open_.insert(wire).second;
    lock.unlock();
    if (!is_taken) return HangUp(*wire);
    const ServerCall call(wire->context.method(), BytesOf(wire->request), wire);
    // If the handler had already finished the call before it threw, this second Finish() is
    // ignored.
    if (!Log::Guard([&] { handler_(call); })) call.Finish({RpcCode::Internal});
  }

  const Handler handler_;
  std::mutex mutex_;
  std::set<Shared<Wire>> open_;
  bool is_closing_ = false;
  grpc::AsyncGenericService service_;
  grpc::ServerCompletionQueue* queue_ = nullptr;
  std::unique_ptr<grpc::Server> server_;
  std::optional<Completions> completions_;
};

RpcServer::RpcServer(int port, Handler handler) : machinery_(std::make_unique<Machinery>(port, std::move(handler))) {}

RpcServer::~RpcServer() = default;

int RpcServer::Port() const {
  return machinery_->port;
}

}  // namespace OrvikGames::Tamsic
