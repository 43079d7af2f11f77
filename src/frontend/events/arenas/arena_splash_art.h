#pragma once

#include <string>

#include "engine/reactive/observable.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class GameStateRepository;
class LiveEventState;

// The arena that the player has reached in the present season, or the first one of all.
struct ArenaSplashArtModel {
  std::string background_id;
  bool is_tamsic = false;
};

Observable<Shared<ArenaSplashArtModel>> CreateArenaSplashArtModel(const LiveEventState& state,
                                                                  const GameStateRepository& repository,
                                                                  bool is_tamsic);

// The picture behind what belongs to the season.
class ArenaSplashArtViewModel final : public ViewModelOf<ArenaSplashArtModel> {
 public:
  static void Describe(Fields<ArenaSplashArtViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<DownloadedSprite> background_image_;
};

}  // namespace OrvikGames::Tamsic
