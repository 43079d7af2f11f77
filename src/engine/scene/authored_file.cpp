/*
 * Parses an XML file and collects the mistakes found in it, so that ThrowMistakes() can report
 * them together, each with its file and line. Text that cannot be parsed throws at once, while a
 * second root element is only noted. LookUp() resolves names through a theme that is loaded when
 * first needed, and FindObject() follows a path and warns where it is ambiguous.
 */
#include "authored_file.h"

#include <algorithm>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/log/log.h"
#include "engine/records/name_matching.h"
#include "engine/scene/data_asset.h"
#include "engine/scene/scene_object.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {

// The palette, the type scale and whatever else all screens share by name.
class Theme final : public DataAsset<Theme> {
 public:
  static void Describe(Fields<Theme>& fields) { fields("define", &Theme::values); }

  OrderedMap<std::string, std::string> values;
};

namespace {

// One broken widget would otherwise be told once for each of its uses.
constexpr int most_mistakes = 20;

// The object must be the top or lie below it, or the climb would run past the root.
int DepthBelow(const SceneObject& top, const SceneObject& object) {
  return &object == &top ? 0 : 1 + DepthBelow(top, *object.Parent());
}

// Another object of the same name, so many steps below the top.
const SceneObject* FindTwin(const SceneObject& object, const SceneObject& top, int depth) {
  if (depth == 0) return &top != &object && top.Name() == object.Name() ? &top : nullptr;
  for (const SceneObject* const child : top.Children()) {
    if (const SceneObject* const twin = FindTwin(object, *child, depth - 1)) return twin;
  }
  return nullptr;
}

}  // namespace

AuthoredFile::AuthoredFile(const AssetFile& file)
    : file_(file), name_(std::make_shared<const std::string>(file.name)), text_(file.Read()) {
  // The document points into text_ instead of copying it, so the text has to stay in place as long
  // as the nodes are used. That also lets Locate() turn a pointer into an offset.
  const pugi::xml_parse_result result =
      document_.load_buffer_inplace(text_.data(), text_.size(), pugi::parse_default, pugi::encoding_utf8);
  if (!result) throw ContentError(Locate(text_.data() + result.offset, Format("{0}.", result.description())));
  for (auto other = Root().next_sibling(); other; other = other.next_sibling()) {
    AddMistake(other.name(), Format("A file has one root element, and <{0}> is another.", other.name()));
  }
}

std::string_view AuthoredFile::LookUp(std::string_view name) {
  if (name.starts_with('$')) return name;
  if (!theme_) theme_ = file_.assets.Get<Theme>("widgets/theme");
  // The result is a view of the theme's own text and lasts no longer than that.
  if (const std::string* const value = theme_->values.Find(name)) return *value;
  std::vector<std::string_view> known;
  for (const auto& [key, value] : theme_->values) known.push_back(key);
  throw std::invalid_argument(UnknownName("value of the theme", name, known));
}

std::string AuthoredFile::Locate(const char* place, std::string_view message) const {
  // The parser has overwritten some of the line breaks.
  const std::string original = file_.Read();
  // Clamped, so that a pointer from elsewhere still gives a line of the file. With two line breaks
  // before the place, the line is 3.
  const auto offset = std::clamp<std::ptrdiff_t>(place - text_.data(), 0, std::ssize(original));
  return Format("{0}:{1}: {2}", file_.name, std::count(original.begin(), original.begin() + offset, '\n') + 1, message);
}

void AuthoredFile::AddMistake(const char* place, std::string_view mistake) {
  // Counting goes on past the limit for the sake of ThrowMistakes(): of 23 mistakes it tells 20
  // and adds "... and 3 more."
  if (++mistake_count_ > most_mistakes) return;
  mistakes_.append(mistakes_.empty() ? "" : "\n").append(Locate(place, mistake));
}

void AuthoredFile::Warn(const char* place, std::string_view warning) const {
  Log::Warning(Locate(place, warning));
}

SceneObject* AuthoredFile::FindObject(const char* place, const SceneObject& top, std::string_view path) const {
  // The loop uses the result of each step untested and relies on this check of the whole path.
  if (!top.Find(path)) return nullptr;
  SceneObject* found = nullptr;
  for (const SceneObject* above = &top; const std::string_view name : Split(path, '/')) {
    found = above->Find(name);
    // Only a twin at the same depth counts, since otherwise the nearer one is no matter of doubt.
    if (const SceneObject* const twin = FindTwin(*found, *above, DepthBelow(*above, *found))) {
      Warn(place, Format("Two objects are called '{0}' and lie equally near: {1}, which is taken, and {2}.", name,
                         found->Path(), twin->Path()));
    }
    above = found;
  }
  return found;
}

void AuthoredFile::ThrowMistakes() const {
  if (mistake_count_ == 0) return;
  const int untold = mistake_count_ - most_mistakes;
  throw ContentError(untold > 0 ? Format("{0}\n... and {1} more.", mistakes_, untold) : mistakes_);
}

}  // namespace OrvikGames::Tamsic
