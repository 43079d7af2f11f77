#pragma once

#include <functional>
#include <string>

namespace OrvikGames::Tamsic {

// Opens addresses outside the program: web pages, letters, and pages of the app store. Others are refused, since
// addresses also come from servers, and the desktop would open files and programs just as well.
class LinkOpener {
 public:
  using Launch = std::function<void(const std::string& address)>;

  // The desktop picks the program that opens the address.
  LinkOpener();
  // Tests and headless runs look at the address in place of opening it.
  explicit LinkOpener(Launch launch);

  void Open(const std::string& address) const;

 private:
  Launch launch_;
};

}  // namespace OrvikGames::Tamsic
