#pragma once

namespace OrvikGames::Tamsic {

// What has arrived of the data that the game starts with.
enum class InitFlags {
  None = 0,
  CachedProfile = 1,
  ServerProfile = 3,  // with the cached one
  CardDatabase = 4,
  Store = 8,
  Tournament = 16,
  Login = 32,
  LiveEvents = 64,
  GameConfig = 128,
  Leaderboards = 256,
  Customisations = 512,
  Offset = 1024,
  All = 1007,  // but for Tournament and Offset
};

constexpr InitFlags operator|(InitFlags left, InitFlags right) {
  return static_cast<InitFlags>(static_cast<int>(left) | static_cast<int>(right));
}

constexpr bool HasAll(InitFlags flags, InitFlags wanted) {
  return (flags | wanted) == flags;
}

}  // namespace OrvikGames::Tamsic
