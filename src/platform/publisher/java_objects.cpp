/*
 * Helps to call Java objects and to turn a Java map into JSON. ReadMap walks the key set with its
 * iterator, fetches each value, and unboxes it by the method that UnboxingOf finds for its class.
 */
#include "java_objects.h"

#include <utility>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

// Maps hold objects only, even of numbers.
constexpr std::pair<const char*, const char*> unboxing[] = {
    {"java.lang.Boolean", "booleanValue"}, {"java.lang.Byte", "byteValue"},   {"java.lang.Character", "charValue"},
    {"java.lang.Double", "doubleValue"},   {"java.lang.Float", "floatValue"}, {"java.lang.Integer", "intValue"},
    {"java.lang.Long", "longValue"},       {"java.lang.Short", "shortValue"}, {"java.lang.String", "toString"}};

// Null if the class is not in the table.
const char* UnboxingOf(const IAndroidObject& object) {
  for (const auto& [class_name, method] : unboxing) {
    if (object.IsInstanceOf(class_name)) return method;
  }
  return nullptr;
}

}  // namespace

void CallOnUiThread(IAndroid& android, const Shared<IAndroidObject>& target, const std::string& method,
                    const AndroidArguments& arguments) {
  // Copies everything, since the call runs later, when the caller's references may be gone.
  android.RunOnUiThread([=] { target->Call(method, arguments); });
}

Json::Object ReadMap(IAndroidObject& map) {
  Json::Object result;
  const Shared<IAndroidObject> keys = map.Call("keySet").object->Call("iterator").object;
  while (keys->Call("hasNext").plain == Json(true)) {
    const AndroidValue key = keys->Call("next");
    const AndroidValue value = map.Call("get", {key});
    // A key may arrive as plain text or as an object, which is then asked for its text.
    const std::string name = key.plain.AsText() ? *key.plain.AsText() : *key.object->Call("toString").plain.AsText();
    const char* const unbox = value.object ? UnboxingOf(*value.object) : nullptr;
    // A boxed Integer of 5 is stored as 5, and a value without an object as it came. An object of
    // another class, such as a nested list, is logged and skipped.
    if (unbox || !value.object) {
      result[name] = unbox ? value.object->Call(unbox).plain : value.plain;
    } else {
      Log::ErrorFormat("The value of {0} was left out, since its type is not known here.", name);
    }
  }
  return result;
}

}  // namespace OrvikGames::Tamsic
