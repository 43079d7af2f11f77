/*
 * Holds the German wording of the game as constant tables and looks up one entry by key. There are
 * three tables: factions by enum value, rules by id, and cards by their English name. The public
 * functions differ only in the table and key they hand to one shared search, which compares keys
 * from the top and returns the words beside the first match. A key without a row ends in an
 * exception, with no fallback to English. The tables are fixed at compile time and never written,
 * so calls may come in any order and from several threads without a lock.
 */
#include "german.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic::World {
namespace {

using enum Faction;

// clang-format off
constexpr std::pair<Faction, FactionWords> faction_words[] = {
    {Aurelan, {"aus den Sonnenmarken", "Der Morgen ist ein Versprechen, und wir halten es.",
     "Schwer zu Fall zu bringen", "Beendet Kämpfe nur langsam"}},
    {Vigilar, {"von der Langen Mauer", "Jemand ist immer wach.",
     "Aus der Ferne tödlich", "Im Nahkampf zerbrechlich"}},
    {Delvar, {"aus den Tiefen Stollen", "Was zu haben sich lohnt, liegt weiter unten.",
     "Hält länger durch als alle anderen", "Schlägt selten zuerst zu"}},
    {Vharn, {"von der Glutküste", "Alles brennt. Wir helfen nur nach.",
     "Wächst an Verlusten", "Verheizt seine Karten"}},
    {Grukk, {"aus dem Pfuhl", "Wer größer ist, hat recht.",
     "Im Nahkampf vernichtend", "Hilflos gegen Mystiker"}},
    {Hivrel, {"aus der Summenden Öde", "Wir sind eins, und eins hat Hunger.",
     "Billig und zahlreich", "Allein ist jeder schwach"}},
    {Sylith, {"aus dem Glaswald", "Der Mond vergisst nichts.",
     "Meister des Geistes", "Wenig Lebenskraft"}},
    {Ossuan, {"aus den Stillen Grüften", "Niemand wird je verschwendet.",
     "Kommt immer wieder", "Schwach am Anfang"}},
    {Kessai, {"aus den Singenden Dünen", "Sei woanders, wenn der Hieb landet.",
     "Schlägt fast immer zuerst zu", "Verträgt keinen Treffer"}},
};

// A rule speaks of its card, which is female in German whoever is on it.
constexpr std::pair<std::string_view, RuleWords> rules[] = {
    {"SHIELD", {"Schild", "Betritt das Spielfeld mit einem Schild, der die ersten {0} Schaden abfängt."}},
    {"MEND", {"Genesung", "Gewinnt nach jeder Runde {0} Leben zurück."}},
    {"VENOM", {"Gift", "Vergiftet, wen sie trifft: {0} Schaden nach jeder Runde."}},
    {"DREAD", {"Schrecken", "Die Karte gegenüber hat Angst und teilt {0} Schaden weniger aus."}},
    {"CHALLENGE", {"Kampfansage",
     "Zieht die Angriffe auf ihre Nachbarn auf sich und steckt von jedem {0} Schaden weniger ein."}},
    {"RALLY", {"Ansporn", "Spornt ihre Nachbarn an: Sie teilen {0} Schaden mehr aus."}},
    {"FURY", {"Raserei", "Teilt im Nahkampf {0} Schaden mehr aus, sobald sie verwundet ist."}},
    {"VOLLEY", {"Salve", "Trifft im Fernkampf auch die Nachbarn des Ziels, mit je {0} Schaden."}},
    {"CHARGE", {"Sturmangriff", "Trifft beim Auslegen die Karte gegenüber mit {0} Schaden."}},
    {"MIND_SPIKE", {"Gedankenstich", "Trifft mit Geisteskraft auch den schwächsten anderen Gegner, mit {0} Schaden."}},
    {"AIM", {"Anvisieren", "Nimmt die Karte gegenüber ins Visier: Sie steckt im Fernkampf {0} Schaden mehr ein."}},

    {"WL_AURELAN", {"Erstes Licht", "Eigene Karten betreten das Spielfeld mit einem Schild."}},
    {"WL_VIGILAR", {"Lückenlose Wacht", "Eigene Karten teilen im Fernkampf ein Fünftel mehr Schaden aus."}},
    {"WL_DELVAR", {"Grundgestein", "Eigene Karten stecken ein Zehntel weniger Schaden ein."}},
    {"WL_VHARN", {"Von Asche genährt", "Fällt eine eigene Karte, werden die Angriffe der anderen stärker.",
     " Bisher Gefallene: {fallen}."}},
    {"WL_GRUKK", {"Alle drauf", "Eigene Karten teilen im Nahkampf ein Fünftel mehr Schaden aus."}},
    {"WL_HIVREL", {"Bittere Brut", "Fällt eine eigene Karte, vergiftet sie ihr Gegenüber."}},
    {"WL_SYLITH", {"Mondaufgang", "Eigene Karten teilen mit Geisteskraft ein Fünftel mehr Schaden aus."}},
    {"WL_OSSUAN", {"Geduldige Tote", "Eigene Karten gewinnen nach jeder Runde ein wenig Leben zurück."}},
    {"WL_KESSAI", {"Rückenwind", "Der Kriegsherr bringt die doppelte Initiative mit."}},

    {"MOD_FOG", {"Dichter Nebel", "Fernkampf richtet ein Viertel weniger Schaden an."}},
    {"MOD_FULL_MOON", {"Vollmond", "Geisteskraft richtet ein Viertel mehr Schaden an."}},
    {"MOD_NARROWS", {"Der Engpass", "Nahkampf richtet ein Viertel mehr Schaden an."}},
    {omen_trait, {"Vorzeichen",
     "Jeder deiner Züge kann ein Vorzeichen bringen. Drei davon schützen deine Karten vor 5 Schaden."}},

    {"shielded", {"Geschützt", "Ein Schild fängt den nächsten Schaden ab."}},
    {"blessed", {"Gesegnet", "Ein Vorzeichen fängt den nächsten Schaden ab."}},
    {"regeneration", {"Genesend", "Gewinnt nach jeder Runde Leben zurück."}},
    {"poisoned", {"Vergiftet", "Steckt nach jeder Runde Schaden ein."}},
    {"afraid", {"Verängstigt", "Teilt weniger Schaden aus."}},
    {"taunt", {"Kampflustig", "Zieht die Angriffe auf ihre Nachbarn auf sich."}},
    {"inspired", {"Angespornt", "Teilt mehr Schaden aus."}},
    {"berserk", {"Rasend", "Teilt im Nahkampf mehr Schaden aus."}},
    {"targeted", {"Anvisiert", "Steckt im Fernkampf mehr Schaden ein."}},
};

// By their names in English.
constexpr std::pair<std::string_view, CardWords> cards[] = {
    {"Dawn Squire", {"Morgenknappin", "Vereidigt bei Sonnenaufgang",
     "Sechs Jahre lang hat sie dieses Schwert poliert. Heute macht es endlich jemand schmutzig."}},
    {"Lantern Archer", {"Laternenschützin", "Licht der Reihen",
     "Jeder Pfeil trägt einen brennenden Docht, damit der nächste weiß, wohin."}},
    {"Gilded Bulwark", {"Vergoldetes Bollwerk", "Die leuchtende Mauer",
     "Das Gold ist nur Farbe. Die zehn Zentimeter Eiche darunter sind durchaus echt."}},
    {"Noon Cantor", {"Mittagskantor", "Stimme der Hochsonne",
     "Solange er den Ton hält, schließen sich Wunden. Er hat gelernt, nur sehr selten zu atmen."}},
    {"Captain Ilsabet", {"Hauptmann Ilsabet", "Hüterin der Marken",
     "Sie kennt jeden Soldaten, den sie je geführt hat, und sagt jeden Morgen die Namen der Gefallenen auf.",
     "Aufstellung! Zum Abendessen sind wir zu Hause.", "Genug für heute. Zählt alle zweimal."}},
    {"Sunmane Lancer", {"Sonnenlanzenreiterin", "Reitet aus dem Osten",
     "Der Orden greift nur bei Tagesanbruch an und nur von einer Seite. Genützt hat dieses Wissen noch niemandem."}},
    {"Orrec the Unsetting", {"Orrec der Niemalssinkende", "Letzter König des Morgens",
     "Er schwor, nicht zu schlafen, bis das Reich in Sicherheit ist. Das war vor neunzig Jahren.",
     "Du stehst mir im Licht.", "Geh und ruh dich aus. Einer von uns sollte es tun."}},

    {"Bell Runner", {"Glockenläuferin", "Weiß es als Erste",
     "Vierhundert Meilen Mauer, eine Glocke je Meile und nie ein Paar Stiefel, das den Monat übersteht."}},
    {"Rampart Arbalest", {"Wallarmbrustschütze", "Dritte Wache",
     "Näher als zweihundert Schritt hat er noch nie einen Feind gesehen, und dabei soll es bleiben."}},
    {"Gate Sergeant", {"Torwachtmeisterin", "Fragt nach der Losung",
     "Es gibt keine Losung. Sie sieht nur gern, wer sich zu raten traut."}},
    {"Owl Keeper", {"Eulenhüter", "Augen der Nacht",
     "Vierzig Eulen träumen im Turm, und er sieht alles, wovon sie träumen. Meistens sind es Mäuse."}},
    {"Marshal Teodric", {"Marschall Teodric", "Herr der Leuchtfeuer",
     "Einmal ließ er jedes Leuchtfeuer der Mauer entzünden, um zu sehen, wer der Letzte ist. Seitdem ist es niemand.",
     "Wir sehen euch schon seit Dienstag kommen.", "Entzündet die Leuchtfeuer. Davon wollen sie hören."}},
    {"Striding Turret", {"Schreitender Turm", "Die Mauer, die geht",
     "Als die Grenze wanderte, sahen die Maurer nicht ein, warum der Turm stehen bleiben sollte."}},
    {"Maren Nightlong", {"Maren Nachtlang", "Die niemals blinzelt",
     "Im Winter der Belagerung schoss sie einen einzigen Pfeil ab. Die Belagerung ging nach Hause.",
     "Halt still. Das ist leichter für uns beide.", "Beinahe hätte ich geblinzelt."}},

    {"Pick Hand", {"Erzhauer", "Bezahlt nach Fuhren",
     "Fels oder Helm: Der Schwung ist derselbe, und der Helm gibt früher nach."}},
    {"Powder Monkey", {"Pulvermädchen", "Zählt bis drei",
     "Sieben Finger gelten in ihrem Alter als stattliche Zahl."}},
    {"Roof Bearer", {"Stollenträger", "Hält die Decke oben",
     "Zwei Tage lang hat er die neunte Sohle gestützt. Ein Heer aufzuhalten ist dagegen Erholung."}},
    {"Vein Listener", {"Aderlauscherin", "Hört das Erz",
     "Der Berg spricht sehr langsam. Ihre Familie ist fast am Ende seines ersten Satzes angelangt."}},
    {"Forewoman Brakka", {"Steigerin Brakka", "Herrin der Schicht",
     "Streit entscheidet sie nach Gewicht, und verloren hat sie noch keinen.",
     "Du stehst auf meinem Grubenfeld.", "Legt das Werkzeug weg. Die Schicht ist zu Ende."}},
    {"Tunnel Auger", {"Stollenbohrer", "Macht sich seine eigene Tür",
     "Umkehren kann er nicht, so wurde er gebaut. Die Mannschaft hält das für eine Weltanschauung."}},
    {"Old Undermost", {"Der alte Zuunterst", "Than des letzten Flözes",
     "Er hat sich bis zum Grund der Welt gegraben und verrät nicht, was dort zurückgeklopft hat.",
     "Ich habe schon vor dem Frühstück Größeres aus dem Weg geräumt als dich.",
     "Mich haben schon schwerere Berge getroffen. Nicht viele."}},

    {"Cinder Whelp", {"Glutwelpe", "In der Glut geboren",
     "Klein, laut und ein wenig in Flammen."}},
    {"Ash Reaver", {"Aschenplünderin", "Als Erste von Bord",
     "Nach der Landung verbrennen sie ihre Schiffe. Das ist hart für die Schiffbauer, aber es trödelt niemand."}},
    {"Tar Slinger", {"Pechschleuderin", "Bringt das Wetter mit",
     "Der erste Topf macht dich nur klebrig. Sorgen machen sollte dir der zweite."}},
    {"Smoke Reader", {"Rauchleserin", "Prophetin der Scheiterhaufen",
     "Sie liest die Zukunft aus brennenden Städten. Immer steht darin, dass noch mehr Städte brennen werden."}},
    {"Jarl Skorrin", {"Jarl Skorrin", "Der zweimal Verbrannte",
     "Schon zweimal ist er von seinem eigenen Scheiterhaufen gestiegen, jedes Mal wütender.",
     "Was für ein schönes, trockenes Land.", "Schichtet einen Scheiterhaufen auf. Ein Grund findet sich immer."}},
    {"Slag Drake", {"Schlackendrache", "Die Schmiede der Küste",
     "Er frisst Anker und gibt sie mit großer Geschwindigkeit zurück."}},
    {"Ysgra Worldkindler", {"Ysgra Weltentzünderin", "Königin des letzten Feuers",
     "Sie trägt eine Kohle aus dem ersten Feuer bei sich und sucht etwas, das groß genug zum Anzünden ist.",
     "Ist dir kalt? Komm näher.", "So. Ist dir jetzt wärmer?"}},

    {"Mud Flinger", {"Matschwerferin", "Hat immer Nachschub",
     "Es ist nicht alles Matsch. Am besten hältst du es weiterhin für Matsch."}},
    {"Stump Swinger", {"Stumpfschwinger", "Hat seinen Baum dabei",
     "Er sollte eine Keule holen, und von den Wurzeln hatte niemand etwas gesagt."}},
    {"Moss Back", {"Moosrücken", "Saß zu lange still",
     "Drei Arten von Reihern nisten auf ihm. Er kämpft behutsam, der Eier wegen."}},
    {"Kettle Hag", {"Kesselhexe", "Rührt den Pfuhl um",
     "Die Suppe kocht schon seit den Tagen ihrer Großmutter, und neuerdings gibt sie Ratschläge."}},
    {"Big Odd", {"Der große Odd", "Häuptling nach Rauminhalt",
     "Häuptling der Grukk wird, wer den Teich am höchsten steigen lässt.",
     "Du bist klein. Das ist dein erster Fehler.", "Odd legt sich jetzt ein bisschen hin."}},
    {"Bellowing Toad", {"Brüllende Kröte", "Hat eine Mühle verschluckt",
     "In stillen Nächten hört man noch, wie sich das Rad dreht."}},
    {"Mother Mire", {"Mutter Morast", "Der Sumpf ist aufgestanden",
     "Auf den Karten war hier ein Moor. Bis heute Morgen stimmten die Karten.",
     "Tritt dir die Füße ab. Nein, lass es gut sein.", "Den Schlamm findest du noch in Wochen."}},

    {"Skitterling", {"Krabbling", "Einer von sehr vielen",
     "Er ist am Mittag geschlüpft und gilt der Brut vom Nachmittag als Veteran."}},
    {"Needle Wing", {"Nadelflügler", "Das Sirren im Dunkeln",
     "Solange du ihn hörst, ist er noch nicht gelandet."}},
    {"Wax Warden", {"Wachswächter", "Versiegelt die Waben",
     "Eindringlinge werden nicht getötet, sondern abgelegt."}},
    {"Chorus Drone", {"Chordrohne", "Trägt das Summen",
     "Hör eine Minute lang hin, und es ist ein Geräusch. Nach zweien ist es eine ausgezeichnete Idee."}},
    {"The Ninth Daughter", {"Die neunte Tochter", "Schwarm ohne Thron",
     "Acht waren vor ihr an der Reihe. Sie spricht nicht gern darüber, sieht aber gut genährt aus.",
     "Das gibt eine schöne Kinderstube.", "Es gibt eine zehnte. Die wirst du weniger mögen."}},
    {"Scythe Mantis", {"Sensenmantis", "Scheint zu beten",
     "Es ist das Tischgebet."}},
    {"Zhessa the Manifold", {"Zhessa die Vielfältige", "Königin im Bernstein",
     "Seit tausend Jahren hat sie sich nicht bewegt. Dafür hat sie anderswo eine Million Beine.",
     "Wir haben dich längst umzingelt.", "Du bist einem Finger begegnet."}},

    {"Glimmer Moth", {"Schimmermotte", "Trinkt Mondlicht",
     "Auf wem sie sich niederlässt, der vergisst eine Kleinigkeit. Oft ist es, wie man einen Speer hält."}},
    {"Shard Fletcher", {"Splitterschützin", "Stutzt den Glaswald",
     "Ihre Pfeile wachsen auf Bäumen und klingen bei jeder Wunde in einem anderen Ton."}},
    {"Mirror Dancer", {"Spiegeltänzer", "Einer davon ist echt",
     "Triff den linken. Nein, den von ihm aus linken."}},
    {"Prism Elder", {"Prismenältester", "Ein Baum mit Ansichten",
     "Er schlug Wurzeln, ehe es Äxte gab, und wartet seither darauf, mit jemandem über sie zu reden."}},
    {"Lady Vesperine", {"Lady Vesperine", "Regentin des Halbmonds",
     "Sie zeigt der Welt genau die Hälfte dessen, was sie denkt.",
     "Ich erinnere mich, wie das hier ausgeht.", "So ungefähr hatte ich es in Erinnerung."}},
    {"Pale Hart", {"Bleicher Hirsch", "Nur einmal gesehen",
     "Jäger, die ihm folgen, kommen nach einer Nacht heim und werden von ihren Enkeln begrüßt."}},
    {"Ithilune", {"Ithilune", "Das Spiegelbild des Mondes",
     "Eines Nachts trat sie aus einem stillen See. Seither wirkt der Mond ein wenig schmaler.",
     "Still. Du schlägst Wellen.", "So. Der See liegt wieder still."}},

    {"Borrowed Soldier", {"Geborgter Soldat", "Größtenteils derselbe Mann",
     "Der linke Arm gehörte einem Bäcker und weckt noch immer alle um vier."}},
    {"Rib Archer", {"Rippenschütze", "Versorgt sich selbst",
     "Er hat vierundzwanzig Schuss und sackt nach jedem ein wenig mehr zusammen."}},
    {"Lid Bearer", {"Deckelträgerin", "Hat die Tür mitgebracht",
     "Sechs Jahrhunderte lang hielt dieser Deckel Grabräuber draußen. Mit dir wird er auch fertig."}},
    {"Marrow Clerk", {"Markschreiberin", "Führt das Inventar",
     "Jeder Knochen der Welt steht in ihrem Buch. Deine sind als verliehen vermerkt."}},
    {"Curator Halm", {"Kurator Halm", "Aus der elften Gruft",
     "Er starb an seinem Schreibtisch und sah keinen Grund, die Arbeit liegen zu lassen.",
     "Du bist überfällig.", "Ich gewähre einen Aufschub."}},
    {"Ossuary Colossus", {"Beinhauskoloss", "Ein ganzes Dorf",
     "Sie haben immer alles gemeinsam gemacht."}},
    {"The First Remembered", {"Die zuerst Erinnerte", "Älteste der Toten",
     "Vor ihr kam niemand auf die Idee zu sterben. Sie fühlt sich für alle verantwortlich, die ihr gefolgt sind.",
     "Es eilt nicht, Kind. Es eilt nie.", "Wir sehen uns wieder, Kind. Zu mir kommt jeder."}},

    {"Dune Skimmer", {"Dünengleiterin", "Hinterlässt keine Spur",
     "Ein Brett, ein Segel und keine Bremse."}},
    {"Kite Archer", {"Drachenfliegerin", "Hängt an einem Freund",
     "Wer bei den Kessai deine Schnur hält, steht dir näher als deine Familie."}},
    {"Water Bearer", {"Wasserträgerin", "Die Reichste der Karawane",
     "Kein Kessai würde sie je schlagen, und wer es doch tut, den schlagen alle."}},
    {"Mirage Weaver", {"Trugbildweberin", "Baut mit Hitze",
     "Zwei Heere haben ihre schönste Stadt belagert. Eines steht noch immer dort."}},
    {"Sahri Swiftsail", {"Sahri Schnellsegel", "Lotsin der Karawane",
     "Sie hat jedes Rennen über die Dünen gewonnen, auch einige, von denen sie gar nichts wusste.",
     "Versuch wenigstens mitzuhalten.", "Der Wind dreht sich. Ich muss weiter."}},
    {"Thunder Roc", {"Donnerroch", "Schatten für hundert",
     "Die Karawane zieht unter ihm dahin und nennt die fallenden Federn Bauholz."}},
    {"Azhar of the Four Winds", {"Azhar von den vier Winden", "Khan des offenen Himmels",
     "Er hat eine Tochter des Nordwinds geheiratet und versteht sich auch mit ihren Schwestern.",
     "Ich habe dich schon getroffen. Es kommt gleich an.", "Such mich nicht. Ich bin schon eine Weile fort."}},

    {"Carnival Seer", {"Jahrmarktseherin", "Nur gute Aussichten",
     "Wer eine schlechte will, bekommt sein Geld zurück und einen langen Blick."}},
    {"Lantern Drake", {"Laternendrache", "Erleuchtet das Mittsommerfest",
     "Bezahlt wird er in Zimtschnecken, und nie hat er dasselbe Zelt zweimal abgebrannt."}},
    {"The Snow Marshal", {"Der Schneemarschall", "Übernimmt zur Wintersonnenwende",
     "In einer Nacht des Jahres wird die Wache abgelöst, und niemand hat je gesehen, von wem.",
     "Geht hinein und wärmt euch. Ich übernehme.", "Meine Nacht ist um. Bis zum nächsten Jahr."}},

    {"Epitaph Carver", {"Grabsteinmetzin", "Arbeitet im Voraus",
     "Sie fragt jeden Feind, wie man seinen Namen schreibt, und hat es nie eilig."}},
    {"Ferry Toad", {"Fährkröte", "Zwei Kupfer die Überfahrt",
     "Sie schwimmt geradewegs hinüber und taucht nur, wenn du nicht bezahlt hast."}},
    {"Queen Aldith", {"Königin Aldith", "In der Dämmerung gekrönt",
     "Sie hat die Abendhälfte des Königreichs geerbt und noch keine Stunde davon verloren.",
     "Du kommst spät. Ich auch. Wollen wir?", "Stellt eine Lampe ins Fenster."}},
};
// clang-format on

template <class Table, class Key>
const auto& Find(const Table& table, const Key& key) {
  // The projection makes the search compare the key with the first half of each pair, so one
  // template serves both enum and string keys. Text must match exactly, including case: "SHIELD"
  // finds the trait called "Schild", while "shielded" finds the status called "Geschützt" much
  // further down. For "MEND" the search passes "SHIELD" and stops at the second row. It needs no
  // sorting, so rows can be grouped by meaning, but a lookup near the end of a table compares the
  // key with nearly every row. Should a key occur twice, the first row wins and the second is
  // never reached; the compiler does not object.
  const auto found = std::ranges::find(table, key, [](const auto& entry) { return entry.first; });
  // This check has to come before the dereference below, because a failed search yields the
  // position one past the last row, where there is no pair to read. The key goes into the message
  // so that a forgotten translation can be found from the error alone: an unknown card "Foo" gives
  // "There is no German for 'Foo'." Nothing compares the tables with the roster at compile time,
  // so a new card, rule or faction without a row here shows up only when someone first asks for
  // its German words. A new key type also has to be one that Format can print.
  if (found == std::end(table)) throw std::logic_error(Format("There is no German for '{0}'.", key));
  // The result refers to the words inside the table itself. The iterator is a local copy, but the
  // pair it points to belongs to a namespace-scope array that lives as long as the program, so the
  // reference stays good after the return. That holds only while callers of this template pass
  // such a table: with a local or temporary one the reference would dangle. The return type is
  // written as a reference on purpose of that; plain auto would copy the words, and the functions
  // below that return references would then refer to a temporary.
  return found->second;
}

}  // namespace

