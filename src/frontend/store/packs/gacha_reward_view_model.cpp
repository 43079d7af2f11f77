/*
 * Draws one reward as a card and takes it through three states: Waiting once a model is set, Shown
 * when it is dealt, and Open when it is turned over. A new model redraws every part and puts the
 * card back to Waiting. Show and Open refuse a card that is hidden or already past that step, and
 * their results tell the page whether anything happened. The clips steer the spotlight and call
 * Celebrate and GiveWay, and HasGivenWay lets the page time the next card.
 */
#include "gacha_reward_view_model.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/graphic.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "frontend/rewards/reward_model.h"
#include "ui/controls/countup_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {
namespace {

// Of the card in the spotlight, where its cell is this large; and of a moment that the player wants to pass.
constexpr float spotlight_size = 640, hurried_speed = 4;

// A customisation leaves the switch by its break, and the name of its own type is parsed as a
// reward type. A name without a counterpart there becomes None.
RewardType TypeOf(const GachaRewardModel& reward) {
  switch (reward.type) {
    case GachaRewardType::Currency:
      return RewardType::Currency;
    case GachaRewardType::Card:
      return RewardType::Character;
    case GachaRewardType::Wildcard:
      return RewardType::Wildcard;
    case GachaRewardType::Customisation:
      break;
  }
  return ParseOrDefault(NameOf(reward.customisation_type), RewardType::None);
}

// What its face shows. The name stands in a place of its own, and that there is one goes without saying.
RewardModel FaceOf(const GachaRewardModel& reward) {
  return {.reward_type = TypeOf(reward),
          .asset_id = reward.id,
          .amount = reward.quantity,
          .always_hide_amount = reward.quantity == 1,
          .is_new_card = reward.is_new};
}

}  // namespace

void GachaRewardViewModel::Describe(Fields<GachaRewardViewModel>& fields) {
  using View = GachaRewardViewModel;
  fields.Inherit<RewardParts>();
  fields("itemNameText", &View::item_name_text_)("itemCaptionText", &View::item_caption_text_);
  fields("currencyNameMapping", &View::currency_name_mapping_)("cardBack", &View::card_back_);
  fields("dedicationRewardIcon", &View::dedication_reward_icon_)("progressContainer", &View::progress_container_);
  fields("callToAction", &View::call_to_action_)("progressText", &View::progress_text_);
  fields("progressImage", &View::progress_image_)("rarityGraphics", &View::rarity_graphics_);
  fields("rarityColourMapping", &View::rarity_colour_mapping_);
  fields("rarityParticleMapping", &View::rarity_particle_mapping_);
  fields("rarityParticleContainer", &View::rarity_particle_container_)("openButton", &View::open_button_);
  fields("hurryButton", &View::hurry_button_)("spot", &View::spot_)("spotlight", &View::spotlight_);
  fields("animationComponent", &View::animation_component_)("showAnimation", &View::show_animation_);
  fields("openAnimation", &View::open_animation_);
}

void GachaRewardViewModel::Declare(ComponentRules& rules) {
  rules.Operation("Celebrate", &GachaRewardViewModel::Celebrate).Operation("GiveWay", &GachaRewardViewModel::GiveWay);
}

void GachaRewardViewModel::OnStart() {
  // Whoever presses twice is in a hurry.
  const auto open = [this] { Open() ? open_clicked_() : Hurry(); };
  // Open returns false for a card that is open already, which sends the second press to Hurry. The
  // delegate fires for a press that did turn the card, so cards opened by the page do not raise
  // it.
  open_button_->Clicked().Subscribe(open).AddTo(Lifetime());
  hurry_button_->Clicked().Subscribe([this] { Hurry(); }).AddTo(Lifetime());
}

// What was under way when it was hidden is over by now.
void GachaRewardViewModel::OnEnable() {
  // An open card is set to the end of the clip it was opened with, a dealt one to the end of its
  // deal, and a waiting one is left alone. Sampling is not relied on to raise the events of a
  // clip, so GiveWay is called directly; otherwise the card might stay in front of the others.
  const Shared<const Clip> clip = IsOpen() ? opening_ : state_ == State::Shown ? show_animation_ : nullptr;
  if (clip) animation_component_->Sample(*clip, clip->length);
  GiveWay();
}

