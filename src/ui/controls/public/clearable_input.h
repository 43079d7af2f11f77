#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;

// Gives the InputField beside it a button that empties it, as long as there is anything to empty.
class ClearableInput final : public Component {
 public:
  static void Describe(Fields<ClearableInput>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnStart() override;
  void OnUpdate() override;

  Ref<Button> clear_search_text_button_;
};

}  // namespace OrvikGames::Tamsic