// The overload is chosen by the type of the argument: text means a card, a Faction means its lore.
// The key is the whole English name, so "Captain Ilsabet" gives "Hauptmann Ilsabet", while asking
// with "Hauptmann Ilsabet" throws. Names that are the same in both languages, such as "Jarl
// Skorrin", hide that mistake. Renaming a card in English means changing its key in the table as
// well, or its lookup starts to throw. Entries differ in length: "Ash Reaver" has three strings,
// "Jarl Skorrin" five, so a caller can't count on the last two being given for every card.
const CardWords& InGerman(std::string_view english_name) {
  // The name is needed only during the search and is not part of the result, so it may be a view
  // of a temporary string. What the caller gets refers to the table, and can be kept without
  // copying.
  return Find(cards, english_name);
}

// Returns a copy where the other two return references. The copy is small, being four string views
// and no text of its own, and it stays usable for as long as the program runs, since the views
// point at string literals. Like the others, it throws std::logic_error when the value has no row,
// which includes a number cast to Faction that names no faction. The origin already contains its
// preposition in the right case, as in "aus dem Pfuhl" or "von der Glutküste", so it must be
// placed in a sentence without adding another.
FactionWords InGerman(Faction faction) {
  // The row is found by comparing enum values, not by using the value as an index. The order of
  // the rows therefore need not follow the order of the enumerators, and reordering the
  // enumerators leaves the result unchanged.
  return Find(faction_words, faction);
}

// Traits, warlord rules, battle modifiers and status effects share one table, so an id must be
// unique across all of them. The level has to be cut off a trait's id beforehand, because only the
// bare id has a row. Placeholders come back unfilled: "MEND" with an amount of 3 reads "Gewinnt
// nach jeder Runde 3 Leben zurück." only once the caller has replaced {0}. "WL_VHARN" is the one
// rule with text for in_battle; it holds {fallen} and begins with a space, so that it can follow
// the description directly.
const RuleWords& RuleInGerman(std::string_view id) {
  // One row takes its key from omen_trait instead of a literal, so it follows that constant if its
  // value changes. The other keys are spelled out in the table and have to be changed by hand
  // together with the ids used elsewhere.
  return Find(rules, id);
}

}  // namespace OrvikGames::Tamsic::World
