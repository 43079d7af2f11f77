/*
 * Checks how the service picks a configuration from the player's wish, the phone's model and its
 * memory. A test changes the phone's facts and the repository, then reads the two streams of the
 * service as one text. Both streams have to give a value on subscription, because Class takes the
 * last one recorded right away.
 */
#include "engine/device/device.h"
#include "platform/services/device_config_service.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

// The score that goes with having no configuration; Class leaves it out of its text, so any other
// score beside "none" would show up and fail the comparison.
constexpr float unclassified = 2147483648.0F;

struct Phone final : IDevice {
  DeviceFacts Facts() const override { return facts; }

  DeviceFacts facts;
};

class DeviceConfigTest : public GameStateTest {
 protected:
  // "id score", as both streams tell it.
  std::string Class() {
    const Recording config(service_->Config());
    const Recording score(service_->DeviceScore());
    const std::string id = config.values.back() ? config.values.back()->id : "none";
    return score.values.back() == unclassified ? id : Format("{0} {1}", id, *score.values.back());
  }

  Phone phone_;
  const Shared<DeviceConfigService> service_ = [this] {
    // Has to come before Create, which looks up the device.
    Bind<IDevice>(phone_);
    return services.Create<DeviceConfigService>();
  }();
};

TEST_F(DeviceConfigTest, ThePlayersChoiceCountsThenTheModelThenTheMemory) {
  EXPECT_EQ(Class(), "none");
  const struct {
    const char *wish, *model;
    int memory;
    const char* expected;
  } cases[] = {
      {"", "Phone", 2048, "none"},      {"", "Phone", 4096, "small 1"}, {"", "Phone", 6000, "middle 2"},
      {"", "Phone", 16000, "large 4"},  {"", "Phone", 0, "large 4"},  // nobody knows
      {"", "Brick", 16000, "small 1"},  {"", "Ghost", 16000, "none"},   {"twin", "Brick", 2048, "twin 3"},
      {"gone", "Brick", 16000, "none"},
  };
  // Memory must exceed the requirement: 4096 MB gives "small", which asks for 2048, and not
  // "middle", which asks for 4096. At 6000 MB "middle" wins over "twin", which has the same
  // requirement but comes later. A wish or an override that names an unknown id gives "none" and
  // does not fall back to memory.
  for (const auto& [wish, model, memory, expected] : cases) {
    phone_.facts.model = model;
    phone_.facts.memory_megabytes = memory;
    repository.DeviceConfigUserOverride().OnNext(wish);
    // Set last in each round, since changing the fields of the phone notifies nobody.
    repository.SetDeviceConfigs(FromJsonText<DeviceConfigResponse>(R"({
        "configs": [{"id": "small", "deviceScore": 1, "memoryRequirement": 2048},
                    {"id": "middle", "deviceScore": 2, "memoryRequirement": 4096},
                    {"id": "twin", "deviceScore": 3, "memoryRequirement": 4096},
                    {"id": "large", "deviceScore": 4, "memoryRequirement": 8192}],
        "overrides": {"Brick": "small", "Ghost": "gone"}})"));
    EXPECT_EQ(Class(), expected) << '"' << wish << "\" on a " << model << " with " << memory << " MB";
  }
  // The phone is still the "Brick" of the last row, so its override to "small" applies again.
  repository.DeviceConfigUserOverride().OnNext("");
  EXPECT_EQ(Class(), "small 1") << "The player has withdrawn his wish.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
