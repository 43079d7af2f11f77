#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// The messages of a clan's chat. Each has one model for as long as the list knows it, and takes its place once, whether
// it was fetched, pushed, or written by the player himself. Older ones may follow behind the last, but no page leaves a
// gap between the others: the list would sooner begin anew.
class ClanMessageList final {
 public:
  using Model = Shared<ClanMessageModel>;
  using Page = std::vector<ClanMessage>;

  // Prepares each model that is new or has been renewed, and so has no callbacks.
  explicit ClanMessageList(std::function<void(const Model&)> prepare) : prepare_(std::move(prepare)) {}

  // The newest first.
  const std::vector<Model>& Models() const { return models_; }
  bool HasOlder() const { return has_older_; }
  // From which older ones are fetched; empty without any.
  std::string OldestId() const;
  bool IsListed(const std::string& message_id) const;
  // Null for one that is not known. It may be shown elsewhere only.
  Model Find(const std::string& message_id) const;

  // Takes its place by its time, and stays there. One that is known is only brought up to date, and one that lies
  // further back than the list comes with its page.
  void Add(const ClanMessage& message);
  // Before it, all had been fetched up to the given message. If a full page does not reach back to that, more was
  // missed than it holds, and the list begins anew with it: true. Only what the player has on its way stays.
  bool AddNewest(const Page& page, const std::string& fetched_id);
  void AddOlder(const Page& page);
  // For one that is shown elsewhere, and has its place only if it comes again. Null for what cannot be shown.
  Model Learn(const ClanMessage& message);
  // What the player writes, or sends again, comes first, until it returns from the backend and takes its place.
  void Write(const Model& model, Instant now);
  void SetReader(const PlayerProfile& reader);
  void Clear();

  // There may be more than it holds.
  static bool IsFull(const Page& page);

 private:
  struct Known {
    Model model;
    bool is_listed = false;
  };

  void Place(const ClanMessage& message);
  // The one that the player has sent under this id, if it has not come back before.
  Model TakeUnconfirmed(const std::string& client_id);

  std::function<void(const Model&)> prepare_;
  std::vector<Model> models_;
  std::vector<Model> unconfirmed_;      // those of the player that have not come back yet
  std::map<std::string, Known> known_;  // the others, by their ids
  bool has_older_ = false;
};

}  // namespace OrvikGames::Tamsic
