#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/component_type.h"
#include "ui/dialogs/i_dialog_processor.h"

namespace OrvikGames::Tamsic {

class Assets;
class Canvas;
class DialogContentRoot;
class IAudioService;
class IBlurScreenshot;
class IFrontendService;
class IGameLogger;
class RawImage;
class StateAnimation;
class Texture;
class UiContentHost;

// Shows the dialogs of its scene. Their contents lie under the content host; the file of one in content/dialogs/ is
// added there when it is first asked for.
class FullscreenOverlayDialog final : public Component, public IDialogProcessor {
 public:
  static void Describe(Fields<FullscreenOverlayDialog>& fields);

  bool CanProcess(const IDialog& dialog) override;
  RoutineHandle ShowDialog(Shared<IDialog> dialog, DialogBackground background, bool instant) override;
  RoutineHandle HideDialog(DialogBackground background) override;
  void HideDialogInstant(DialogBackground background) override;
  RoutineHandle BlurBackground() override;
  void EndHideDialog(const Shared<IDialog>& dialog) override;
  void FinishDialog(const Shared<IDialog>& dialog) override;
  bool CanBlockFriendlyPvPInput() const override { return !!friendly_pvp_input_blocker_; }
  void ShowFriendlyPvPInputBlocker() override;
  void HideFriendlyPvPInputBlocker() override;

 private:
  void OnEnable() override;
  void OnDisable() override { Reset(); }

  // Nothing is shown, and nothing is kept from the player.
  void Reset();
  Routine Show(Shared<IDialog> dialog, DialogBackground background, bool instant);
  Routine Hide(DialogBackground background);
  Routine Blur();
  void ShowBlurredScreen();

  // What can lie behind the contents.
  struct Layer {
    Ref<StateAnimation> animation;
    bool is_wanted;
    Ref<Canvas> canvas;
  };
  std::array<Layer, 3> Layers(DialogBackground background) const;
  void ShowLayers(DialogBackground background, bool instant);
  // Those that the background does not name.
  void FadeLayers(DialogBackground background);
  void RemoveLayers(DialogBackground background);
  // Directly beneath the contents.
  void PutInFront(Canvas& canvas);
  bool AreLayersMoving() const;

  DialogContentRoot* FindContentRoot(const IDialog& dialog) const;
  bool AddContent(const std::string& content_id);
  bool IsCurrent(const DialogContentRoot& content, const IDialog& dialog) const;

  Need<Assets> assets_{this};
  Need<IGameLogger> logger_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IFrontendService> frontend_service_{this};
  Need<IAudioService> audio_service_{this};
  Need<IBlurScreenshot> screenshot_{this};

  Ref<UiContentHost> content_host_;
  Ref<StateAnimation> image_background_, blur_background_, fade_background_;
  Ref<Canvas> image_canvas_, blur_canvas_, host_canvas_;
  Ref<RawImage> blur_image_;
  // What lay beneath each dialog that blurs it: when one closes, the one below stands on its own again.
  std::vector<Shared<const Texture>> screens_;
  Ref<SceneObject> input_blocker_, friendly_pvp_input_blocker_;

  Ref<DialogContentRoot> current_content_;
};

}  // namespace OrvikGames::Tamsic