void GachaRewardViewModel::OnAnimated() {
  const SceneObject* const page = Object().Parent();
  if (!spot_ || !page) return;
  // The lower bound of 1 keeps the division valid before layout has given the cell a size. A cell
  // of 300 grows to 640 / 300, about 2.13 times, at full spotlight and to about 1.57 times
  // halfway. A cell of 700 would come out below 1 and stays at its own size instead of shrinking.
  const float cell = std::max(Object().GetRect().size.x, 1.f);
  const float scale = std::lerp(1.f, std::max(spotlight_size / cell, 1.f), spotlight_);
  const Vec2 middle = page->GetRect().Centre();
  const Vec3 place = Object().LocalPosition();
  spot_->Set(&Placement::scale, Vec3{scale, scale, 1});
  // The offset runs from the cell to the middle of the page. With the middle at 500, the cell at
  // 200 and a spotlight of 0.5, the card is moved by 150.
  spot_->SetLocalPosition({(middle.x - place.x) * spotlight_, (middle.y - place.y) * spotlight_, 0});
}

void GachaRewardViewModel::OnModelChanged() {
  const GachaRewardModel& reward = *Model();
  RewardHelper::RewardLayout(FaceOf(reward), *this, Object());
  DrawName();
  DrawWildcard();
  DrawRarity();
  card_back_->SetAsset(reward.card_back_asset_id, AssetType::CardSleeve);
  dedication_reward_icon_->Object().SetActive(reward.is_dedication_reward);
  if (reward.is_dedication_reward) dedication_reward_icon_->SetAsset(reward.dedication, AssetType::DedicationIcon);

  // The reset follows the activation, because OnEnable may sample the end of a clip from the state
  // the former model left behind. Sampling the first frame afterwards overwrites that.
  Object().SetActive(true);
  state_ = State::Waiting;
  animation_component_->Stop();
  if (show_animation_) animation_component_->Sample(*show_animation_, 0);
}

void GachaRewardViewModel::DrawName() const {
  const GachaRewardModel& reward = *Model();
  item_caption_text_->SetLocalisedText(ConvertIdToLocalisationKey::Rarity().ValueOr(reward.rarity, ""));
  switch (reward.type) {
    case GachaRewardType::Currency:
      return item_name_text_->SetLocalisedText(
          currency_name_mapping_ ? currency_name_mapping_->GetTextForFactionId(reward.id) : reward.id);
    case GachaRewardType::Card:
      // The fallback is a name already in the player's language, so it must not be looked up as a
      // key.
      return item_name_text_->SetLocalisedText(reward.id, {}, reward.fallback_name, /*localise_fallback_string=*/false,
                                               /*is_localisation_service=*/true);
    // It is named after its kind and not after its id.
    case GachaRewardType::Customisation:
      return item_name_text_->SetLocalisedText(
          ConvertIdToLocalisationKey::Customisation().ValueOr(reward.customisation_type, ""));
    case GachaRewardType::Wildcard:
      const bool is_true = wildcard_service_->IsTrueWildcardType(reward.id);
      return item_name_text_->SetLocalisedText(is_true ? "TRUE_WILD_CARDS" : "FACTION_WILD_CARDS", {},
                                               reward.fallback_name);
  }
}

void GachaRewardViewModel::DrawWildcard() const {
  const GachaRewardModel& reward = *Model();
  const bool is_wildcard = reward.type == GachaRewardType::Wildcard;
  progress_container_->SetActive(is_wildcard);
  call_to_action_->SetActive(is_wildcard && reward.new_total >= reward.max_total);
  if (!is_wildcard) return;
  progress_text_->SetProgress(reward.new_total, reward.max_total);
  // The lower bound of 1 prevents a division by zero. A total of 12 out of 30 fills the bar to
  // 0.4.
  const float total = static_cast<float>(std::max(reward.max_total, 1));
  progress_image_->SetProgress(static_cast<float>(reward.new_total) / total);
}

