#include "engine/container/binding_id.h"

#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {

bool BindingId::operator==(const BindingId& other) const {
  // Two types of pointers can lead to the same object.
  if (object_ || other.object_) return object_ == other.object_;
  return type_ == other.type_ && number_ == other.number_ && text_ == other.text_;
}

std::string BindingId::ToText() const {
  if (type_ == typeid(void)) return text_;
  return object_ ? TypeName(type_) : TypeName(type_) + ' ' + std::to_string(number_);
}

}  // namespace OrvikGames::Tamsic
