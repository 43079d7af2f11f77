/*
 * Turns a call's status into an exception, formatting the text before the status is moved in.
 */
#include "engine/rpc/rpc_status.h"

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

RpcException::RpcException(RpcStatus status)
    : std::runtime_error(Format("The call ended with status {0}: {1}", static_cast<int>(status.code), status.detail)),
      status(std::move(status)) {}

}  // namespace OrvikGames::Tamsic
