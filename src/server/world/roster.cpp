/*
 * Holds the hand-written facts about factions and cards in two tables that are fixed at compile
 * time. Nothing is computed here: a row gives a card's points, style and traits, and no attack
 * values, since those follow from the points and the style. The tables are joined by the Faction
 * value in each row, not by position. Callers get read-only views through the two functions at the
 * end, so there is no state to set up, no order of calls to keep and nothing to free. The texts
 * are the English ones, and the order of the rows carries meaning in both tables.
 */
#include "roster.h"

#include "server/world/cards.h"

namespace OrvikGames::Tamsic::World {
namespace {

using enum Faction;
using enum Style;
using enum Trait;
// Rarity cannot be opened with "using enum" like the three enums above. It has an Invalid, and so
// has Faction, whose names are already in this namespace; bringing in both lists would declare
// Invalid twice, which does not compile. These constants give the rows the same short names
// without that clash. They are private to this file, so a rarity that is new to the table needs a
// constant here before a row can name it.
constexpr Rarity Common = Rarity::Common, Rare = Rarity::Rare, Epic = Rarity::Epic, Legendary = Rarity::Legendary;
// The bodies that the rows below use, each by its short name. As with the rarities, a row with
// another body needs its constant here first. A new name must differ from those that Faction,
// Style and Trait bring into this namespace, for example Guardian or Charge, or the file no longer
// compiles. Body and style are independent columns: a Walker can be a Marksman, a Duellist or a
// Guardian.
constexpr BodyType Fast = BodyType::Fast, Infantry = BodyType::Infantry, Bulky = BodyType::Bulky,
                   Monster = BodyType::Monster, Walker = BodyType::Walker;

// clang-format off
constexpr FactionLore factions[] = {
    {Aurelan, Allegiance::Aurelan, "the Sunlit Marches", "Dawn is a promise, and we keep it.",
     "First Light", "Friendly cards are deployed with a shield.", "Hard to bring down", "Slow to finish a fight"},
    {Vigilar, Allegiance::Aurelan, "the Long Wall", "Someone is always awake.",
     "Unbroken Watch", "Friendly cards deal a fifth more ranged damage.", "Deadly from afar", "Brittle up close"},
    {Delvar, Allegiance::Aurelan, "the Deep Galleries", "What is worth having lies further down.",
     "Bedrock", "Friendly cards take a tenth less damage.", "Outlasts anybody", "Always strikes last"},
    {Vharn, Allegiance::Destroyer, "the Cinder Coast", "All things burn. We only hurry them.",
     "Fed by Ashes", "When a friendly card falls, the others gain attack.", "Grows as it loses", "Spends its cards"},
    {Grukk, Allegiance::Destroyer, "the Sump", "Bigger is righter.",
     "Pile On", "Friendly cards deal a fifth more melee damage.", "Crushing up close", "Helpless against mystics"},
    {Hivrel, Allegiance::Destroyer, "the Humming Waste", "We are one, and one is hungry.",
     "Bitter Brood", "A friendly card that falls poisons the one opposite.", "Cheap and many", "Each alone is frail"},
    {Sylith, Allegiance::Ascendant, "the Glasswood", "The moon remembers everything.",
     "Moonrise", "Friendly cards deal a fifth more psychic damage.", "Masters of the mind", "Few wounds"},
    {Ossuan, Allegiance::Ascendant, "the Quiet Vaults", "Nobody is ever wasted.",
     "Patient Dead", "Friendly cards heal a little after each round.", "Keeps coming back", "Weak opening"},
    {Kessai, Allegiance::Ascendant, "the Singing Dunes", "Be elsewhere when the blow lands.",
     "Tailwind", "Friendly cards have twice their initiative.", "Always strikes first", "Cannot take a hit"},
};

// Each faction has seven rows: three Common, two Rare, one Epic and one Legendary. Points run from
// 2 to 9, 9 to 14, 18 to 22 and 29 to 36. Common cards have None as their second trait, the others
// have two traits. The second Rare and the Legendary are the warlords, and have an intro and an
// outro. The strings fill the nested CardWords without braces of their own, so a row that sets an
// origin must first give both speeches, if only as {}, or put its words in braces. Without one,
// the origin is Packs.
constexpr RosterEntry roster[] = {
    {Aurelan, Common, 4, Infantry, Duellist, Charge, None, "Dawn Squire", "Sworn at Sunrise",
     "She has polished this sword for six years. Today somebody will finally get it dirty."},
    {Aurelan, Common, 6, Infantry, Marksman, Aim, None, "Lantern Archer", "Light of the Ranks",
     "Every arrow carries a burning wick, so that the next one knows where to go."},
    {Aurelan, Common, 8, Bulky, Guardian, Challenge, None, "Gilded Bulwark", "The Bright Wall",
     "The gold is only paint. The four inches of oak beneath it are quite real."},
    {Aurelan, Rare, 11, Infantry, Mystic, Mend, Rally, "Noon Cantor", "Voice of the High Sun",
     "Wounds close while he holds the note. He has learnt to breathe very rarely."},
    {Aurelan, Rare, 12, Infantry, Veteran, Rally, Shield, "Captain Ilsabet", "Warden of the Marches",
     "She knows the name of every soldier she has led, and recites the lost ones each morning.",
     "Form up. We are home by supper.", "Enough for today. Count everyone twice."},
    {Aurelan, Epic, 19, Fast, Duellist, Charge, Shield, "Sunmane Lancer", "Rides from the East",
     "The order attacks only at daybreak, and only from one side. Knowing this has never helped anybody."},
    {Aurelan, Legendary, 32, Bulky, Veteran, Shield, Rally, "Orrec the Unsetting", "Last King of Morning",
     "He swore not to sleep until the realm was safe. That was ninety years ago.",
     "You stand in my light.", "So this is evening. It is rather beautiful."},

    {Vigilar, Common, 3, Fast, Marksman, Aim, None, "Bell Runner", "First to Know",
     "Four hundred miles of wall, one bell to a mile, and never a pair of boots that lasts the month."},
    {Vigilar, Common, 6, Infantry, Marksman, Volley, None, "Rampart Arbalest", "Third Watch",
     "He has never seen an enemy from nearer than two hundred paces, and means to keep it so."},
    {Vigilar, Common, 7, Infantry, Guardian, Shield, None, "Gate Sergeant", "Asks for the Password",
     "There is no password. She only likes to see who is willing to guess."},
    {Vigilar, Rare, 10, Infantry, Mystic, MindSpike, Aim, "Owl Keeper", "Eyes of the Night",
     "Forty owls dream in the tower, and he sees all that they dream of. Mostly it is mice."},
    {Vigilar, Rare, 13, Infantry, Marksman, Aim, Rally, "Marshal Teodric", "Master of Beacons",
     "He once lit every beacon on the wall to see who would be last. Nobody has been last since.",
     "We saw you coming on Tuesday.", "Light the beacons. They will want to hear of this."},
    {Vigilar, Epic, 21, Walker, Marksman, Volley, Challenge, "Striding Turret", "The Wall That Walks",
     "When the border moved, the masons saw no reason why the tower should not."},
    {Vigilar, Legendary, 30, Infantry, Marksman, Aim, Volley, "Maren Nightlong", "She Who Does Not Blink",
     "She loosed one arrow in the winter of the siege. The siege went home.",
     "Stand still. It is easier for both of us.", "You very nearly made me blink."},

    {Delvar, Common, 4, Infantry, Duellist, Fury, None, "Pick Hand", "Paid by the Cartload",
     "Rock or helmet: it is the same swing, and the helmet gives way sooner."},
    {Delvar, Common, 5, Infantry, Marksman, Volley, None, "Powder Monkey", "Counts to Three",
     "Seven fingers is thought a fine number at her age."},
    {Delvar, Common, 9, Bulky, Guardian, Challenge, None, "Roof Bearer", "Holds the Gallery",
     "He held up the ninth level for two days. Holding up an army is a rest."},
    {Delvar, Rare, 10, Infantry, Mystic, Shield, Mend, "Vein Listener", "Hears the Ore",
     "The mountain talks very slowly. Her family has nearly reached the end of its first sentence."},
    {Delvar, Rare, 14, Bulky, Veteran, Shield, Fury, "Forewoman Brakka", "Keeper of the Shift",
     "She settles disputes by weight, and has not lost one yet.",
     "You are standing on my claim.", "Down tools. The shift is over."},
    {Delvar, Epic, 22, Walker, Duellist, Charge, Shield, "Tunnel Auger", "Makes Its Own Door",
     "It was built without a way of turning round. The crew regard this as a philosophy."},
    {Delvar, Legendary, 34, Bulky, Guardian, Challenge, Mend, "Old Undermost", "Thane of the Last Seam",
     "He has dug to the bottom of the world, and will not say what knocked back.",
     "I have moved bigger things than you before breakfast.", "I have been hit by heavier mountains. Not many."},

    {Vharn, Common, 3, Fast, Duellist, Fury, None, "Cinder Whelp", "Born in the Embers",
     "Small, loud and slightly on fire."},
    {Vharn, Common, 6, Infantry, Duellist, Charge, None, "Ash Reaver", "First off the Boat",
     "They burn their ships on landing. It is hard on the shipwrights, but nobody dawdles."},
    {Vharn, Common, 7, Infantry, Marksman, Volley, None, "Tar Slinger", "Brings the Weather",
     "The first pot only makes you sticky. It is the second that you should worry about."},
    {Vharn, Rare, 11, Infantry, Mystic, Dread, MindSpike, "Smoke Reader", "Prophet of Pyres",
     "She reads the future in burning towns. It always says that more towns will burn."},
    {Vharn, Rare, 13, Infantry, Duellist, Fury, Dread, "Jarl Skorrin", "The Twice Burnt",
     "He has climbed off his own funeral pyre on two occasions, angrier each time.",
     "What a lovely, dry country.", "Build a pyre. There is always a reason."},
    {Vharn, Epic, 20, Monster, Marksman, Volley, Dread, "Slag Drake", "The Coast's Own Forge",
     "It eats anchors, and gives them back at great speed."},
    {Vharn, Legendary, 33, Bulky, Duellist, Fury, Charge, "Ysgra Worldkindler", "Queen of the Last Fire",
     "She carries a coal from the first fire, and is looking for something big enough to light with it.",
     "Are you cold? Come closer.", "One spark is all I need. One."},

    {Grukk, Common, 3, Fast, Marksman, Venom, None, "Mud Flinger", "Never Runs Out",
     "It is not all mud. It is best to go on thinking of it as mud."},
    {Grukk, Common, 6, Infantry, Duellist, Fury, None, "Stump Swinger", "Brought His Own Tree",
     "He was told to fetch a club, and nobody had said to take the roots off."},
    {Grukk, Common, 9, Bulky, Guardian, Mend, None, "Moss Back", "Sat Still Too Long",
     "Three kinds of heron nest on him. He fights gently, because of the eggs."},
    {Grukk, Rare, 9, Infantry, Mystic, Venom, Dread, "Kettle Hag", "Stirs the Sump",
     "The soup has been on since her grandmother's day, and lately it has begun to give advice."},
    {Grukk, Rare, 14, Bulky, Duellist, Challenge, Fury, "Big Odd", "Chief by Volume",
     "The Grukk choose their chief by seeing who raises the pond the most.",
     "You are small. That is your first mistake.", "Odd is going to have a lie down."},
    {Grukk, Epic, 21, Monster, Duellist, Dread, Mend, "Bellowing Toad", "Swallowed a Mill",
     "On quiet nights the wheel can still be heard going round."},
    {Grukk, Legendary, 36, Monster, Duellist, Mend, Fury, "Mother Mire", "The Swamp Stood Up",
     "The maps showed a marsh here. The maps were right until this morning.",
     "Wipe your feet. No, do not bother.", "I shall seep back."},

    {Hivrel, Common, 2, Fast, Duellist, Venom, None, "Skitterling", "One of Very Many",
     "It hatched at noon, and is thought of as a veteran by the afternoon's batch."},
    {Hivrel, Common, 5, Fast, Marksman, Venom, None, "Needle Wing", "The Whine in the Dark",
     "As long as you can hear it, it has not landed."},
    {Hivrel, Common, 7, Bulky, Guardian, Shield, None, "Wax Warden", "Seals the Comb",
     "Intruders are not killed, but filed."},
    {Hivrel, Rare, 10, Infantry, Mystic, Rally, MindSpike, "Chorus Drone", "Carries the Hum",
     "Listen for a minute and it is a noise. Listen for two and it is an excellent idea."},
    {Hivrel, Rare, 12, Fast, Veteran, Charge, Venom, "The Ninth Daughter", "Swarm Without a Throne",
     "There were eight ahead of her. She does not like to talk about it, but she does look well fed.",
     "This will make a fine nursery.", "There is a tenth. You will like her less."},
    {Hivrel, Epic, 18, Monster, Duellist, Dread, Venom, "Scythe Mantis", "Appears to Be Praying",
     "It is saying grace."},
    {Hivrel, Legendary, 31, Monster, Mystic, Rally, Venom, "Zhessa the Manifold", "Queen in Amber",
     "She has not moved in a thousand years. She has a million legs elsewhere for that.",
     "We have already surrounded you.", "You have met a finger."},

    {Sylith, Common, 4, Fast, Mystic, MindSpike, None, "Glimmer Moth", "Drinks Moonlight",
     "Whoever it settles on forgets one small thing. Often it is how to hold a spear."},
    {Sylith, Common, 5, Infantry, Marksman, Aim, None, "Shard Fletcher", "Prunes the Glasswood",
     "Her arrows grow on trees, and ring a different note for each wound."},
    {Sylith, Common, 8, Infantry, Duellist, Shield, None, "Mirror Dancer", "Which One Is Real",
     "Strike the one on the left. No, his left."},
    {Sylith, Rare, 11, Walker, Guardian, Challenge, Shield, "Prism Elder", "A Tree with Opinions",
     "It took root before there were axes, and has been waiting ever since to discuss them."},
    {Sylith, Rare, 13, Infantry, Mystic, MindSpike, Mend, "Lady Vesperine", "Regent of the Half Moon",
     "She shows the world exactly one half of what she thinks.",
     "I remember how this ends.", "Close enough to how I remember it."},
    {Sylith, Epic, 19, Fast, Mystic, Charge, Dread, "Pale Hart", "Seen Only Once",
     "Hunters who follow it come home after a night, and are met by their grandchildren."},
    {Sylith, Legendary, 30, Infantry, Mystic, MindSpike, Shield, "Ithilune", "The Moon's Reflection",
     "One night she stepped out of a still lake. The moon has looked a little thinner since.",
     "Hush. You are rippling.", "It is only a cloud passing."},

    {Ossuan, Common, 3, Infantry, Duellist, Mend, None, "Borrowed Soldier", "Mostly the Same Man",
     "The left arm was a baker's, and still wakes everybody at four."},
    {Ossuan, Common, 6, Infantry, Marksman, Venom, None, "Rib Archer", "Self Sufficient",
     "He has twenty-four shots, and slouches a little more after each."},
    {Ossuan, Common, 8, Bulky, Guardian, Challenge, None, "Lid Bearer", "Brought the Door",
     "It kept grave robbers out for six centuries. It can manage you."},
    {Ossuan, Rare, 10, Infantry, Mystic, Mend, Dread, "Marrow Clerk", "Keeps the Inventory",
     "Every bone in the world is in her ledger. Yours are marked as on loan."},
    {Ossuan, Rare, 12, Infantry, Veteran, Dread, Mend, "Curator Halm", "Of the Eleventh Vault",
     "He died at his desk, and saw no reason to let the work pile up.",
     "You are overdue.", "I shall grant an extension."},
    {Ossuan, Epic, 22, Walker, Duellist, Dread, Mend, "Ossuary Colossus", "A Whole Village",
     "They always did everything together."},
    {Ossuan, Legendary, 33, Infantry, Mystic, Dread, MindSpike, "The First Remembered", "Eldest of the Dead",
     "Before her, nobody had thought of dying. She feels responsible for all who followed.",
     "There is no hurry, child. There never is.", "Another time. I have all of it."},

    {Kessai, Common, 3, Fast, Duellist, Charge, None, "Dune Skimmer", "Leaves No Track",
     "A plank, a sail and no way of stopping."},
    {Kessai, Common, 5, Fast, Marksman, Volley, None, "Kite Archer", "Tied to a Friend",
     "Among the Kessai, whoever holds your string is closer than family."},
    {Kessai, Common, 7, Infantry, Guardian, Mend, None, "Water Bearer", "Richest in the Caravan",
     "No Kessai would ever strike her, and all of them will strike whoever does."},
    {Kessai, Rare, 10, Infantry, Mystic, Shield, MindSpike, "Mirage Weaver", "Builds with Heat",
     "Two armies have laid siege to her finest city. One is still there."},
    {Kessai, Rare, 13, Fast, Marksman, Aim, Charge, "Sahri Swiftsail", "Pilot of the Caravan",
     "She has won every race across the dunes, including some that she had not heard of.",
     "Do try to keep up.", "The wind is turning. I must be off."},
    {Kessai, Epic, 18, Monster, Marksman, Volley, Charge, "Thunder Roc", "Shade for a Hundred",
     "The caravan travels beneath it, and calls the falling feathers timber."},
    {Kessai, Legendary, 29, Fast, Veteran, Charge, Volley, "Azhar of the Four Winds", "Khan of the Open Sky",
     "He married the north wind, and is on speaking terms with her sisters.",
     "I have already hit you. It will arrive shortly.", "Scatter. We meet where the sand sings."},
};
// clang-format on

}  // namespace

// The view covers the nine rows in the order of the table, three for each allegiance, and stays
// valid as long as the program runs. The order is visible to players: store.cpp walks it to line
// up the faction packs and to set the ranks of avatars and banners. Vharn, with index 3, gets its
// avatar at rank 3 and its banner at rank 6. Swapping two rows would therefore swap those ranks
// too. The table is constant data, so it can be read even while other files are still initialising
// their globals.
std::span<const FactionLore> Factions() {
  return factions;
}

// The span takes its length from the array, so a new row needs no count to be changed. With 63
// rows, Dawn Squire has index 0, Bell Runner 7 and Pick Hand 14. An eighth Aurelan card put in
// after the seventh would move the 56 rows behind it, and their ids with them. Once cards are
// added at the end, the blocks of seven no longer tell the faction, so read that from the row.
// store.cpp asks for cards by their English names, such as "Slag Drake", and CardNamed throws for
// one it does not know, so rename a card there as well.
std::span<const RosterEntry> Roster() {
  return roster;
}

}  // namespace OrvikGames::Tamsic::World
