/*
 * Adds the six layout components to the given types; a new kind of layout component has to be
 * listed here too.
 */
#include "engine/layout/layout.h"

#include "engine/layout/aspect_ratio_fitter.h"
#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

void AddLayout(ComponentTypes& types) {
  types.Add<AspectRatioFitter, ContentSizeFitter, GridLayoutGroup, HorizontalLayoutGroup, LayoutElement,
            VerticalLayoutGroup>();
}

}  // namespace OrvikGames::Tamsic
