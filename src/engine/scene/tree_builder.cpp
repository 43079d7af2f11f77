/*
 * Turns the elements of a scene file or a template's file into a tree of objects with their
 * components. Build walks the XML depth first with a stack of its own, open_, so it can stop after
 * a number of objects and go on in a later call. Values that need no other object are set on the
 * way; the others wait in postponed_, and the components touched in mentions_, until Link runs on
 * the finished tree. Mistakes gather in file_ and are thrown together at the end. LoadTemplate
 * drives the same walk to its end, then reads what the template declares.
 */
#include "tree_builder.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/records/name_matching.h"
#include "engine/scene/adjustable.h"
#include "engine/text/split.h"

#include "field_reader.h"
#include "tree_copy.h"

namespace OrvikGames::Tamsic {
namespace {

// What a word of the attribute `anchor` does on each axis. Ends that are apart stretch.
struct AnchorWord {
  struct Ends {
    float min, max;
  };
  std::string_view word;
  std::optional<Ends> x, y;
};

// Words combine, since one that is silent about an axis leaves it alone: "left top" gives 0 to 0
// on x and 1 to 1 on y. Of two words for the same axis the later one wins.
const AnchorWord anchor_words[] = {
    {"left", {{0, 0}}, {}},       {"right", {{1, 1}}, {}},
    {"wide", {{0, 1}}, {}},       {"bottom", {}, {{0, 0}}},
    {"top", {}, {{1, 1}}},        {"tall", {}, {{0, 1}}},
    {"fill", {{0, 1}}, {{0, 1}}}, {"centre", {{0.5f, 0.5f}}, {{0.5f, 0.5f}}},
};

// The pivot goes midway between the ends: 1 for "right", 0.5 for "wide". Ends that are apart also
// reset the size delta to 0, dropping what a template had put there; ends that meet leave it as it
// was.
void Anchor(Placement& placement, float Vec2::*axis, const std::optional<AnchorWord::Ends>& ends) {
  if (!ends) return;
  placement.anchor_min.*axis = ends->min;
  placement.anchor_max.*axis = ends->max;
  placement.pivot.*axis = (ends->min + ends->max) / 2;
  if (ends->min != ends->max) placement.size_delta.*axis = 0;
}

void ReadAnchor(Placement& placement, std::string_view text) {
  for (const std::string_view word : Split(text, ' ')) {
    const auto known = std::ranges::find(anchor_words, word, &AnchorWord::word);
    if (known == std::end(anchor_words)) {
      std::vector<std::string_view> words;
      for (const AnchorWord& anchor : anchor_words) words.push_back(anchor.word);
      throw std::invalid_argument(UnknownName("anchor", word, words));
    }
    Anchor(placement, &Vec2::x, known->x);
    Anchor(placement, &Vec2::y, known->y);
  }
}

// The link is null for a field that is no link. Links to other things are left out, as LinkByName
// searches the tree for objects.
bool IsReference(const RecordField& field) {
  const LinkType* const link = field.type->link;
  return link && (link->to == LinkType::To::Object || link->to == LinkType::To::Component);
}

// Lets a component's Verify report without knowing the file: a mistake is filed under the name of
// the element that mentioned the component.
class MistakesAt final : public IMistakes {
 public:
  MistakesAt(AuthoredFile& file, pugi::xml_node element) : file_(file), element_(element) {}
  void Add(std::string_view mistake) override { file_.AddMistake(element_.name(), mistake); }

