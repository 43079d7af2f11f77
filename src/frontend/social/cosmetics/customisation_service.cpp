/*
 * Keeps the player's cosmetics in step with the backend while he may be trying others on.
 * OnInitialise turns the catalogue into descriptions and counts of new items, and the profile into
 * what he wears. PreviewCustomisation alters current_customisations_ without telling the backend;
 * SelectCustomisations sends the whole set when the dialog gives its result. Meanwhile
 * is_trying_on_ and is_sending_ hold FollowProfile back, so a profile that arrives is remembered
 * in profile_customisations_ but not shown.
 */
#include "customisation_service.h"

#include <algorithm>
#include <memory_resource>
#include <string_view>
#include <unordered_map>

#include "api/i_customisation_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/plates/name_plate_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "customisation_editor.h"
#include "customisation_switches.h"

namespace OrvikGames::Tamsic {
namespace {

// Ties a type to its reward, its picture and, through the member pointer worn, its field in
// PlayerCustomisations. Reading, previewing and sending can thus treat all types alike, without a
// switch over them.
struct Kind {
  RewardType granted_by;
  CustomisationType type;
  std::optional<AssetType> picture;
  std::string PlayerCustomisations::*worn;
};

// Lookups take the first match, so a type or a reward must stand here only once. A title has no
// picture, as it is shown in words.
constexpr Kind kinds[] = {
    {RewardType::Avatar, CustomisationType::Avatar, AssetType::ProfileAvatar, &PlayerCustomisations::avatar},
    {RewardType::Banner, CustomisationType::Banner, AssetType::ProfileBanner, &PlayerCustomisations::banner},
    {RewardType::Border, CustomisationType::Border, AssetType::ProfileBorder, &PlayerCustomisations::border},
    {RewardType::Title, CustomisationType::Title, std::nullopt, &PlayerCustomisations::title},
    {RewardType::CardSleeve, CustomisationType::CardSleeve, AssetType::CardSleeve, &PlayerCustomisations::card_sleeve},
    {RewardType::WarlordFrame, CustomisationType::WarlordFrame, AssetType::WarlordFrame,
     &PlayerCustomisations::warlord_frame},
};

const Kind* KindOf(CustomisationType type) {
  const Kind* const kind = std::ranges::find(kinds, type, &Kind::type);
  return kind == std::end(kinds) ? nullptr : kind;
}

// A type that is switched off has no tab on which its items could be seen, so they would count for ever.
std::map<CustomisationType, int> CountNewItems(const Shared<const GetCustomisationResponse>& catalogue,
                                               const CustomisationSwitches& switches) {
  std::map<CustomisationType, int> counts;
  for (const Kind& kind : kinds) {
    const auto is_new = [name = ToEnumMemberString(kind.type)](const CustomisationItem& item) {
      return item.unlocked && !item.seen && item.type == name;
    };
    const auto count = std::ranges::count_if(catalogue->customisation, is_new);
    // Types without new items get no entry. With two unlocked, unseen banners, and three such
    // sleeves while sleeves are switched off, the map holds just Banner with 2.
    if (count > 0 && switches.Allow(kind.type)) counts[kind.type] = static_cast<int>(count);
  }
  return counts;
}

}  // namespace

// What each item says. It lies in the catalogue itself, which can be long, and comes anew with each change.
struct CustomisationService::Descriptions {
  struct Hash {
    std::size_t operator()(const std::pair<std::string_view, std::string_view>& item) const {
      return std::hash<std::string_view>()(item.second);  // few ids are used for several types
    }
  };

  explicit Descriptions(const Shared<const GetCustomisationResponse>& catalogue) : catalogue(catalogue) {
    // Room is made first, because a table that grew would leave its old buckets lying in the
    // monotonic buffer until the end.
    texts.reserve(catalogue->customisation.size());
    // Keys and texts are views into the catalogue's strings. If a type and id occur twice, the
    // first description stays.
    for (const auto& item : catalogue->customisation) texts.try_emplace({item.type, item.id}, item.description);
  }

  // Held so that the strings behind the views live as long as the table. The memory must likewise
  // stand before texts, which is destroyed first.
  Shared<const GetCustomisationResponse> catalogue;
  std::pmr::monotonic_buffer_resource memory;
  std::pmr::unordered_map<std::pair<std::string_view, std::string_view>, std::string_view, Hash> texts{&memory};
};

std::optional<CustomisationType> ICustomisationService::GetCustomisationTypeFromRewardType(RewardType type) {
  const Kind* const kind = std::ranges::find(kinds, type, &Kind::granted_by);
  return kind == std::end(kinds) ? std::nullopt : std::optional(kind->type);
}

std::optional<AssetType> ICustomisationService::GetAssetTypeForCustomisation(CustomisationType type) {
  const Kind* const kind = KindOf(type);
  return kind ? kind->picture : std::nullopt;
}

// A border goes round the worn avatar, a warlord frame round the warlord of the current war deck.
// Any other type, or a player without such a deck, gives an empty string.
std::string ICustomisationService::FramedBy(CustomisationType type, const PlayerProfile& player,
                                            const PlayerCustomisations& worn) {
  if (type == CustomisationType::Border) return worn.avatar;
  const ProfileDecks* const decks =
      type == CustomisationType::WarlordFrame ? player.decks.Find(DeckType::war) : nullptr;
  const Deck* const deck = decks ? At(decks->decks, decks->current_deck_tab) : nullptr;
  return deck ? deck->warlord : "";
}

std::string WornOf(const PlayerCustomisations& customisations, CustomisationType type) {
  const Kind* const kind = KindOf(type);
  return kind ? customisations.*kind->worn : "";
}

void CustomisationService::OnInitialise() {
  repository_->Customisations()
      .Subscribe([this](const Shared<const GetCustomisationResponse>& catalogue) {
        descriptions_.OnNext(std::make_shared<Descriptions>(catalogue));
      })
      .AddTo(subscriptions_);
  // An empty catalogue is held back, so it leaves the counts as they are.
  const auto is_known = [](const Shared<const GetCustomisationResponse>& catalogue) {
    return !catalogue->customisation.empty();
  };
  CombineLatest(repository_->Customisations() | Filter(is_known),
                config_->GetConfig<CustomisationSwitches>("/customisation"), &CountNewItems)
      .Subscribe([this](const std::map<CustomisationType, int>& counts) { new_customisations_.Set(counts); })
      .AddTo(subscriptions_);
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) {
        profile_customisations_ = profile->customisation.value_or(PlayerCustomisations());
        FollowProfile();
      })
      .AddTo(subscriptions_);
}

