#pragma once

#include <string>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// The support of the publisher, with screens of its own.
class IHelpDesk {
 public:
  // By the numbers of the fields. Staff see them with a request, and know by them who has written it.
  using HiddenFields = OrderedMap<std::string, std::string>;

  virtual ~IHelpDesk() = default;

  virtual void ShowHelpCentre() = 0;
  virtual void ShowRequests() = 0;
  virtual void ShowNewRequest(const std::string& tag) = 0;

  virtual void SetHiddenFields(HiddenFields fields) = 0;
  virtual void AddHiddenField(const std::string& id, const std::string& value) = 0;
};

}  // namespace OrvikGames::Tamsic
