#pragma once

#include <string>

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

enum class UiHostContentType { Content, Dialog, None };

void Describe(EnumNames<UiHostContentType>& names);

// On the parent of contents: the screens of the menu, or dialogs.
class UiContentHost final : public Component {
 public:
  static void Describe(Fields<UiContentHost>& fields);

  UiHostContentType ExpectedContentType() const { return expected_content_type_; }

 private:
  UiHostContentType expected_content_type_ = UiHostContentType::Content;
};

// On a screen or a dialog. It is known by the name of its object.
class UiContentRoot final : public Component {
 public:
  static void Describe(Fields<UiContentRoot>& fields);

  UiHostContentType OfferedContentType() const { return offered_content_type_; }
  const std::string& ContentId() const { return Object().Name(); }

 private:
  UiHostContentType offered_content_type_ = UiHostContentType::Content;
};

}  // namespace OrvikGames::Tamsic
