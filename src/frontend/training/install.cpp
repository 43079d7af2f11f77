#include "frontend/training/install.h"

#include "engine/scene/installation.h"

#include "training_cages_service.h"

namespace OrvikGames::Tamsic {

void InstallTraining(Installation& game) {
  game.Single<TrainingCagesService>().As<ITrainingCagesService>();
}

}  // namespace OrvikGames::Tamsic
