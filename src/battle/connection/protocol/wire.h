/*
 * Holds the conversions that both generations of the protocol share. Their message classes are
 * unrelated types with the same accessors, so the functions for deltas and batches are templates
 * that fit either. ConvertBatch and ConvertDelta read what the two Write templates produce, and
 * the JSON values inside go through the functions from wire.cpp.
 */
#pragma once

#include <string>

#include "battle/connection/state/delta.h"
#include "engine/rpc/rpc_status.h"

#include "json_value.pb.h"

namespace OrvikGames::Tamsic::Wire {

// What both generations have in common.

namespace Proto = games::orvik::json;
using Members = google::protobuf::RepeatedPtrField<Proto::Member>;

Json ValueToToken(const Proto::Value& value);
Json::Object ValueToToken(const Members& members);
void Write(const Json& json, Proto::Value& value);
void Write(const Json::Object& object, Members& members);

template <class Message>
Message Parse(const std::string& bytes) {
  Message message;
  if (message.ParseFromString(bytes)) return message;
  // Callers get an exception and never a half-read message. Its code is Internal, whereas an
  // action with a bad payload is reported as InvalidArgument.
  throw RpcException({RpcCode::Internal, "The message is no " + message.GetTypeName() + "."});
}

template <class T, class Repeated>
std::vector<T> ListOf(const Repeated& repeated) {
  return {repeated.begin(), repeated.end()};
}

// Each generation declares its own Delta and StateChanged, which are alike.
template <class Message>
Delta ConvertDelta(const Message& message) {
  // The delta type is set just for objects and arrays; a replacement keeps the default.
  Delta delta;
  for (const Proto::Value& step : message.path()) delta.path.push_back(ValueToToken(step));
  if (message.has_object()) {
    delta.delta_type = DeltaType::Object;
    delta.to_delete = ListOf<std::string>(message.object().delete_());
    delta.to_set = ValueToToken(message.object().set());
  } else if (message.has_array()) {
    delta.delta_type = DeltaType::Array;
    delta.to_remove = ListOf<int>(message.array().remove());
    for (const auto& insert : message.array().insert()) {
      delta.to_insert.push_back({insert.at(), ValueToToken(insert.value())});
    }
  } else {
    // Also reached by a delta without any content, which thus replaces its target with null.
    delta.value = ValueToToken(message.replace());
  }
  return delta;
}

template <class Message>
StateChanged ConvertBatch(const Message& message) {
  StateChanged batch = {message.version()};
  // The order matters, since a delta works on the document that the one before it has left.
  for (const auto& delta : message.deltas()) batch.deltas.push_back(ConvertDelta(delta));
  return batch;
}

template <class Message>
void Write(const Delta& delta, Message& message) {
  for (const Json& step : delta.path) Write(step, *message.add_path());
  if (delta.delta_type == DeltaType::Object) {
    // Called even if there is nothing to set: it marks the object as present, and without that
    // mark an empty object delta would be read as a replacement.
    Write(delta.to_set, *message.mutable_object()->mutable_set());
    for (const std::string& key : delta.to_delete) message.mutable_object()->add_delete_(key);
  } else if (delta.delta_type == DeltaType::Array) {
    // Here too the array is marked as present even if nothing is removed or inserted.
    message.mutable_array()->mutable_remove()->Add(delta.to_remove.begin(), delta.to_remove.end());
    for (const auto& [at, value] : delta.to_insert) {
      auto& insert = *message.mutable_array()->add_insert();
      insert.set_at(at);
      Write(value, *insert.mutable_value());
    }
  } else {
    Write(delta.value, *message.mutable_replace());
  }
}

template <class Message>
void Write(const StateChanged& batch, Message& message) {
  message.set_version(batch.version);
  for (const Delta& delta : batch.deltas) Write(delta, *message.add_deltas());
}

}  // namespace OrvikGames::Tamsic::Wire
