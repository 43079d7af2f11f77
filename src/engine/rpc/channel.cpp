/*
 * Makes gRPC calls whose messages are plain bytes, and turns what comes of them into stream
 * events. A Core owns the connection and the completion queue, and an Exchange is one call on it.
 * Start, request and headers follow from one completion to the next; each message is then read
 * when somebody subscribes for it, and the status is fetched after the last. Call() and Open()
 * both build on Exchange. Shutdown() closes the queue, after which a new operation fails at once.
 */
#include "engine/rpc/channel.h"

#include <grpc/support/log.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/security/credentials.h>

#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "engine/text/host_names.h"

#include "completions.h"

namespace OrvikGames::Tamsic {
namespace {

// A wait for the connection cannot be called off, so it is made of short ones.
constexpr auto connect_slice = 20ms;

std::shared_ptr<grpc::Channel> NewChannel(const std::string& host, int port, Channel::Security security) {
  KeepGrpcAlive();
  grpc::ChannelArguments arguments;
  // Otherwise a new channel would inherit the dead connection of the last one, and its pause before the next try.
  arguments.SetInt(GRPC_ARG_USE_LOCAL_SUBCHANNEL_POOL, 1);
  const bool is_bare_ipv6 = host.find(':') != host.npos && !host.starts_with('[');
  const std::string name = is_bare_ipv6 ? '[' + host + ']' : host;
  if (IsThisDevice(name)) arguments.SetInt(GRPC_ARG_ENABLE_HTTP_PROXY, 0);
  // With the scheme spelt out, a host is never taken for anything else, such as a socket in the file system.
  return grpc::CreateCustomChannel(
      Format("dns:///{0}:{1}", name, port),
      security == Channel::Security::Tls ? grpc::SslCredentials({}) : grpc::InsecureChannelCredentials(), arguments);
}

std::exception_ptr ShutDown() {
  return std::make_exception_ptr(RpcException({RpcCode::Unavailable, "The channel was shut down."}));
}

}  // namespace

class Channel::Core final : public std::enable_shared_from_this<Core> {
 public:
  explicit Core(std::shared_ptr<grpc::Channel> channel) : channel_(std::move(channel)) {}

  void AwaitReady(const Observer<Unit>& observer, const Shared<const std::atomic<bool>>& is_wanted) {
    const auto state = std::make_shared<std::optional<grpc_connectivity_state>>();
    // Begin() runs this before it returns, or not at all: once the queue is closed, state stays
    // empty, and that is how the callback tells a shutdown.
    const auto watch = [&](void* tag) {
      *state = channel_->GetState(true);
      // A ready channel gets a deadline of now, so that its callback comes at once. Any other
      // waits for a change or 20 ms and is then looked at anew, so going from idle to ready takes
      // at least two rounds.
      const auto patience = *state == GRPC_CHANNEL_READY ? 0ms : connect_slice;
      channel_->NotifyOnStateChange(**state, std::chrono::system_clock::now() + patience, &completions.Queue(), tag);
    };
    completions.Begin(watch, [self = shared_from_this(), state, observer, is_wanted](bool) {
      if (!*state) return observer.OnError(ShutDown());
      if (*state == GRPC_CHANNEL_READY) return observer.Yield({});
      if (*is_wanted) self->AwaitReady(observer, is_wanted);
    });
  }

  // Only while an operation begins.
  auto Prepare(const Shared<grpc::ClientContext>& context, std::string_view method) {
    // Completions::Begin() holds its lock here, and Close() runs its abort under the same one, so
    // a call is either in the list when Shutdown() cancels, or never begins. Ended calls are
    // dropped on the way, or the list would grow with each call.
    std::erase_if(calls_, [](const auto& call) { return call.expired(); });
    calls_.push_back(context);
    return grpc::GenericStub(channel_).PrepareCall(context.get(), std::string(method), &completions.Queue());
  }

  void Shutdown() {
    completions.Close([this] {
      for (const auto& call : calls_) {
        if (const auto context = call.lock()) context->TryCancel();
      }
      channel_.reset();
    });
  }

 private:
  std::shared_ptr<grpc::Channel> channel_;
  std::vector<std::weak_ptr<grpc::ClientContext>> calls_;

 public:
  Completions completions{std::make_unique<grpc::CompletionQueue>()};
};

// One request and its answers. On the wire, a call with one answer is no different.
class Channel::Exchange final : public IResponseStream, public std::enable_shared_from_this<Exchange> {
 public:
  explicit Exchange(Shared<Core> core) : core_(std::move(core)) {}

  void Start(std::string_view method, const std::string& request) {
    const auto start = [&](void* tag) {
      stream_ = core_->Prepare(context_, method);
      stream_->StartCall(tag);
    };
    Begin(start, [this, request](bool ok) {
      // If the queue was closed, stream_ is still empty here. Finish() does not touch it then
      // either, as its operation fails before it starts, and the outcome is the shutdown. An OK
      // status for a call that did not start counts as a shutdown too.
      ok ? Send(request) : Finish([this](const auto& error) { headers_.OnError(error ? error : ShutDown()); });
    });
  }

  void Cancel() { context_->TryCancel(); }

  Observable<Unit> Headers() const override { return headers_; }

  Observable<Message> Next() override {
    // Each subscription reads one further message. Waiting for the headers keeps the read behind
    // the start, the request and the metadata, and passes on the error of a call that could not
    // start.
    return Create<Message>([self = shared_from_this()](const Observer<Message>& observer) {
      return self->headers_.Subscribe([self, observer] { self->Read(observer); },
                                      [observer](const std::exception_ptr& error) { observer.OnError(error); });
    });
  }