void GachaRewardViewModel::DrawRarity() {
  if (!rarity_colour_mapping_ || !rarity_particle_mapping_ || !rarity_particle_container_) return;
  const std::string rarity = NameOf(Model()->rarity);
  const Shared<const Template> effect = rarity_particle_mapping_->GetSceneObjectForId(rarity);
  // The exchange stores the new template and yields the former one, so the copy is rebuilt when
  // the template changes. Successive rewards that map to the same template keep the effect they
  // have.
  if (std::exchange(effect_template_, effect) != effect) {
    effect_->Object().Destroy();
    effect_ = rarity_particle_container_->AddCopy(*effect).GetComponent<Animation>();
  }
  const Colour colour = rarity_colour_mapping_->GetColourForId(rarity);
  // The alpha of each graphic is kept, so what the scene made translucent stays so. Hidden
  // graphics are tinted too, since a quick opening switches the effect off and a later one needs
  // it in the right colour.
  const auto tint = [&](Graphic& graphic) { graphic.SetColour(colour.WithAlpha(graphic.GetColour().alpha)); };
  for (const Ref<Graphic>& graphic : rarity_graphics_) tint(*graphic);
  for (Graphic* const graphic : rarity_particle_container_->FindAllBelow<Graphic>(Hidden::Include)) tint(*graphic);
}

bool GachaRewardViewModel::Show() {
  if (IsHidden() || state_ != State::Waiting) return false;
  state_ = State::Shown;
  // An earlier Hurry or quick opening leaves the component at a higher speed.
  animation_component_->SetSpeed(1);
  animation_component_->PlayClip(show_animation_);
  return true;
}

// A card need not have been dealt first: one that is still Waiting opens too, which the summary
// relies on.
bool GachaRewardViewModel::Open(float playback_speed) {
  if (IsHidden() || IsOpen()) return false;
  state_ = State::Open;
  // This must be cleared before the clip starts, or HasGivenWay would answer for the previous
  // opening.
  has_given_way_ = false;
  Object().Set(&Placement::depth, -1);
  // At a speed above 1, such as the 3 of the summary, the plain clip is used and the effect is
  // switched off, which makes Celebrate return early.
  const bool is_quick = playback_speed > 1;
  opening_ = is_quick ? open_animation_ : GreatOpening();
  effect_->Object().SetActive(!is_quick);
  animation_component_->SetSpeed(playback_speed);
  animation_component_->PlayClip(opening_);
  return true;
}

Shared<const Clip> GachaRewardViewModel::GreatOpening() const {
  const Shared<const Clip> own = animation_component_->FindClip("open" + NameOf(Model()->rarity));
  return own ? own : open_animation_;
}

bool GachaRewardViewModel::HasGivenWay() const {
  // A clip that ends without calling GiveWay counts as well, so a page that waits for this card is
  // not held up for good.
  return has_given_way_ || !animation_component_->IsPlaying();
}

void GachaRewardViewModel::Hurry() {
  // The card and its effect are separate animations, so both are sped up.
  animation_component_->SetSpeed(hurried_speed);
  effect_->SetSpeed(hurried_speed);
}

void GachaRewardViewModel::Celebrate() {
  if (!effect_->Object().IsActive()) return;
  // The effect takes on the speed of the card, so a card hurried before its face was seen
  // celebrates at the hurried speed too.
  effect_->SetSpeed(animation_component_->Speed());
  effect_->Play();
}

void GachaRewardViewModel::GiveWay() {
  has_given_way_ = true;
  Object().Set(&Placement::depth, 0);
}

// Called when the pool takes a card back, and by the page for its own cards when it has finished.
void GachaRewardViewModel::UnloadAssets() const {
  UnloadResources();
  card_back_->UnloadResources();
  dedication_reward_icon_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
