/*
 * Translates between Json and its protobuf form, one pair of functions for values and one for the
 * members of objects, which call each other down to the leaves. Reading and writing mirror each
 * other, except that the wire does not tell integers from other numbers.
 */
#include "wire.h"

namespace OrvikGames::Tamsic::Wire {

Json ValueToToken(const Proto::Value& value) {
  switch (value.kind_case()) {
    case Proto::Value::kNumberValue:
      return value.number_value();
    case Proto::Value::kStringValue:
      return value.string_value();
    case Proto::Value::kBoolValue:
      return value.bool_value();
    case Proto::Value::kStructValue:
      return ValueToToken(value.struct_value().fields());
    case Proto::Value::kListValue: {
      Json::List list;
      list.reserve(value.list_value().values_size());
      for (const Proto::Value& entry : value.list_value().values()) list.push_back(ValueToToken(entry));
      return list;
    }
    case Proto::Value::kNullValue:
    // A value that was never set reads as null, just like an explicit null.
    case Proto::Value::KIND_NOT_SET:
      break;
  }
  return nullptr;
}

Json::Object ValueToToken(const Members& members) {
  Json::Object object;
  object.Reserve(members.size());
  // If a key comes twice, the later value wins.
  for (const Proto::Member& member : members) object[member.key()] = ValueToToken(member.value());
  return object;
}

void Write(const Json& json, Proto::Value& value) {
  switch (json.GetKind()) {
    case Json::Kind::Null:
      return value.set_null_value(Proto::Value::NULL_VALUE);
    case Json::Kind::Flag:
      return value.set_bool_value(*json.AsFlag());
    case Json::Kind::Integer:
    case Json::Kind::Number:
      return value.set_number_value(*json.AsNumber());
    case Json::Kind::Text:
      return value.set_string_value(*json.AsText());
    case Json::Kind::Object:
      // Fetching the mutable struct selects this kind even when there are no members; otherwise an
      // empty object would come back as null. The same holds for the list below.
      return Write(*json.AsObject(), *value.mutable_struct_value()->mutable_fields());
    case Json::Kind::List:
      Proto::ListValue& list = *value.mutable_list_value();
      for (const Json& entry : *json.AsList()) Write(entry, *list.add_values());
  }
}

void Write(const Json::Object& object, Members& members) {
  for (const auto& [key, value] : object) {
    Proto::Member& member = *members.Add();
    member.set_key(key);
    Write(value, *member.mutable_value());
  }
}

}  // namespace OrvikGames::Tamsic::Wire
