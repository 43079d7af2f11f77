#pragma once

#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animation;
class DownloadedSprite;

// A won pack on its way into a slot: content/packs/award.xml. Whoever sends it there also lets it show itself.
class GachaPackAwardViewModel final : public Component {
 public:
  static void Describe(Fields<GachaPackAwardViewModel>& fields);
  static void Declare(ComponentRules& rules);

  void SetImage(const std::string& pack_id);
  void TransformPack();
  // There is no room for it.
  void DestroyPack();

  // When it has done either.
  Delegate<> on_animation_finished;

 private:
  void Verify(IMistakes& mistakes) const override;
  void AnimationEnded() { on_animation_finished(); }

  Ref<DownloadedSprite> item_image_;
  Ref<Animation> animation_player_;
};

}  // namespace OrvikGames::Tamsic
