#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/particles/start_value.h"
#include "engine/records/enum_names.h"
#include "engine/ui/graphic.h"
#include "engine/ui/material.h"

namespace OrvikGames::Tamsic {

class Random;

// Sends out small pictures that fly, change and vanish, in game time. They face the viewer, wherever their object
// looks. While none is alive and none to come, it costs nothing.
//
// An effect may be made of several: what is said to one is also said to those below it.
class ParticleSystem final : public Graphic {
 public:
  // Where particles begin.
  enum class Shape {
    Round,  // they fly outwards from the middle
    Box,    // they fly any way
  };
  // So many at once, at a time of each round.
  struct Burst {
    float time = 0;
    int count = 0;

    bool operator==(const Burst&) const = default;
    static void Describe(Fields<Burst>& fields);
  };

  ParticleSystem() { SetTakesPointer(false); }
  static void Describe(Fields<ParticleSystem>& fields);
  static void Declare(ComponentRules& rules);

  // Begins a round, unless it is in one.
  void Play();
  // Sends out no more; those that fly come to their end.
  void Stop();
  // Makes those that fly vanish.
  void Clear();
  // Whether any of them flies.
  bool IsAlive() const;

  // These are about this one alone. It plays until it is stopped, or its only round is over.
  bool IsPlaying() const { return is_playing_; }
  // At once, whether it plays or not.
  void Emit(int count);

  // Of a round, without the delay before the first one.
  float DurationSeconds() const { return duration_; }
  const StartValue& Lifetime() const { return lifetime_; }
  const StartValue& StartDelay() const { return start_delay_; }
  void SetStartDelay(StartValue seconds) { start_delay_ = std::move(seconds); }

  // One for all, or several: then each particle has something between two neighbours.
  void SetStartColours(std::vector<Colour> colours) { start_colours_ = std::move(colours); }
  // In place of these, over the life of a particle, from 0 to 1. They tint its start colour.
  void SetColours(std::vector<Gradient> colours) { Change(colours_, std::move(colours)); }
  void SetShapeScale(Vec3 scale) { shape_scale_ = scale; }

  // On each axis, the share of the particles that are mirrored.
  Vec3 Flip() const { return flip_; }
  void SetFlip(Vec3 flip) { Change(flip_, flip); }
  // Its texture, if it has one, stands in for the sprite.
  const Shared<const Material>& GetMaterial() const { return material_; }
  void SetMaterial(Shared<const Material> material) { Change(material_, std::move(material)); }
  // Without one, trails look like the particles.
  const Shared<const Material>& TrailMaterial() const { return trail_material_; }
  void SetTrailMaterial(Shared<const Material> material) { Change(trail_material_, std::move(material)); }

  void Draw(Painter& painter, Colour colour) override;

 private:
  // In the space of the object, or in the world. Where it is follows from its age.
  struct Particle {
    Vec3 origin, velocity, drift, gravity;
    float size, rotation, spin;
    float age, lifetime;
    float chance;
    Colour colour;

    void MoveTo(const Matrix& space);
  };
  struct View;
  // Of a quad; `v` is where it lies in the picture.
  struct Edge {
    Vec3 middle, across;
    float v;
    Colour colour;
  };

  void OnEnable() override;
  void OnDisable() override;

  void Begin();
  void JoinFrames();
  void Step();
  void Send(float seconds);
  void SendDuring(float until, float left);
  void Add(float age);
  Vec3 DrawDirection();
  Vec3 DrawPlace(Vec3 direction);
  float Chance();

  Vec3 PositionAt(const Particle& particle, float age) const;
  Colour ColourOf(const Particle& particle) const;
  float SizeOf(const Particle& particle) const;
  View ViewOf(const Painter& painter, const Shared<const Material>& material, Colour colour) const;
  void AddPicture(const Particle& particle, const View& view);
  void AddTrail(const Particle& particle, const View& view);
  void AddBetween(const Edge& low, const Edge& high);

  Need<Random> random_{this};
  Shared<const Sprite> sprite_;
  bool plays_on_show_ = true, loops_ = true, is_in_world_ = false;
  float duration_ = 1, rate_ = 0;
  std::vector<Burst> bursts_;
  StartValue start_delay_, lifetime_ = 1, start_speed_, start_size_ = 20, start_rotation_, spin_;
  std::vector<Colour> start_colours_;
  Shape shape_ = Shape::Round;
  Vec3 shape_scale_ = {1, 1, 0};
  bool is_hollow_ = false;
  Vec3 drift_, gravity_, flip_;
  float drag_ = 0, trail_ = 0;
  std::vector<Gradient> colours_;
  Curve sizes_;
  Shared<const Material> material_, trail_material_;

  bool is_playing_ = false;
  // Of the round; below 0 during the delay.
  float time_ = 0;
  std::size_t next_burst_ = 0;
  float due_ = 0;  // the share of the next particle that the rate has earned
  std::vector<Particle> particles_;
  std::vector<Corner> corners_;  // keeps its memory from frame to frame
  Appearance trail_appearance_;
  std::uint64_t first_frame_ = 0;
  Subscription frames_;
};

void Describe(EnumNames<ParticleSystem::Shape>& names);

}  // namespace OrvikGames::Tamsic
