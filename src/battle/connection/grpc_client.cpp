/*
 * Turns the calls of a client into BattleRequests, sends them over the channel and translates what
 * fails. JoinBattle must come first: it opens the stream that Receive reads from and keeps the
 * token that Send puts into later requests. Failed calls go through WrapException and become
 * RequestExceptions, while failures of the stream go through WrapStreamException, which first
 * sorts out those that are a mere loss of the connection.
 */
#include "grpc_client.h"

#include "engine/reactive/reactive.h"
#include "engine/text/errors.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {
namespace {

using Received = std::optional<BattleMessage>;

// Errors that did not come from the RPC layer are rethrown as they are. The original goes along as
// the inner error, which is where IsUnimplemented finds the status code.
[[noreturn]] void WrapException(const std::exception_ptr& error) {
  const std::optional<RpcException> failure = ErrorAs<RpcException>(error);
  if (!failure) std::rethrow_exception(error);
  const auto trailer = [&trailers = failure->status.trailers](const char* key) {
    return trailers.contains(key) ? std::optional(trailers.at(key)) : std::nullopt;
  };
  RequestException wrapped(failure->what(), trailer(error_code_trailer), error);
  wrapped.error_instance = trailer(error_instance_trailer);
  throw wrapped;
}

// Whether the server itself has refused the battle. Most of what names no reason has happened on the way to it, while
// the battle goes on; only the server can say that there is no such battle.
bool IsVerdict(const RpcStatus& status) {
  // The trailer decides just for the codes not named here: Internal with an error code is a
  // verdict, Internal without one is a lost connection. Unavailable is none even with the trailer.
  switch (status.code) {
    case RpcCode::InvalidArgument:
    case RpcCode::NotFound:
    case RpcCode::FailedPrecondition:
    case RpcCode::Unimplemented:
      return true;
    case RpcCode::Unavailable:
      return false;
    default:
      return status.trailers.contains(error_code_trailer);
  }
}

[[noreturn]] void WrapStreamException(const std::exception_ptr& error) {
  const std::optional<RpcException> failure = ErrorAs<RpcException>(error);
  if (failure && !IsVerdict(failure->status)) throw ConnectionLost();
  WrapException(error);
}

// Passes over the messages that hold nothing, however many they are.
void ReadOn(const Shared<IResponseStream>& stream, Generation generation, const Observer<Received>& observer,
            const Shared<Subscriptions>& reads) {
  const auto on_read = [=](const IResponseStream::Message& bytes) {
    if (!bytes) return observer.Yield(std::nullopt);
    try {
      const Received message = DecodeMessage(generation, *bytes);
      message ? observer.Yield(message) : ReadOn(stream, generation, observer, reads);
    } catch (const RpcException& error) {
      // Bytes that cannot be decoded arrive as an RpcException with code Internal and no trailer,
      // which WrapStreamException would take for a lost connection. As a RequestException the
      // error passes through it unchanged.
      observer.OnError(std::make_exception_ptr(RequestException(error.what())));
    }
  };
  stream->Next()
      .Subscribe(on_read, [observer](const std::exception_ptr& error) { observer.OnError(error); })
      .AddTo(*reads);
}

}  // namespace

Observable<Unit> GRPCClient::JoinBattle(std::string join_token) {
  if (current_battle_stream_) throw std::logic_error("tried to join twice");
  join_token_ = std::move(join_token);
  const BattleRequest request = {generation_, BattleRequest::Join, join_token_};
  current_battle_stream_ = channel_->Open(MethodOf(request), Encode(request));
  return current_battle_stream_->Headers() | Catch(&WrapException);
}

Observable<Received> GRPCClient::Receive() const {
  if (!current_battle_stream_) return Fail<Received>(std::logic_error("No battle has been joined."));
  // Captures the stream and the generation rather than this, so the observable does not depend on
  // the client's lifetime.
  const auto read = [stream = current_battle_stream_, generation = generation_](const Observer<Received>& observer) {
    // Shared by the whole chain of reads, so that ending the returned subscription also ends a
    // read that ReadOn began after an empty message.
    const auto reads = std::make_shared<Subscriptions>();
    ReadOn(stream, generation, observer, reads);
    return Subscription(reads);
  };
  return Create<Received>(read) | Catch(&WrapStreamException);
}

Observable<Unit> GRPCClient::Move(std::optional<std::string> id, AttackType attack_type, float game_speed) const {
  return Send({.kind = BattleRequest::Move, .attack = attack_type, .prompt_id = id, .game_speed = game_speed});
}

Observable<Unit> GRPCClient::PickCards(std::optional<std::string> id, std::vector<int> cards, float game_speed) const {
  return Send({.kind = BattleRequest::PickCards, .cards = cards, .prompt_id = id, .game_speed = game_speed});
}

Observable<Unit> GRPCClient::ConcedeGame(float game_speed) const {
  return Send({.kind = BattleRequest::Concede, .game_speed = game_speed});
}

// A refused join is recognised as well, since IsVerdict lets Unimplemented through to
// WrapException. ConnectionLost gives false.
bool GRPCClient::IsUnimplemented(const std::exception_ptr& error) {
  const std::optional<RequestException> request = ErrorAs<RequestException>(error);
  const std::optional<RpcException> cause =
      request && request->inner ? ErrorAs<RpcException>(request->inner) : std::nullopt;
  return cause && cause->status.code == RpcCode::Unimplemented;
}

Observable<Unit> GRPCClient::Send(BattleRequest request) const {
  // The callers leave the generation at zero, which matches no entry of the method table, so it
  // has to be set before MethodOf and Encode look there.
  request.generation = generation_;
  request.join_token = join_token_;
  return channel_->Call(MethodOf(request), Encode(request)) | ToUnit() | Catch(&WrapException);
}

}  // namespace OrvikGames::Tamsic
