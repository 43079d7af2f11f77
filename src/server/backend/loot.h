#pragma once

#include "api/records/player_events.h"
#include "api/records/store.h"
#include "engine/random/random.h"
#include "engine/text/guid.h"

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Takes the first entry of the price, or refuses the call. The item is what it is paid for.
void Pay(Player& player, const Amounts& price, std::string_view item_id, int count = 1);
// With the ranks that it leads to.
void GainExperience(Player& player, int amount);
// To the rank that the player's experience is worth.
void Rise(Player& player);

// For the client to show with the next profile.
template <class Kind>
void Announce(Player& player, Kind event) {
  event.event_type = Kind::tag;
  event.id = NewGuid();
  player.events.push_back(ToJson(event));
}

// Gives things to the player who calls, and keeps the list of them.
class Loot {
 public:
  explicit Loot(Call& call);

  Loot& Add(const Reward& reward);
  Loot& Add(const std::vector<Reward>& rewards);
  Loot& Open(const StoreItem& item);

  AwardItemsEvent& List() { return list_; }
  // Shows it with the next profile, unless it is nothing.
  void Announce();
  // For calls whose answer shows it if the client asks for that.
  AwardItemsEvent Deliver(bool in_answer);

 private:
  // Returns their entry in the list.
  AwardEventInventoryItem& AddCards(const std::string& id, int count);
  void Draw(const StoreGachaPoolContents& pool, int count, bool for_dedication = false);
  void DrawForRecruit(const StoreGachaPoolContents& pool, int count);
  void DrawForDedication(StoreGachaPoolContents pool);

  const Call& call_;
  Player& player_;
  Random random_;
  AwardItemsEvent list_;
};

}  // namespace OrvikGames::Tamsic::Server
