#pragma once

#include <string>
#include <vector>

#include "engine/geometry/colour.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Animation;
class AudioMixer;
class Button;
class Image;
class Lifecycle;
class Localise;
class Random;
class Sprite;
class Text;

struct SampleCard {
  std::string name_key;
  Shared<const Sprite> art;
  Colour colour;
  int strength = 0, wounds = 0;

  static void Describe(Fields<SampleCard>& fields);
};

class SampleCardView final : public Component {
 public:
  static void Describe(Fields<SampleCardView>& fields);

  void Show(const SampleCard& card);

 private:
  Ref<Image> art_, frame_;
  Ref<Localise> name_text_;
  Ref<Text> strength_text_, wounds_text_;
};

// The first screen, for as long as there is no game behind it: it deals a hand of sample cards.
class WelcomeView final : public Component {
 public:
  static void Describe(Fields<WelcomeView>& fields);
  static void Declare(ComponentRules& rules);
  void Initialise(Random& random, AudioMixer& mixer, Lifecycle& lifecycle);

 private:
  void OnStart() override { ShowNextCards(); }
  void Verify(IMistakes& mistakes) const override;

  void Deal();
  // The clip calls these two: when the hand is gathered, and when it is spread again.
  void ShowNextCards();
  void FinishDeal();
  void ToggleSound();
  void Quit();

  Random* random_ = nullptr;
  AudioMixer* mixer_ = nullptr;
  Lifecycle* lifecycle_ = nullptr;
  std::vector<SampleCard> deck_;
  std::vector<Ref<SampleCardView>> cards_;
  Ref<Animation> hand_;
  Ref<Button> deal_button_;
  Ref<Localise> sound_text_;
};

}  // namespace OrvikGames::Tamsic
