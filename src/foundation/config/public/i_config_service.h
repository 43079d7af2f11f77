#pragma once

#include <string_view>

#include "engine/reactive/operators.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// How the sections of one record type are read.
struct ConfigType {
  const ValueType& value;
  Shared<void> (*make)();
  bool is_compared_by_value;
};

template <class T>
concept ComparedByValue = std::is_void_v<typename T::ComparedByValue>;

template <Record T>
inline constexpr ConfigType config_type_of = {value_type_of<T>, []() -> Shared<void> { return std::make_shared<T>(); },
                                              ComparedByValue<T>};

// All that can be switched or tuned without a new build, as one document that changes while the game runs. Each reader
// declares a record with the keys that it cares about:
//
//   config.GetConfig<ClansConfiguration>("/clans").Subscribe([this](const ClansConfiguration& clans) { ... })
class IConfigService {
 public:
  virtual ~IConfigService() = default;

  // The section at a JSON pointer: at once, and again for each new document. A record that holds no list and says
  // `using ComparedByValue = void;` comes again only when it differs.
  //
  // A missing section is one record with its defaults. In one that is there, a number counts as a flag or a text, too;
  // what does not fit is logged and keeps its default. The stream never ends.
  template <Record T>
  Observable<T> GetConfig(std::string_view path) {
    return HandleEach<T>(GetConfig(path, config_type_of<T>), [](const Boxed& record, Emit<T> emit) {
      record ? emit(*static_cast<const T*>(record.get())) : emit(T());
    });
  }
  // Keeps a record as its section stands, for as long as the subscription lasts.
  template <Record T>
  Subscription Keep(std::string_view path, T& record) {
    return GetConfig<T>(path).Subscribe([&record](const T& news) { record = news; });
  }
  // GetConfig() with none for a missing section.
  virtual Observable<Boxed> GetConfig(std::string_view path, const ConfigType& type) = 0;
};

}  // namespace OrvikGames::Tamsic
