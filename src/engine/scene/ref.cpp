/*
 * Gives a Referable a life record with a generation, through which an AnyRef can learn that its
 * target has ended without touching the target's memory. A reference keeps the record and the
 * generation it met; MarkGone() raises the generation and puts the record back for reuse, so older
 * references no longer match.
 */
#include "engine/scene/ref.h"

#include <deque>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

struct Referable::Lives {
  // Never freed, so that a reference can be asked at any time.
  static Lives& Get() {
    static Lives& lives = *new Lives;
    return lives;
  }

  // A deque keeps its elements in place as it grows at the end, so the pointers held by references
  // and by the free list stay valid.
  std::deque<Life> all;
  std::vector<Life*> free;
};

Referable::Referable() {
  Lives& lives = Lives::Get();
  if (lives.free.empty()) lives.free.push_back(&lives.all.emplace_back());
  life_ = lives.free.back();
  lives.free.pop_back();
  life_->owner = this;
}

void Referable::MarkGone() {
  if (!life_) return;
  ++life_->generation;
  Lives::Get().free.push_back(std::exchange(life_, nullptr));
}

std::size_t Referable::LiveCount() {
  return Lives::Get().all.size() - Lives::Get().free.size();
}

AnyRef::AnyRef(const Referable* owner, void* target)
    : target_(target), life_(owner ? owner->life_ : nullptr), generation_(life_ ? life_->generation : 0) {}

AnyRef AnyRef::InCopy() const {
  if (!*this || !life_->copy) return *this;
  // Original and copy are of one class, so their bases lie alike.
  const std::ptrdiff_t offset = static_cast<char*>(target_) - reinterpret_cast<char*>(life_->owner);
  return AnyRef(life_->copy, reinterpret_cast<char*>(life_->copy) + offset);
}

void AnyRef::ThrowGone(const std::type_info& pointer_type) {
  throw std::logic_error(Format("The {0} is gone, or was never set.", TypeName(pointer_type)));
}

SceneObject* AnyRef::GoneObject() {
  return &SceneObject::Gone();
}

}  // namespace OrvikGames::Tamsic
