#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Sprite;

// Offers the platform's sign-in, or a code in its place.
struct AccountRetrievalModel {
  std::string service_name;
  Shared<const Sprite> service_icon;
  bool logged_in = false, show_login = false;
  // There is nothing to sign in to.
  bool takes_code = false;
  // The sign-in would bring back another account than the present one.
  bool leads_elsewhere = false;
  // At a first start the sign-in leads to the player's account, and can be tried until one is found.
  bool finds_account = false, is_searching = false;
  Delegate<> login_clicked, new_player_clicked, privacy_policy_clicked, terms_of_service_clicked;
};

struct AccountInfoModel {
  std::string title;  // a key
  std::string display_name, profile_id;
  int rank = 0;
  Delegate<> account_info_clicked;
};

struct AccountChoiceModel {
  std::string explanation;  // a key
  std::vector<Shared<AccountInfoModel>> accounts;
};

struct RestoreTokenModel {
  std::string restore_token;
};

struct UserAccountRestorationModel {
  Delegate<> on_create_link;
  std::function<Observable<Unit>(const std::string& code)> on_restore;
};

}  // namespace OrvikGames::Tamsic
