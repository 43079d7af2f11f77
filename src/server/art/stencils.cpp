/*
 * Turns XML stencils into SVG text. The constructor parses the files once into a Library, which
 * indexes their nodes by name; Draw makes a Drawing, which walks the chosen picture and gathers
 * shapes and gradients in two texts that are joined at the end. At each lookup the words decide
 * which of several nodes with the same name is taken, and stencils pass them on to what lies
 * within them. After construction the Library is only read, so drawings on several threads share
 * nothing that changes.
 */
#include "stencils.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <list>
#include <map>
#include <stdexcept>

#include <pugixml.hpp>

#include "engine/text/format.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic::Art {
namespace {

using Node = pugi::xml_node;

// The light comes from the right: what is mirrored to the left keeps this share of its brightness.
constexpr double shaded = 0.78;

// This also bounds a chain of stencils in which none repeats: the twelfth may still be drawn, a
// thirteenth throws.
constexpr int greatest_depth = 12;

// How well a condition such as "Lancer Vharn+mystic" fits: a word counts more than all after it. Below 0 if it does
// not.
double Fit(std::string_view condition, const Words& words) {
  // No condition fits everything with 0, and so loses to any condition that is met.
  double best = condition.empty() ? 0 : -1;
  for (const std::string_view choice : Split(condition, ' ')) {
    double fit = 0;
    for (const std::string_view word : Split(choice, '+')) {
      const auto found = std::ranges::find(words, word);
      // The word at index 0 gives 1, the next 0.5, then 0.25, so different words together stay
      // below 2, and a single missing one makes the sum negative. With the words Lancer, duellist,
      // Epic, the choice "Lancer+Epic" gets 1.25 and "Lancer+Vharn" gets -1.
      fit += found == words.end() ? -2 : std::exp2(words.begin() - found);
    }
    best = std::max(best, fit);
  }
  return best;
}

}  // namespace

struct Stencils::Library {
  // The one of this name that fits best, if any does.
  static Node Choose(const std::multimap<std::string_view, Node>& among, std::string_view name, const Words& words) {
    const auto [first, last] = among.equal_range(name);
    if (first == last) throw std::invalid_argument(Format("The stencils have nothing named '{0}'.", name));
    const auto fit = [&](const auto& entry) { return Fit(entry.second.attribute("for").value(), words); };
    const auto best = std::ranges::max_element(first, last, {}, fit);
    // Of equals the one added first wins, as the multimap keeps the order of insertion. An empty
    // node tells the caller that the name exists, but under no condition that fits.
    return fit(*best) < 0 ? Node() : best->second;
  }

  // The maps hold views and nodes that point into these documents. A list does not move its
  // elements as it grows, and standing first it is destroyed last.
  std::list<pugi::xml_document> documents;
  // Palettes stand under the name of each colour that they have.
  std::multimap<std::string_view, Node> pictures, stencils, palettes;
};

class Stencils::Drawing {
 public:
  explicit Drawing(const Library& library) : library_(library) {}

