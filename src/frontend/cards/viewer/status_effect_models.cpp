/*
 * Builds what the status effect screen shows from the record of the effect and the values of the
 * battle.
 */
#include "status_effect_models.h"

#include "api/records/card_data.h"
#include "frontend/battle/models/card_model.h"

#include "filled_text.h"

namespace OrvikGames::Tamsic {

// Title and description draw on the same parameters and are finished here, so the view can show
// them as they are.
StatusEffectScreenModel::StatusEffectScreenModel(const StatusEffectData& data, const StatusEffectValues& values,
                                                 const TextTables& texts)
    : title(FilledText(data.title, values.localisation_parameters, texts)),
      asset_id(data.asset_id),
      description(FilledText(data.description, values.localisation_parameters, texts)) {}

}  // namespace OrvikGames::Tamsic
