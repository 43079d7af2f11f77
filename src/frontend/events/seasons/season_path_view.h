#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

struct SeasonPath;

// The part of the way up that lies beside one row of the ladder: content/events/seasons/path.xml.
class SeasonPathView final : public Component {
 public:
  static void Describe(Fields<SeasonPathView>& fields);

  void Show(const SeasonPath& path) const;

 private:
  Ref<SceneObject> progress_fill_, progress_arrow_;
};

}  // namespace OrvikGames::Tamsic
