#include "engine/ui/graphic.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void Graphic::Describe(Fields<Graphic>& fields) {
  fields("colour", &Graphic::colour_)("takesPointer", &Graphic::takes_pointer_);
}

void Graphic::Declare(ComponentRules& rules) {
  rules.OnlyOne<Graphic>();
}

}  // namespace OrvikGames::Tamsic
