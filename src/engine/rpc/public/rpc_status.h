#pragma once

#include <map>
#include <stdexcept>
#include <string>

namespace OrvikGames::Tamsic {

// Those that we tell apart, under gRPC's numbers. A peer may send any other.
enum class RpcCode {
  Ok = 0,
  InvalidArgument = 3,
  DeadlineExceeded = 4,
  NotFound = 5,
  FailedPrecondition = 9,
  Aborted = 10,
  Unimplemented = 12,
  Internal = 13,
  Unavailable = 14,
};

// How a call has ended.
struct RpcStatus {
  RpcCode code = RpcCode::Ok;
  std::string detail;
  std::map<std::string, std::string> trailers;
};

// A call that has ended with anything but Ok.
struct RpcException : std::runtime_error {
  explicit RpcException(RpcStatus status);

  RpcStatus status;
};

}  // namespace OrvikGames::Tamsic