 private:
  void Begin(const Completions::Start& start, Completions::Done done) {
    // The operation holds on to the exchange, so the callbacks may use a plain this even when the
    // caller has let go of the call.
    core_->completions.Begin(start, [self = shared_from_this(), done = std::move(done)](bool ok) { done(ok); });
  }

  // Whatever goes wrong from here on makes the first read fail too.
  void Send(const std::string& request) {
    Begin([&](void* tag) { stream_->WriteLast(BufferOf(request), {}, tag); },
          [this](bool) {
            Begin([&](void* tag) { stream_->ReadInitialMetadata(tag); }, [this](bool) { headers_.Yield({}); });
          });
  }

  void Read(const Observer<Message>& observer) {
    const auto end = [observer](const std::exception_ptr& error) {
      error ? observer.OnError(error) : observer.Yield(std::nullopt);
    };
    // gRPC allows one Finish() for a call, so reads after the end repeat its outcome: the same
    // error, or again no message.
    if (outcome_) return end(*outcome_);
    // A read that is not ok means that no more messages come, after success and failure alike;
    // only the status tells which it was.
    Begin([&](void* tag) { stream_->Read(&incoming_, tag); },
          [this, observer, end](bool ok) { ok ? observer.Yield(BytesOf(incoming_)) : Finish(end); });
  }

  // The status and the trailers are known only after this.
  void Finish(std::function<void(const std::exception_ptr& error)> then) {
    Begin([&](void* tag) { stream_->Finish(&status_, tag); },
          [this, then = std::move(then)](bool ok) { then(outcome_.emplace(ok ? Failure() : ShutDown())); });
  }

  std::exception_ptr Failure() const {
    if (status_.ok()) return nullptr;
    RpcStatus status = {static_cast<RpcCode>(status_.error_code()), status_.error_message()};
    for (const auto& [key, value] : context_->GetServerTrailingMetadata()) {
      // Of several trailers with one key, the first is kept, as emplace() does not overwrite.
      status.trailers.emplace(std::string(key.begin(), key.end()), std::string(value.begin(), value.end()));
    }
    return std::make_exception_ptr(RpcException(std::move(status)));
  }

  const Shared<Core> core_;
  const Shared<grpc::ClientContext> context_ = std::make_shared<grpc::ClientContext>();
  std::unique_ptr<grpc::GenericClientAsyncReaderWriter> stream_;
  LastValueSubject<Unit> headers_;
  grpc::ByteBuffer incoming_;
  grpc::Status status_;
  std::optional<std::exception_ptr> outcome_;
};

Channel::Channel(const std::string& host, int port, Security security)
    : core_(std::make_shared<Core>(NewChannel(host, port, security))) {}

Channel::~Channel() {
  Shutdown();
}

Observable<Unit> Channel::Connect() const {
  return Create<Unit>([core = core_](const Observer<Unit>& observer) {
    const auto is_wanted = std::make_shared<std::atomic<bool>>(true);
    core->AwaitReady(observer, is_wanted);
    // Unsubscribing only keeps the next round from beginning; the wait under way runs out by
    // itself, within about 20 ms.
    return Subscription([is_wanted] { *is_wanted = false; });
  });
}

Observable<std::string> Channel::Call(std::string_view method, std::string request) const {
  return Defer([core = core_, method = std::string(method), request = std::move(request)] {
    const auto exchange = std::make_shared<Exchange>(core);
    exchange->Start(method, request);
    const auto until_the_end = [exchange](const IResponseStream::Message& answer) {
      if (!answer) throw RpcException({RpcCode::Internal, "The call ended without an answer."});
      // An answer counts only once the status is known, hence the second read: "a" followed by OK
      // gives "a", but "a" followed by Unavailable gives the error.
      return exchange->Next() | Map([answer](const IResponseStream::Message&) { return *answer; });
    };
    return exchange->Next() | FlatMap(until_the_end) |
           Using([exchange] { return Subscription([exchange] { exchange->Cancel(); }); });
  });
}

Shared<IResponseStream> Channel::Open(std::string_view method, const std::string& request) const {
  const auto exchange = std::make_shared<Exchange>(core_);
  exchange->Start(method, request);
  return exchange;
}

void Channel::Shutdown() {
  core_->Shutdown();
}

Subscription ListenToRpcLog(std::function<void(LogLevel level, std::string_view text)> listener) {
  struct Listening {
    std::mutex mutex;
    Shared<const decltype(listener)> present;
  };
  // Never freed, since gRPC's threads outlive main().
  static Listening& listening = *new Listening;
  static std::once_flag once;
  std::call_once(once, &gpr_set_log_function, [](gpr_log_func_args* line) {
    // Held while the listener runs, so that it is not called again once its subscription has
    // ended. The listener must therefore neither end its own subscription nor set another
    // listener.
    const std::lock_guard lock(listening.mutex);
    const LogLevel level = line->severity == GPR_LOG_SEVERITY_ERROR ? LogLevel::Error : LogLevel::Info;
    listening.present ? (*listening.present)(level, line->message) : Log::Write(level, line->message);
  });

  const auto own = std::make_shared<const decltype(listener)>(std::move(listener));
  const std::lock_guard lock(listening.mutex);
  listening.present = own;
  return Subscription([own] {
    const std::lock_guard lock(listening.mutex);
    // When A has been replaced by B, the end of A's subscription must leave B in place.
    if (listening.present == own) listening.present = nullptr;
  });
}

}  // namespace OrvikGames::Tamsic
