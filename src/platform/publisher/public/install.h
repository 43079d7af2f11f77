#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// One of these two. On a phone, IAndroid leads to the publisher's library.
void InstallPublisherOnPhone(Installation& game);
void InstallPublisherOnDesktop(Installation& game);

}  // namespace OrvikGames::Tamsic
