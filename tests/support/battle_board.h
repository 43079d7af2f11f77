/*
 * Holds content markup as string constants, which do nothing until a test puts them among its
 * content and loads them. The scene includes the card six times as "battle/boardCard", so the
 * card's markup must be found under that path. Each include sets its own pose: at a scale of
 * 0.0036, a card of 280 by 400 measures 1.008 by 1.44 units, which leaves about 0.19 between flat
 * cards in columns 1.2 apart. Front and back are both one-sided and half a turn apart, so the
 * rotation of the card alone decides which of them is seen.
 */
#pragma once

#include <string_view>

// The board of a battle, as content would make it: two rows of three cards in perspective, one of them tilted, one
// lifted, one half turned over, one with its back up and one defeated, and a glowing link from a card to another.

namespace OrvikGames::Tamsic::BattleBoard {

// As "battle/boardCard".
inline constexpr std::string_view card_file = R"(
  <object size="280 400">
    <CanvasGroup takesPointer="false"/>
    <Collider/>
    <object name="front" anchor="fill">
      <CanvasGroup oneSided="true"/>
      <plate anchor="fill" colour="$dusk"/>
      <image name="portrait" anchor="top" y="-28" size="252 304" sprite="art/backdrop"/>
      <image anchor="centre" y="40" size="180 180" sprite="art/emblem"/>
      <plate anchor="bottom" y="68" size="264 48" colour="#0B0E1CDD"/>
      <label name="nameText" anchor="bottom" y="68" width="256" height="48" size="26" wrap="false" text="Aurelan Herald"/>
      <heading anchor="bottom" position="-88 6" width="84" height="60" size="$body" colour="$ember" text="4"/>
      <heading anchor="bottom" y="6" width="84" height="60" size="$body" colour="$sky" text="7"/>
      <heading anchor="bottom" position="88 6" width="84" height="60" size="$body" colour="$violet" text="2"/>
      <outline colour="$gold"/>
      <badge anchor="top right" position="14 14" size="90 90" colour="$moss" text="12"/>
    </object>
    <object name="back" anchor="fill" rotation="0 180 0">
      <CanvasGroup oneSided="true"/>
      <plate anchor="fill" colour="$slate"/>
      <image size="200 200" sprite="art/emblem"/>
      <outline colour="$steel"/>
    </object>
  </object>)";

// The scene's markup does not name this material. Its defeated card differs from the plain one
// only in name and position, so it keeps its colours until a test puts the material on it. The
// scene also has four elements side by side with none around them, and needs an enclosing one to
// be read as a single XML document.
inline constexpr std::string_view grey_file = R"(<Material><values key="_Desaturate">1</values></Material>)";

// The root objects of a scene.
inline constexpr std::string_view objects = R"(
  <object name="worldCamera" position="0 8 -3.9" rotation="64 0 0"><Camera fieldOfView="42" seesWorld="true"/></object>
  <object name="board"><Canvas mode="World"/>
    <image name="table" size="1080 1920" scale="0.006" rotation="90 0 0" sprite="art/backdrop" takesPointer="false"/>
    <object name="cards"><CanvasGroup sortsByDepth="true"/>
      <include file="battle/boardCard" name="plain" position="-1.2 0 1" rotation="90 0 0" scale="0.0036"/>
      <include file="battle/boardCard" name="turning" position="0 0.4 1" rotation="90 55 0" scale="0.0036"/>
      <include file="battle/boardCard" name="covered" position="1.2 0 1" rotation="-90 0 0" scale="0.0036"/>
      <include file="battle/boardCard" name="tilted" position="-1.2 0.1 -0.8" rotation="80 0 14" scale="0.0036"/>
      <include file="battle/boardCard" name="lifted" position="0 1.2 -0.8" rotation="70 0 0" scale="0.0036"/>
      <include file="battle/boardCard" name="defeated" position="1.2 0 -0.8" rotation="90 0 0" scale="0.0036"/>
    </object>
  </object>
  <object name="link">
    <Ribbon softness="0.9" points="-1.2 0.1 -0.6, -0.9 0.7 0, 0 1 0.6, 0.8 0.6 0.9, 1.2 0.1 1" widthFactor="0.3"
            width="0: 0.4; 0.5: 1 smooth; 1: 0.4 smooth" gradient="0: #FFF3C4; 1: #F0BE55"/>
  </object>
  <object name="particles" position="1.2 0.2 1" rotation="90 0 0">
    <ParticleSystem sprite="art/shapes/glow" rate="30" lifetime="0.8" startSpeed="0.8" startSize="0.2"
                    shapeScale="0.3 0.3 0" startColour="#F0BE55, #FFF3C4" sizes="0: 1; 1: 0"/>
  </object>)";

}  // namespace OrvikGames::Tamsic::BattleBoard
