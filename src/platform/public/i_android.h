#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

class IAndroidObject;

// What Android's own code takes and returns: a plain value, or an object of its own.
struct AndroidValue {
  Json plain;
  Shared<IAndroidObject> object = {};
};

using AndroidArguments = std::vector<AndroidValue>;

class IAndroidObject {
 public:
  virtual ~IAndroidObject() = default;

  // Throws what the method throws.
  virtual AndroidValue Call(const std::string& method, const AndroidArguments& arguments = {}) = 0;
  virtual AndroidValue Field(const std::string& name) const = 0;
  virtual bool IsInstanceOf(const std::string& class_name) const = 0;
};

// The bridge to the code of the phone, by the names of its classes.
class IAndroid {
 public:
  // Hears the calls of a method, on any thread.
  using Proxy = std::function<void(const std::string& method, const AndroidArguments& arguments)>;

  virtual ~IAndroid() = default;

  virtual Shared<IAndroidObject> Create(const std::string& class_name, const AndroidArguments& arguments) = 0;
  virtual AndroidValue StaticField(const std::string& class_name, const std::string& name) = 0;
  virtual AndroidValue CallStatic(const std::string& class_name, const std::string& method,
                                  const AndroidArguments& arguments) = 0;
  // An object of this interface that passes all calls on.
  virtual Shared<IAndroidObject> Implement(const std::string& interface_name, Proxy proxy) = 0;
  virtual Shared<IAndroidObject> CurrentActivity() = 0;
  // Later, in the order of the calls.
  virtual void RunOnUiThread(std::function<void()> action) = 0;
};

}  // namespace OrvikGames::Tamsic
