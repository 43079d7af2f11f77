/*
 * Holds the wording of the tutorial in English and German, and hands it out in one language at a
 * time. The texts stand in a constant table with one row per key, and TutorialTexts walks through
 * it and copies the chosen column into a new map. Nothing is kept between calls, so a change to a
 * text or a new one needs an edit to the table alone.
 */
#include "server/world/tutorial_texts.h"

namespace OrvikGames::Tamsic::World {
namespace {

// A row is filled by position, and the loop in TutorialTexts unpacks it by position too. All three
// members have the same type, so if two of them changed places here, the code would still compile
// and show the wrong language or use a text as a key. The pointers refer to string literals, which
// live as long as the program, so a row owns nothing.
struct Explanation {
  const char *key, *english, *german;
};

// Every row needs all three strings: a German text left out would be a null pointer, from which no
// std::string may be made. Keys must differ, since a later row with the same key would replace the
// text of the earlier one. A placeholder in braces, such as {Number}, passes through this code as
// it stands, so it has to be spelt alike in both languages. The blank lines only group the rows
// for the reader and have no effect on the result.
constexpr Explanation explanations[] = {
    {"OBJECTIVE", "Your goal", "Dein Ziel"},
    {"FTUE_WIN_CONDITION", "Bring down the enemy's warlord, and the battle is yours.",
     "Bringe den Kriegsherrn des Gegners zu Fall, und der Kampf ist gewonnen."},

    {"FTUE_ATTACKS_TITLE", "Attacks", "Angriffe"},
    {"FTUE_ATTACKS_DESC", "Each round, you choose how your cards fight.",
     "In jeder Runde wählst du, wie deine Karten kämpfen."},
    {"FTUE_ATTACKS_MELEE", "Melee", "Nahkampf"},
    {"FTUE_ATTACKS_RANGED", "Ranged", "Fernkampf"},
    {"FTUE_MAKE_ATTACKS_1", "The strength of your attack.", "So stark ist dein Angriff."},
    {"FTUE_MAKE_ATTACKS_2", "The strength of their answer.", "So stark ist die Gegenwehr."},
    {"FTUE_MAKE_ATTACKS_3", "Tap the same attack again to strike.",
     "Tippe denselben Angriff noch einmal an, um zuzuschlagen."},
    {"FTUE_BOTH_SIDES_FIGHT", "Both sides strike", "Beide Seiten schlagen zu"},
    {"FTUE_ATTACKS_DIRECTION", "Each card strikes the one opposite, or else the nearest.",
     "Jede Karte trifft ihr Gegenüber oder sonst die nächste."},
    {"FTUE_END_ROUND_BOOST", "Patience pays", "Geduld zahlt sich aus"},
    {"FTUE_ATTACKS_BOOST", "An attack that waits hits harder.", "Ein Angriff, der wartet, trifft härter."},
    {"FTUE_PSYCHIC_ATTACKS", "Psychic attacks", "Geisteskraft"},
    {"FTUE_ATTACKS_PSYCHIC", "Few cards have such an attack, so few can answer one.",
     "Nur wenige Karten beherrschen sie, und nur wenige können sie erwidern."},

    {"FTUE_READYING_TITLE", "Readying", "Bereitmachen"},
    {"FTUE_READYING_DESC", "A card that lacks the chosen attack readies itself instead.",
     "Fehlt einer Karte der gewählte Angriff, macht sie sich stattdessen bereit."},
    {"FTUE_READYING_BOOST", "Your attack grows", "Dein Angriff wächst"},
    {"FTUE_READYING_NERF", "The enemy's shrinks", "Der des Gegners sinkt"},
    {"FTUE_WARLORD_RULES_TITLE", "Warlord rules", "Regeln der Kriegsherren"},
    {"FTUE_WARLORD_RULES_DESC", "Every warlord brings a rule that holds for the whole deck.",
     "Jeder Kriegsherr bringt eine Regel mit, die für das ganze Deck gilt."},
    {"FTUE_WARLORD_RULES_TRIGGER_TITLE", "A rule takes effect", "Eine Regel wirkt"},
    {"FTUE_WARLORD_RULES_TRIGGER_DESC", "Tap a warlord's sign at any time to read its rule.",
     "Tippe jederzeit auf das Zeichen eines Kriegsherrn, um seine Regel zu lesen."},

    {"CONFIRM_DECK", "Your deck", "Dein Deck"},
    {"WARLORD", "Warlord", "Kriegsherr"},
    {"BODYGUARD", "Bodyguards", "Leibwächter"},
    {"FTUE_DECK_CONTENT_DESC", "One warlord leads, and bodyguards follow.",
     "Ein Kriegsherr führt, und Leibwächter folgen ihm."},
    {"FTUE_DECK_CONTENT_DESC_2", "Each card costs points, and a deck has only so many.",
     "Jede Karte kostet Punkte, und ein Deck hat nur so viele."},
    {"FTUE_DECK_CONTENT_DESC_3", "A higher rank brings more points and places.",
     "Ein höherer Rang bringt mehr Punkte und Plätze."},
    {"FTUE_TRAITS_TITLE", "Traits", "Merkmale"},
    {"FTUE_TRAITS_DESC", "Upgrades teach a card its traits, and then improve them.",
     "Aufwertungen lehren eine Karte ihre Merkmale und verbessern sie dann."},
    {"FTUE_END_TITLE", "You are ready", "Du bist bereit"},
    {"FTUE_GOALS_OBJECTIVES", "Complete objectives to rise in rank.", "Erfülle Aufträge, um im Rang aufzusteigen."},
    {"FTUE_GOALS_BATTLE", "Win battles", "Kämpfe gewinnen"},
    {"FTUE_GOALS_COLLECT", "Open packs", "Packungen öffnen"},
    {"FTUE_GOALS_UPGRADE", "Upgrade cards", "Karten aufwerten"},

    {"LIVE_EVENTS_FTUE_TITLE", "Events", "Ereignisse"},
    {"CAMPAIGNS_UNLOCK_DESCRIPTION", "One more rank, and the campaigns are open to you.",
     "Noch ein Rang, und die Feldzüge stehen dir offen."},
    {"CAMPAIGNS_DESCRIPTION_LINE2", "Fight a row of battles for rare cards.",
     "Gewinne dort Kampf um Kampf seltene Karten."},
    {"LIVE_EVENTS_FIRST_TIME_TITLE", "Events are open", "Die Ereignisse beginnen"},
    {"LIVE_EVENTS_FIRST_TIME_SUBTITLE", "There is always a war somewhere", "Irgendwo ist immer Krieg"},
    {"LIVE_EVENTS_DESCRIPTION_01", "Each event has its own rules, and runs for a few days.",
     "Jedes Ereignis hat eigene Regeln und dauert einige Tage."},
    {"CAMPAIGN_FIRST_TIME_DESC_2", "Battles cost energy, which comes back with time.",
     "Kämpfe kosten Energie, die mit der Zeit zurückkehrt."},
    {"LIVE_EVENTS_DESCRIPTION_03", "The higher you stand at the end, the greater your prize.",
     "Je höher du am Ende stehst, desto größer dein Preis."},
    {"SEASON_FIRST_TIME_TITLE", "Ranked seasons", "Gewertete Saisons"},
    {"SEASON_FIRST_TIME_SUBTITLE", "Show what your factions can do", "Zeig, was deine Fraktionen können"},
    {"SEASON_FIRST_TIME_DESC_1", "Victories earn trophies for the faction of your warlord.",
     "Siege bringen der Fraktion deines Kriegsherrn Trophäen."},
    {"SEASON_FIRST_TIME_DESC_2", "Your {Number} best factions count towards your total.",
     "Deine {Number} besten Fraktionen zählen zusammen."},
    {"SEASON_FIRST_TIME_DESC_3", "Trophies open new arenas, with rewards along the way.",
     "Trophäen öffnen neue Arenen, mit Belohnungen auf dem Weg."},
    {"GUILD_TITLE", "Clans", "Clans"},
    {"CLANS_WELCOME_TO_CLANS", "The clans are open to you", "Die Clans stehen dir offen"},
    {"CLANS_TEASER_DESC_01", "Trade advice, try decks in friendly battles, and climb the boards together.",
     "Tauscht euch aus, erprobt Decks in Freundschaftskämpfen und steigt gemeinsam in den Bestenlisten auf."},
};

}  // namespace

// The language is compared as a whole and with regard to case. "de" gives German, while "DE",
// "de-AT", an empty string and any language without a column of its own give English. There is no
// error for an unknown language, so a caller that passes a longer code has to shorten it first.
OrderedMap<std::string, std::string> TutorialTexts(std::string_view language) {
  OrderedMap<std::string, std::string> texts;
  // The choice is made anew for each row but comes out the same every time, so a map never mixes
  // the languages. Comparing a string_view with "de" compares the characters and not the pointers.
  // The assignment copies the text into the map, which therefore doesn't depend on the table.
  for (const auto& [key, english, german] : explanations) texts[key] = language == "de" ? german : english;
  // The map is returned by value, so each caller owns its own and may change it without touching
  // what others get.
  return texts;
}

}  // namespace OrvikGames::Tamsic::World
