/*
 * Gives a text its key through a Localise component and reports whether the key can be shown. A
 * missing component is logged as a warning, but the key is set all the same.
 */
#include "localisation_helper.h"

#include "engine/localisation/text_tables.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

void LocalisationHelper::Initialise(IGameLogger& logger, const TextTables& texts) {
  logger_ = &logger;
  texts_ = &texts;
}

bool LocalisationHelper::SetLocalisedText(Text& text, std::string_view localisation_key) {
  if (!text.Object().GetComponent<Localise>()) {
    logger_->Warning("LocalisationHelper - Trying to localize text that doesn't have a cached localize component.",
                     &text);
  }
  const bool is_known = texts_->IsKnown(localisation_key);
  // Otherwise the previous text could stay visible under an unknown key.
  if (!is_known) text.SetText("");
  text.Object().AddComponent<Localise>().SetKey(localisation_key);
  // An empty key counts as success, known or not.
  return is_known || localisation_key.empty();
}

}  // namespace OrvikGames::Tamsic
