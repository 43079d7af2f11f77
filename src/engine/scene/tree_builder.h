#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include <pugixml.hpp>

#include "engine/scene/template.h"

#include "authored_file.h"

namespace OrvikGames::Tamsic {

// Builds objects from a scene file or a template's file; content/README.md tells how these are written. Nothing that
// it builds is initialised.
class TreeBuilder {
 public:
  // Builds the children of a <scene> below `top`.
  TreeBuilder(const ComponentTypes& types, const AssetFile& file, SceneObject& top);

  // Builds at most so many objects, and returns whether the tree is complete. Then throws the mistakes, if any.
  bool Build(int objects);

  static Shared<Template> LoadTemplate(Stage& stage, const ComponentTypes& types, const AssetFile& file);

 private:
  // An object whose element has children that are still to be read.
  struct Open {
    SceneObject* object;
    pugi::xml_node next;
    SceneObject* parent;  // of the objects among them
  };
  // A component that this file has added or set up.
  struct Mention {
    Component* component;
    pugi::xml_node element;
    bool has_own_element;
  };
  // An attribute that has to wait for the objects that it names.
  struct Postponed {
    Component* component;
    const RecordField* field;
    pugi::xml_attribute attribute;
  };

  TreeBuilder(const ComponentTypes& types, const AssetFile& file) : types_(types), file_(file) {}

  const Template* FindTemplate(pugi::xml_node element);
  std::unique_ptr<SceneObject> MakeObject(Stage& stage, pugi::xml_node element, const Template* original);
  void ReadAttribute(SceneObject& object, const Template* original, pugi::xml_node element,
                     pugi::xml_attribute attribute);
  bool ReadOwnAttribute(SceneObject& object, std::string_view name, pugi::xml_attribute attribute);
  void ReadComponent(SceneObject& object, pugi::xml_node element);
  void SetField(Component& component, const RecordField& field, pugi::xml_attribute attribute);
  void Note(Component& component, pugi::xml_node element, bool has_own_element);
  Template::Attribute ReadDeclaration(const SceneObject& root, pugi::xml_node element);

  void Link();
  void LinkByName(const Mention& mention);
  void WarnOfNearName(const Mention& mention, const RecordField& field);

  const ComponentTypes& types_;
  AuthoredFile file_;
  std::vector<Open> open_;
  std::vector<Mention> mentions_;
  std::vector<Postponed> postponed_;
  std::vector<std::pair<std::string_view, Shared<const Template>>> widgets_;
  bool is_template_ = false;
};

}  // namespace OrvikGames::Tamsic