  // Good for one picture only: the texts gather what is drawn, and a second picture would come on
  // top of the first.
  std::string Of(std::string_view name, const Words& words) && {
    const Node picture = Library::Choose(library_.pictures, name, words);
    if (!picture) throw std::invalid_argument(Format("No picture '{0}' fits.", name));
    AddChildren(picture, {words});
    return Format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}"><defs>{2}</defs>{3}</svg>)",
                  picture.attribute("width").value(), picture.attribute("height").value(), gradients_, shapes_);
  }

 private:
  struct Context {
    const Words& words;
    double light = 1;
    int depth = 0;  // of stencils within stencils
  };

  void AddChildren(Node parent, const Context& context) {
    for (const Node child : parent.children()) Add(child, context);
  }

  void Add(Node node, const Context& context) {
    const std::string_view kind = node.name();
    // These three kinds are instructions and become a group with their remaining attributes; any
    // other element goes out under its own name.
    const bool is_svg = kind != "use" && kind != "both" && kind != "ring";
    shapes_ += Format("<{0}", is_svg ? kind : "g");
    for (const pugi::xml_attribute attribute : node.attributes()) {
      const std::string_view name = attribute.name();
      if (name == "stencil" || name == "for" || name == "count") continue;
      shapes_ += Format(R"( {0}="{1}")", name, Paint(attribute.value(), context));
    }
    shapes_ += '>';
    if (kind == "use") {
      AddStencil(node, context);
    } else if (kind == "both") {
      // The halves overlap a little, or the background would show between them.
      AddMoved(node, "translate(-0.6 0)", context);
      // Drawn anew, because its colours differ from those of the first half. A "both" within it
      // mirrors at 0.78 * 0.78, about 0.61 of the light.
      AddMoved(node, "scale(-1 1)", {context.words, context.light * shaded, context.depth});
    } else if (kind == "ring") {
      const int count = node.attribute("count").as_int();
      // Six copies stand at 0, 60 and so on up to 300 degrees. Without a count there are none.
      for (int i = 0; i < count; ++i) AddMoved(node, Format("rotate({0})", 360.0 * i / count), context);
    } else {
      AddChildren(node, context);
    }
    shapes_ += Format("</{0}>", is_svg ? kind : "g");
  }

  void AddStencil(Node use, const Context& context) {
    const char* const name = use.attribute("stencil").value();
    if (context.depth == greatest_depth)
      throw std::invalid_argument(Format("The stencil '{0}' lies within itself.", name));
    const std::vector<std::string_view> own = Split(use.attribute("for").value(), ' ');
    // Here "for" adds words instead of asking for them. They go first and so outweigh the
    // inherited ones: "Epic" inside a drawing for Lancer makes Epic count 1 and Lancer 0.5.
    Words words(own.begin(), own.end());
    words.insert(words.end(), context.words.begin(), context.words.end());
    AddChildren(Library::Choose(library_.stencils, name, words), {words, context.light, context.depth + 1});
  }

  void AddMoved(Node node, std::string_view transform, const Context& context) {
    shapes_ += Format(R"(<g transform="{0}">)", transform);
    AddChildren(node, context);
    shapes_ += "</g>";
  }

  // The value of an attribute, with our ways of writing colours and gradients turned into those of SVG.
  std::string Paint(std::string_view value, const Context& context) {
    if (value.starts_with('$')) return Colour(value, context);
    const bool is_linear = value.starts_with("down ");
    if (!is_linear && !value.starts_with("around ")) return std::string(value);

    const std::vector<std::string_view> terms = Split(value, ' ');
    const auto stops = std::ranges::find_if(terms, [](std::string_view term) { return term.starts_with('$'); });
    // "down" has two numbers before its first colour, "around" three. With fewer than two stops
    // the offsets below would divide by 0.
    if (stops - terms.begin() != (is_linear ? 3 : 4) || terms.end() - stops < 2) {
      throw std::invalid_argument(Format("'{0}' is no gradient.", value));
    }
    const char* const element = is_linear ? "linearGradient" : "radialGradient";
    gradients_ += Format(R"(<{0} id="g{1}" gradientUnits="userSpaceOnUse" )", element, ++gradient_count_);
    gradients_ += is_linear ? Format(R"(x1="0" x2="0" y1="{0}" y2="{1}">)", terms[1], terms[2])
                            : Format(R"(cx="{0}" cy="{1}" r="{2}">)", terms[1], terms[2], terms[3]);
    // Three stops stand at 0, 0.5 and 1. What follows a slash is the opacity, as in "$cloth/0.5".
    for (auto stop = stops; stop != terms.end(); ++stop) {
      const std::vector<std::string_view> halves = Split(*stop, '/');
      gradients_ += Format(R"(<stop offset="{0}" stop-color="{1}" stop-opacity="{2}"/>)",
                           1.0 * (stop - stops) / (terms.end() - stops - 1), Colour(halves[0], context),
                           halves.size() > 1 ? halves[1] : "1");
    }
    gradients_ += Format("</{0}>", element);
    return Format("url(#g{0})", gradient_count_);
  }

  // "$cloth", or so many per cent of the way to white or to the night: "$cloth+30", "$cloth-30".
  std::string Colour(std::string_view term, const Context& context) const {
    const std::size_t sign = std::min(term.find_first_of("+-"), term.size());
    const std::string name(term.substr(1, sign - 1));
    // Chosen among the palettes that have this very colour, so a special palette may list a few
    // and leave the rest to a general one.
    const char* const value = Library::Choose(library_.palettes, name, context.words).attribute(name.c_str()).value();
    unsigned channels[3];
    if (std::sscanf(value, "#%2x%2x%2x", &channels[0], &channels[1], &channels[2]) != 3) {
      throw std::invalid_argument(Format("No palette that fits has a colour '{0}'.", name));
    }
    const double shift = sign < term.size() ? std::stod(std::string(term.substr(sign))) / 100 : 0;
    const auto channel = [&](int index) {
      constexpr double night[] = {11, 14, 40};
      // A red of 111 with "-50" goes halfway to 11, which is 61; in a mirrored half the light then
      // leaves 11 + 0.78 * 50 = 50.
      const double own = std::lerp(channels[index], shift > 0 ? 255 : night[index], std::abs(shift));
      return std::lround(std::lerp(night[index], own, context.light));
    };
    return Format("rgb({0},{1},{2})", channel(0), channel(1), channel(2));
  }

  const Library& library_;
  std::string gradients_, shapes_;
  int gradient_count_ = 0;
};

Stencils::Stencils(std::span<const std::string_view> files) : library_(std::make_unique<Library>()) {
  for (const std::string_view file : files) {
    pugi::xml_document& document = library_->documents.emplace_back();
    if (const pugi::xml_parse_result result = document.load_buffer(file.data(), file.size()); !result) {
      throw std::invalid_argument(
          Format("{0} in the stencils, near: {1}", result.description(), file.substr(result.offset, 80)));
    }
    const Node root = document.document_element();
    for (const Node node : root.children("picture")) library_->pictures.emplace(node.attribute("name").value(), node);
    for (const Node node : root.children("stencil")) library_->stencils.emplace(node.attribute("name").value(), node);
    for (const Node node : root.children("palette")) {
      for (const pugi::xml_attribute colour : node.attributes()) library_->palettes.emplace(colour.name(), node);
    }
  }
}

Stencils::~Stencils() = default;

std::string Stencils::Draw(std::string_view picture, const Words& words) const {
  return Drawing(*library_).Of(picture, words);
}

}  // namespace OrvikGames::Tamsic::Art