 private:
  AuthoredFile& file_;
  const pugi::xml_node element_;
};

}  // namespace

TreeBuilder::TreeBuilder(const ComponentTypes& types, const AssetFile& file, SceneObject& top)
    : TreeBuilder(types, file) {
  const pugi::xml_node root = file_.Root();
  if (root.name() != std::string_view("scene")) {
    file_.AddMistake(root.name(), Format("Expected <scene>, not <{0}>.", root.name()));
  }
  // After a wrong root the children are built all the same, so that their mistakes are told along
  // with it. The top is both object and parent here: components written directly in the scene go
  // onto it, and objects go below it.
  open_.push_back({&top, root.first_child(), &top});
}

Shared<Template> TreeBuilder::LoadTemplate(Stage& stage, const ComponentTypes& types, const AssetFile& file) {
  TreeBuilder builder(types, file);
  const pugi::xml_node element = builder.file_.Root();
  const auto made = std::make_shared<Template>();
  // The root element may itself be a widget or an include. The template then starts as a copy of
  // that base and takes over its declarations, which name their objects instead of pointing at
  // them and so fit the copy too.
  const Template* const base = builder.FindTemplate(element);
  made->root_ = builder.MakeObject(stage, element, base);
  if (base) made->attributes_ = base->attributes_;
  // Must be set before Build, which would otherwise take an attribute element below the root for a
  // widget of that name.
  builder.is_template_ = true;
  // Build throws if the tree has mistakes, so the declarations are read from a tree that is
  // complete and linked, where the objects that they name can be found.
  builder.Build(std::numeric_limits<int>::max());
  for (const pugi::xml_node declaration : element.children("attribute")) {
    builder.file_.Try(declaration.name(), [&] {
      // In front, so that it hides one of the same name from the base.
      made->attributes_.insert(made->attributes_.begin(), builder.ReadDeclaration(*made->root_, declaration));
    });
  }
  builder.file_.ThrowMistakes();
  return made;
}

// <attribute name="key" object="caption" sets="Localise.key"/>, or with something that every object has, sets="active".
// Without anything to set, <attribute name="children" object="pages"/> says where the children of the element belong.
Template::Attribute TreeBuilder::ReadDeclaration(const SceneObject& root, pugi::xml_node element) {
  const std::string_view object = element.attribute("object").value();
  // Checked here, at loading, because ReadAttribute and PlaceForChildren later follow the name in
  // a copy and count on finding it.
  if (!object.empty() && !file_.FindObject(element.name(), root, object)) {
    throw std::invalid_argument(UnknownName("object", object, root.NamesBelow()));
  }
  const std::string_view name = element.attribute("name").value(), own = element.attribute("sets").value();
  if (name == Template::children) return {std::string(name), std::string(object), {}};
  const auto known = Adjustable::NamesOnObject();
  // The type and the field stay null, by which ReadAttribute knows that the value is one for
  // ReadOwnAttribute.
  if (std::ranges::find(known, own) != known.end()) return {std::string(name), std::string(object), std::string(own)};
  // "Localise.key" splits into a component's class and the key of its field; one part or three are
  // refused.
  const auto sets = Split(own, '.');
  if (sets.size() != 2) throw std::invalid_argument("Expected sets=\"Component.field\".");
  const ComponentType* const type = types_.Find(sets[0]);
  if (!type) throw std::invalid_argument(UnknownName("component", sets[0], types_.Names()));
  const RecordField* const field = type->GetFields().Find(sets[1], LetterCase::Exact);
  if (!field) throw std::invalid_argument(UnknownName("field", sets[1], type->GetFields().Keys()));
  return {std::string(name), std::string(object), {}, type, field};
}

SceneObject& Template::PlaceForChildren(SceneObject& copy) const {
  // The first match counts, and LoadTemplate puts newer declarations in front, so a template can
  // move the place that its base chose.
  const auto declared = std::ranges::find(attributes_, children, &Attribute::name);
  return declared != attributes_.end() ? *copy.Find(declared->object) : copy;
}

bool TreeBuilder::Build(int objects) {
  while (!open_.empty()) {
    // Copied, not referenced, because MakeObject pushes onto open_ and may move its entries. For
    // the same reason the entry is advanced before the element is handled: afterwards the last
    // entry may be a different one.
    const auto [object, element, parent] = open_.back();
    if (!element) {
      open_.pop_back();
      continue;
    }
    // Tested after finished levels are popped, so a budget that is just used up can still complete
    // the tree: Build(1) on a scene with one childless object makes it, empties the stack and
    // returns true. If an element is left, even a component's, the next call starts with it.
    if (objects == 0) return false;
    open_.back().next = element.next_sibling();
    const char* const name = element.name();
    if (element.type() != pugi::node_element) {
      file_.AddMistake(element.value(), "Text cannot stand here.");
    } else if (*name >= 'A' && *name <= 'Z') {
      // A capital letter means a component. It goes onto the element's own object, whereas child
      // objects go below the parent, which a template may have placed deeper.
      file_.Try(name, [&] { ReadComponent(*object, element); });
    } else if (!is_template_ || object->Parent() || name != std::string_view("attribute")) {
      // An attribute element directly below a template's root, which has no parent, does not get
      // here; LoadTemplate reads it later. MakeObject leaves the new object's children on the
      // stack, so they are read before its next sibling.
      parent->Adopt(MakeObject(parent->GetStage(), element, FindTemplate(element)));
      --objects;
    }
  }
  Link();
  file_.ThrowMistakes();
  return true;
}

// What is not found becomes a plain object, so that the mistakes below it are told too.
const Template* TreeBuilder::FindTemplate(pugi::xml_node element) {
  const std::string_view name = element.name();
  if (name == "object") return nullptr;
  // A template found once is reused for the rest of the file. These shared pointers also keep
  // alive what is handed out as a plain pointer.
  for (const auto& [known_name, widget] : widgets_) {
    if (known_name == name) return widget.get();
  }
  Assets& assets = file_.GetAssets();
  const Template* found = nullptr;
  file_.Try(element.name(), [&] {
    if (name == "include") {
      found = assets.Get<Template>(element.attribute("file").value()).get();  // the assets hold it
      return;
    }
    const std::string file = std::string("widgets/").append(name);
    auto widget = assets.Find<Template>(file);
    // The file's own assets were asked first, so a widget there hides a packaged one of the same
    // name.
    if (!widget) widget = assets.Packaged().Find<Template>(file);
    if (!widget) throw std::invalid_argument(assets.Packaged().Unknown("widget", name, Template::endings, "widgets"));
    found = widgets_.emplace_back(name, std::move(widget)).second.get();
  });
  return found;
}

std::unique_ptr<SceneObject> TreeBuilder::MakeObject(Stage& stage, pugi::xml_node element, const Template* original) {
  // A copy takes its stage from the template's root, not from the argument.
  auto object = original ? TreeCopy::Of(original->Root()) : std::unique_ptr<SceneObject>(new SceneObject(&stage));
  object->file_ = file_.Name();
  // An element whose template was not found gets a plain object too, but its attributes are
  // skipped: without the template nothing tells which of them are valid.
  if (original || element.name() == std::string_view("object")) {
    for (auto attribute = element.first_attribute(); attribute; attribute = attribute.next_attribute()) {
      file_.Try(attribute.name(), [&] { ReadAttribute(*object, original, element, attribute); });
    }
  }
  if (const pugi::xml_node first = element.first_child()) {
    // If a template wants its children in "pages", component elements still set up the root of the
    // copy, while objects land below "pages".
    open_.push_back({object.get(), first, &(original ? original->PlaceForChildren(*object) : *object)});
  }
  return object;
}

// An attribute is, in this order: one that the template declares, one of every object, or a field of a component that
// the template has on its root.
void TreeBuilder::ReadAttribute(SceneObject& object, const Template* original, pugi::xml_node element,
                                pugi::xml_attribute attribute) {
  const std::string_view name = attribute.name();
  const auto set = [&](Component& component, const RecordField& field) {
    // Noted so that Link verifies the component. The element is the object's and not the
    // component's, hence false: Link must not read its children as fields.
    Note(component, element, false);
    SetField(component, field, attribute);
  };
  if (original) {
    const auto declared = std::ranges::find(original->attributes_, name, &Template::Attribute::name);
    if (declared != original->attributes_.end()) {
      SceneObject& target = declared->object.empty() ? object : *object.Find(declared->object);
      if (!declared->field) return void(ReadOwnAttribute(target, declared->own, attribute));
      // A target without the component gets one as soon as an attribute asks for it.
      Component* const component = target.GetComponent(*declared->component);
      return set(component ? *component : target.Attach(*declared->component), *declared->field);
    }
  }
  if (ReadOwnAttribute(object, name, attribute)) return;
  // FindTemplate has used this one. The test comes after the declared attributes, so a template
  // may still declare a "file" of its own.
  if (name == "file" && element.name() == std::string_view("include")) return;
  for (const auto& component : object.Components()) {
    // If several components have a field of this key, the first in the object's order gets the
    // value.
    if (auto* const field = component->Type().GetFields().Find(name, LetterCase::Exact)) return set(*component, *field);
  }

  std::vector<std::string_view> known = Adjustable::NamesOnObject();
  known.insert(known.end(), {"name", "anchor", "tag"});
  for (const auto& component : object.Components()) {
    for (const RecordField& field : component->Type().GetFields().fields) known.push_back(field.key);
  }
  if (original) {
    for (const Template::Attribute& declared : original->attributes_) known.push_back(declared.name);
  }
  throw std::invalid_argument(UnknownName("attribute", name, known));
}

// One that every object has; if there is none of that name, nothing happens.
bool TreeBuilder::ReadOwnAttribute(SceneObject& object, std::string_view name, pugi::xml_attribute attribute) {
  const auto set_placement = Adjustable::FindInPlacement(name);
  if (name == "name") {
    object.SetName(attribute.value());
  } else if (name == "tag") {
    object.SetTag(attribute.value());
  } else if (name == "anchor") {
    ReadAnchor(object.placement_, attribute.value());
  } else if (name == "active") {
    file_.TryValue(attribute.name(), [&] { object.SetActive(ParseFlag(attribute.value())); });
  } else if (set_placement) {
    file_.TryValue(attribute.name(),
                   [&] { set_placement(object.placement_, Numbers::Parse(file_.Meaning(attribute.value()))); });
  } else {
    return false;
  }
  return true;
}

// The first element of a class sets up the component that came with the widget, or as a companion; any other adds one.
void TreeBuilder::ReadComponent(SceneObject& object, pugi::xml_node element) {
  const ComponentType* const type = types_.Find(element.name());
  if (!type) throw std::invalid_argument(UnknownName("component", element.name(), types_.Names()));
  Component* component = object.GetComponent(*type);
  // If a widget brings a Collider and its element holds two, the first sets up that one; the
  // second has an earlier sibling of its name and adds another.
  if (!component || element.previous_sibling(element.name())) component = &object.Attach(*type);
  Note(*component, element, true);
  for (auto attribute = element.first_attribute(); attribute; attribute = attribute.next_attribute()) {
    if (attribute.name() == std::string_view("enabled")) {
      file_.TryValue(attribute.name(), [&] { component->is_enabled_ = ParseFlag(attribute.value()); });
    } else if (const RecordField* const field = FieldReader(file_).FindField(type->GetFields(), attribute.name())) {
      SetField(*component, *field, attribute);
    }
  }
}

void TreeBuilder::SetField(Component& component, const RecordField& field, pugi::xml_attribute attribute) {
  // The objects that such a value names may stand further down in the file.
  if (FieldReader::MayNeedObjects(*field.type)) {
    postponed_.push_back({&component, &field, attribute});
  } else {
    // The cast to void* yields the start of the complete object, whatever its class, and the
    // fields work on that address.
    FieldReader(file_).ReadAttribute(field, dynamic_cast<void*>(&component), attribute);
  }
}

void TreeBuilder::Note(Component& component, pugi::xml_node element, bool has_own_element) {
  // Several attributes in a row for one component make one mention, and the component's own
  // element replaces it, since that has more to read. Only the last entry is compared.
  const bool is_noted = !mentions_.empty() && mentions_.back().component == &component;
  if (is_noted && !mentions_.back().has_own_element) mentions_.pop_back();
  mentions_.push_back({&component, element, has_own_element});
}

// The order matters: names are matched first, then child elements and postponed attributes are
// read, so what the file says outright comes last. Verify follows when the fields of all
// components are filled, as it may look at others than its own.
void TreeBuilder::Link() {
  for (const Mention& mention : mentions_) {
    if (!mention.has_own_element) continue;
    file_.Try(mention.element.name(), [&] { LinkByName(mention); });
    Component& component = *mention.component;
    FieldReader(file_, &component.Object())
        .ReadElements(component.Type().GetFields(), dynamic_cast<void*>(&component), mention.element);
  }
  for (const auto& [component, field, attribute] : postponed_) {
    FieldReader(file_, &component->Object()).ReadAttribute(*field, dynamic_cast<void*>(component), attribute);
  }
  for (const Mention& mention : mentions_) {
    MistakesAt mistakes(file_, mention.element);
    file_.Try(mention.element.name(), [&] { mention.component->Verify(mistakes); });
  }
}

// A reference that the file does not set finds the object below that bears its name.
void TreeBuilder::LinkByName(const Mention& mention) {
  for (const RecordField& field : mention.component->Type().GetFields().fields) {
    if (!IsReference(field)) continue;
    void* const reference = field.In(dynamic_cast<void*>(mention.component));
    const std::string key(field.key);
    // Either the field is filled already, for instance by a template, or its attribute is still
    // postponed. The search by name must not meddle with either.
    if (*static_cast<AnyRef*>(reference) || mention.element.attribute(key.c_str())) continue;
    SceneObject* const target = file_.FindObject(mention.element.name(), mention.component->Object(), key);
    if (!target) {
      WarnOfNearName(mention, field);
    } else if (!FieldReader::PointOrAdd(*field.type->link, reference, *target)) {
      // An object of the right name without the needed component is a mistake, whereas a missing
      // object leads to a warning at most.
      file_.AddMistake(mention.element.name(),
                       Format("'{0}' has no {1}.", key, TypeName(*field.type->link->component)));
    }
  }
}

// A reference may stay empty, so that a bare layout works early; but not because of a slip of the pen.
void TreeBuilder::WarnOfNearName(const Mention& mention, const RecordField& field) {
  const ComponentType& type = mention.component->Type();
  std::vector<std::string_view> candidates;
  for (const SceneObject* const child : mention.component->Object().Children()) {
    child->Search(Hidden::Include, [&](const SceneObject& object) {
      // A scratch reference tests whether the object fits, leaving the component's field empty.
      AnyRef trial;
      const bool fits = FieldReader::Point(*field.type->link, &trial, const_cast<SceneObject&>(object));
      // An object named after another field of this component is meant for that field, so it is no
      // misspelling of this one.
      if (fits && !type.GetFields().Find(object.Name(), LetterCase::Exact)) candidates.push_back(object.Name());
      return false;
    });
  }
  const std::string_view nearest = NearestName(field.key, candidates);
  if (nearest.empty()) return;
  file_.Warn(mention.element.name(),
             Format("{0} looks for '{1}', and finds only '{2}'.", type.Name(), field.key, nearest));
}

}  // namespace OrvikGames::Tamsic
