#pragma once

#include <string>
#include <vector>

#include "engine/geometry/colour.h"
#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Assets;
class Button;
class CanvasGroup;
class Graphic;
class IConfigService;

// Lets the configuration disable the button beside it, or highlight it as the one to press next, on top of what its
// view wants:
//
//   <button name="upgradeButton" configPath="deck/upgrade" key="..."/>
//   {"frontend": {"buttons": {"deck": {"upgrade": {"highlighted": true}}}}}
class ConfigurableButton final : public Component {
 public:
  struct Configuration {
    using ComparedByValue = void;

    bool is_disabled = false, is_highlighted = false;

    static void Describe(Fields<Configuration>& fields);
  };

  static void Describe(Fields<ConfigurableButton>& fields);

  // Whether the view wants it, and the player can use it.
  bool IsInteractable() const;
  void SetInteractable(bool interactable) { is_interactable_.Set(interactable); }
  // For a view whose button may have one of these or not.
  static void SetInteractable(const Ref<Button>& button, bool interactable);
  // Whether the player can use it: now, if that is known yet, and each time that something has changed.
  Observable<bool> ButtonInteractable() const { return button_interactable_; }
  Observable<Unit> Clicked() const;

  // Null if there is none.
  CanvasGroup* CanvasGroupComponent() const;
  Button* ButtonComponent() const;

 private:
  void OnInitialise() override { is_interactable_.Set(starts_interactable_); }
  void OnEnable() override;

  void Apply(const Configuration& state);
  void Fade(bool is_disabled);
  void SetHighlighted(bool highlighted);
  void Trigger(std::string_view trigger, std::string_view opposite);

  Need<Assets> assets_{this};
  Need<IConfigService> config_service_{this};

  std::string config_path_;
  bool starts_interactable_ = true;
  std::vector<Ref<Graphic>> alpha_overrides_, color_overrides_;
  Colour color_disabled_ = {1, 1, 1, 0.5f}, color_enabled_;
  // The look of a button that cannot be used is that of its ButtonLook; one without that can fade here.
  float alpha_disabled_ = 1, alpha_enabled_ = 1;

  Property<bool> is_interactable_{true};
  BehaviourSubject<bool> button_interactable_;
  Configuration shown_;
  Ref<SceneObject> highlight_;
};

}  // namespace OrvikGames::Tamsic
