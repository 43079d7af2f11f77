#pragma once

#include <string>

#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

// Wires a view in a scene file, without code: <ViewModelBinding bindingName="TopBar"/>. From its start until it is
// destroyed, hidden or not, the view gets the models that are bound under that name.
class ViewModelBinding final : public Component {
 public:
  static void Describe(Fields<ViewModelBinding>& fields);

 private:
  void OnStart() override;
  void Verify(IMistakes& mistakes) const override;
  Ref<IBindableViewModel> View() const;

  // Unless it is set, the one beside it.
  Ref<IBindableViewModel> view_model_;
  std::string binding_name_;
};

}  // namespace OrvikGames::Tamsic
