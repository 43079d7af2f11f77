/*
 * Lets the player enter a text in a field on a panel and keeps the state of that entry for whoever
 * opened it. Open shows the object, fills and selects the field; submitting, the done button or a
 * selection that goes elsewhere ends it.
 */
#include "engine/controls/entry_line.h"

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void EntryLine::Describe(Fields<EntryLine>& fields) {
  fields("entryPanel", &EntryLine::entry_panel_)("field", &EntryLine::field_);
  fields("doneButton", &EntryLine::done_button_);
}

void EntryLine::OnAwake() {
  field_->Submitted().Subscribe([this] { Finish(State::Done); }).AddTo(Lifetime());
  done_button_->Clicked().Subscribe([this] { Finish(State::Done); }).AddTo(Lifetime());
}

void EntryLine::Open(std::string_view text, int limit) {
  Object().SetActive(true);
  field_->SetCharacterLimit(limit);
  field_->SetTextSilently(text);
  field_->Select();
  state_ = State::Visible;
}

std::string EntryLine::Text() const {
  return field_->GetText();
}

float EntryLine::KeyboardHeight() const {
  return state_ == State::Visible ? entry_panel_->WorldCorners()[1].y : 0;
}

void EntryLine::OnUpdate() {
  const SceneObject* const selected = input_->Selected();
  // The field and the done button keep the entry open only if they lie within this object.
  if (!selected || !selected->IsWithin(Object())) Close();
}

void EntryLine::Finish(State state) {
  // The first ending counts: a later one finds another state and cannot overwrite it.
  if (state_ != State::Visible) return;
  state_ = state;
  Object().SetActive(false);
}

}  // namespace OrvikGames::Tamsic
