/*
 * Declares the helper that sets localised texts; Initialise has to come before SetLocalisedText,
 * which uses both pointers unchecked.
 */
#pragma once

#include "ui/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class TextTables;

class LocalisationHelper final : public ILocalisationHelper {
 public:
  void Initialise(IGameLogger& logger, const TextTables& texts);

  bool SetLocalisedText(Text& text, std::string_view localisation_key) override;

 private:
  // Neither is owned, so both must outlive the helper.
  IGameLogger* logger_ = nullptr;
  const TextTables* texts_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
