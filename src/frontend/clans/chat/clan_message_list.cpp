/*
 * Keeps the messages of a chat in order, the newest first, and merges what is fetched, pushed and
 * written. Everything from the backend goes through Learn, which finds or creates the one model of
 * an id; Place then gives it its position. What the player writes stands in models_ and
 * unconfirmed_ until its client id comes back, and from then on is known by its message id.
 */
#include "clan_message_list.h"

#include <algorithm>

#include "foundation/types/constants.h"

#include "clan_messages.h"

namespace OrvikGames::Tamsic {

bool ClanMessageList::IsFull(const Page& page) {
  return std::ssize(page) >= ClanConstants::chat_limit;
}

std::string ClanMessageList::OldestId() const {
  // Searched from the back, past those of the player that have no id yet.
  const auto oldest = std::find_if(models_.rbegin(), models_.rend(), &IsConfirmed);
  return oldest == models_.rend() ? "" : (*oldest)->message.message_id;
}

bool ClanMessageList::IsListed(const std::string& message_id) const {
  const auto known = known_.find(message_id);
  return known != known_.end() && known->second.is_listed;
}

ClanMessageList::Model ClanMessageList::Find(const std::string& message_id) const {
  const auto known = known_.find(message_id);
  return known == known_.end() ? nullptr : known->second.model;
}

void ClanMessageList::Add(const ClanMessage& message) {
  const Model oldest = Find(OldestId());
  // With older ones still to fetch, a message no newer than the oldest would leave a gap behind
  // it, so it is not placed.
  if (!has_older_ || !oldest || message.created_at > oldest->message.created_at) {
    Place(message);
  } else if (known_.contains(message.message_id)) {
    Learn(message);
  }
}

bool ClanMessageList::AddNewest(const Page& page, const std::string& fetched_id) {
  // A full page without the last fetched message may have others missing in between. A shorter
  // page holds all there is.
  const bool has_gap = IsFull(page) && !std::ranges::count(page, fetched_id, &ClanMessage::message_id);
  if (has_gap) {
    std::erase_if(models_, &IsConfirmed);
    // The models stay known, so a message that comes again gets its old model back.
    for (auto& [id, known] : known_) known.is_listed = false;
    has_older_ = true;
  }
  for (const ClanMessage& message : page) Place(message);
  return has_gap;
}

void ClanMessageList::AddOlder(const Page& page) {
  const std::size_t count = models_.size();
  for (const ClanMessage& message : page) Place(message);
  // A full page that adds nothing also ends it, as the oldest id would not have moved and the same
  // page would follow.
  has_older_ = IsFull(page) && models_.size() > count;
}

void ClanMessageList::Place(const ClanMessage& message) {
  const Model model = Learn(message);
  // Stops before known_ is touched if there is no model, since SetReader dereferences each one in
  // the map.
  if (!model || std::exchange(known_[message.message_id].is_listed, true)) return;
  std::erase(models_, model);  // one of the player's own has stood where he wrote it
  const auto time = [](const Model& each) { return each->message.created_at; };
  // The order is descending, and equal times go behind those already there: 20 put into 30, 20, 10
  // lands before the 10.
  models_.insert(std::ranges::upper_bound(models_, message.created_at, std::greater(), time), model);
}

ClanMessageList::Model ClanMessageList::Learn(const ClanMessage& message) {
  const Model news = CreateNewMessageModel(message);
  if (!news) return nullptr;
  Known& known = known_[message.message_id];
  // Each answer is off by its own time on the way.
  if (known.is_listed) news->message.created_at = known.model->message.created_at;
  if (!known.model) known.model = TakeUnconfirmed(message.contents.client_id);
  if (known.model) {
    // Written into the existing object, so that all who hold the model see the news. This also
    // overwrites its callbacks, which prepare_ has to set again.
    Renew(*known.model, *news);
  } else {
    known.model = news;
  }
  prepare_(known.model);
  return known.model;
}

ClanMessageList::Model ClanMessageList::TakeUnconfirmed(const std::string& client_id) {
  const auto is_it = [&](const Model& model) { return model->message.contents.client_id == client_id; };
  const auto own = std::ranges::find_if(unconfirmed_, is_it);
  if (own == unconfirmed_.end()) return nullptr;
  const Model model = *own;
  unconfirmed_.erase(own);
  return model;
}

void ClanMessageList::Write(const Model& model, Instant now) {
  // One that is sent again after a failure is still in here, and must not be entered twice.
  if (!std::ranges::count(unconfirmed_, model)) unconfirmed_.push_back(model);
  model->message.created_at = now;
  std::erase(models_, model);  // where it stood before it was sent again
  models_.insert(models_.begin(), model);
}

void ClanMessageList::SetReader(const PlayerProfile& reader) {
  // Covers those not confirmed yet, which known_ lacks; the second loop reaches those that are
  // known but not listed.
  for (const Model& model : models_) Tamsic::SetReader(*model, reader);
  for (const auto& [id, known] : known_) Tamsic::SetReader(*known.model, reader);
}

void ClanMessageList::Clear() {
  models_.clear();
  unconfirmed_.clear();
  known_.clear();
  has_older_ = false;
}

}  // namespace OrvikGames::Tamsic