void CustomisationService::FollowProfile() {
  if (!is_trying_on_ && !is_sending_) current_customisations_.Set(profile_customisations_);
}

Observable<Unit> CustomisationService::RefreshCustomisations() {
  const auto store = [this](const Shared<const GetCustomisationResponse>& response) {
    repository_->SetCustomisations(response);
  };
  return api_->Customisation().GetCustomisation() | Do(store) | ToUnit();
}

Observable<std::string> CustomisationService::GetDescription(const CustomisationItemId& item) {
  const auto find = [item](const Shared<const Descriptions>& descriptions) {
    const auto found = descriptions->texts.find({item.type, item.id});
    return found == descriptions->texts.end() ? std::string() : std::string(found->second);
  };
  return descriptions_ | Map(find);
}

Observable<Shared<NamePlateModel>> CustomisationService::CreateNameplateModel() const {
  const auto make = [](const Shared<const PlayerProfile>& profile, const PlayerCustomisations& worn) {
    return std::make_shared<NamePlateModel>(*profile, worn);
  };
  return CombineLatest(repository_->PlayerProfile() | Distinct(EqualNamePlates()), current_customisations_, make);
}

Observable<Unit> CustomisationService::ShowEditCustomisationScreen() {
  const auto editor = std::make_shared<CustomisationEditor>(*this, *repository_, *config_);
  // The dialog keeps the editor.
  const auto models = Defer([editor] { return editor->CreateEditCustomisationScreenModel(); });
  const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::edit_customisation_screen, models));
  if (!dialog) return Return(Unit());
  // Also if the scene goes, and takes the dialog with it.
  dialog->Result().Subscribe([this] { SelectCustomisations(); }).AddTo(subscriptions_);
  return dialog->Result() | ToUnit();
}

void CustomisationService::PreviewCustomisation(const std::string& id, CustomisationType type) {
  const Kind* const kind = KindOf(type);
  // Returns before the flag is set, or a type without a row would keep profiles away although
  // nothing was tried on.
  if (!kind) return;
  is_trying_on_ = true;
  // Starts from what is tried on already, so choices add up: a border and then a title leave both
  // on, while a second border replaces the first.
  PlayerCustomisations worn = current_customisations_.Value();
  worn.*kind->worn = id;
  current_customisations_.Set(std::move(worn));
}

void CustomisationService::SelectCustomisations() {
  const PlayerCustomisations chosen = current_customisations_.Value();
  SelectCustomisationsRequest request;
  for (const Kind& kind : kinds) {
    request.items.push_back({chosen.*kind.worn, std::string(*ToEnumMemberString(kind.type))});
  }
  const auto refresh_profile = [this](Unit) { return repository_->RefreshPlayerProfile(); };
  // Runs only after the backend has accepted the choice and the profile has been fetched again. It
  // overwrites what that profile said, so that FollowProfile shows the choice.
  const auto keep = [this, chosen](Unit) { profile_customisations_ = chosen; };
  // Also ends a refused request: keep has not run then, and the earlier cosmetics come back. If he
  // is trying something on again by now, FollowProfile does nothing and his preview stays.
  const auto end = [this] {
    is_sending_ = false;
    FollowProfile();
    RefreshCustomisations().Subscribe().AddTo(subscriptions_);
  };
  // Both flags change before the request starts. If an answer came at once, end would run first,
  // and is_sending_ would then stay true.
  is_trying_on_ = false;
  is_sending_ = true;
  selection_.SubscribeTo(
      api_->Customisation().SelectCustomisations(request) | FlatMap(refresh_profile) | Do(keep) |
          UseErrorService(*errors_),
      [] {}, nullptr, end);
}

void CustomisationService::MarkAsSeen(const std::vector<CustomisationItemId>& items) {
  // The catalogue is fetched anew only after the report has gone through, and brings the seen
  // flags from which the counts are made.
  const auto refresh = [this](Unit) { return RefreshCustomisations(); };
  (api_->Customisation().SeenCustomisations({items}) | FlatMap(refresh)).Subscribe().AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
