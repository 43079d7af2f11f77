/*
 * Keeps the names of the main scenes in one place; `init` and `frontend` stand for "GameInit" and
 * "GameMain".
 */
#pragma once

namespace OrvikGames::Tamsic::MainSceneNames {

inline constexpr char splash[] = "Splash";
inline constexpr char entry[] = "Entry";
inline constexpr char init[] = "GameInit";
inline constexpr char frontend[] = "GameMain";
inline constexpr char battle[] = "Battle";
inline constexpr char battle_reconnect[] = "BattleReconnect";

}  // namespace OrvikGames::Tamsic::MainSceneNames
