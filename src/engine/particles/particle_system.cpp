/*
 * Moves and draws many small pictures for one object. Begin and Emit join the Animation phase,
 * where Step ages the particles, drops the old ones and lets Send add those that the time passed
 * has earned. A particle keeps only what it was born with and its age; its place, colour and size
 * are worked out from these when Draw builds the corners. Once nothing plays and nothing flies,
 * Step leaves the frames again.
 */
#include "engine/particles/particle_system.h"

#include <algorithm>
#include <numbers>

#include "engine/loop/main_loop.h"
#include "engine/random/random.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float whole_turn = 2 * std::numbers::pi_v<float>;
// Bends a trail as its particle has flown.
constexpr int trail_parts = 3;

Vec3 Scaled(Vec3 a, Vec3 b) {
  return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// What lies at a chance between neighbours in a list, of which `at` gives each.
template <class At>
Colour Between(std::size_t count, float chance, At at) {
  if (count == 0) return {};
  // With 3 entries and a chance of 0.75 the place is 1.5: halfway between entries 1 and 2.
  const float place = chance * static_cast<float>(count - 1), first = std::floor(place);
  const auto index = static_cast<std::size_t>(first);
  // The last entry has no next neighbour. A single entry, or a chance of 1, ends here.
  if (index + 1 >= count) return at(index);
  return Numbers::Of(at(index)).Blend(Numbers::Of(at(index + 1)), place - first).template As<Colour>();
}

}  // namespace

void Describe(EnumNames<ParticleSystem::Shape>& names) {
  names(ParticleSystem::Shape::Round, "Round")(ParticleSystem::Shape::Box, "Box");
}

void ParticleSystem::Burst::Describe(Fields<Burst>& fields) {
  fields("time", &Burst::time)("count", &Burst::count);
}

void ParticleSystem::Describe(Fields<ParticleSystem>& fields) {
  using P = ParticleSystem;
  fields.Inherit<Graphic>()("sprite", &P::sprite_)("playOnShow", &P::plays_on_show_)("inWorld", &P::is_in_world_);
  fields("duration", &P::duration_)("loop", &P::loops_)("startDelay", &P::start_delay_);
  fields("rate", &P::rate_)("burst", &P::bursts_)("lifetime", &P::lifetime_);
  fields("shape", &P::shape_)("shapeScale", &P::shape_scale_)("hollow", &P::is_hollow_);
  fields("startSpeed", &P::start_speed_)("drag", &P::drag_)("drift", &P::drift_)("gravity", &P::gravity_);
  fields("startSize", &P::start_size_)("sizes", &P::sizes_);
  fields("startRotation", &P::start_rotation_)("spin", &P::spin_)("flip", &P::flip_);
  fields("startColour", &P::start_colours_)("colours", &P::colours_)("trail", &P::trail_);
  fields("material", &P::material_)("trailMaterial", &P::trail_material_);
}

void ParticleSystem::Declare(ComponentRules& rules) {
  Graphic::Declare(rules);
  rules.Operation("Play", &ParticleSystem::Play).Operation("Stop", &ParticleSystem::Stop);
}

void ParticleSystem::Play() {
  for (ParticleSystem* const system : Object().FindAllBelow<ParticleSystem>()) system->Begin();
}

void ParticleSystem::Stop() {
  // Only the flag falls. Step goes on ageing those that fly, and leaves the frames after the last
  // one.
  for (ParticleSystem* const system : Object().FindAllBelow<ParticleSystem>()) system->is_playing_ = false;
}

void ParticleSystem::Clear() {
  for (ParticleSystem* const system : Object().FindAllBelow<ParticleSystem>()) {
    if (!system->particles_.empty()) system->MarkChanged();
    system->particles_.clear();
  }
}

bool ParticleSystem::IsAlive() const {
  return Object().Search(Hidden::Skip, [](const SceneObject& object) {
    const auto system = object.GetComponent<ParticleSystem>();
    return system && !system->particles_.empty();
  });
}

void ParticleSystem::Emit(int count) {
  if (!IsActiveAndEnabled()) return;
  // Without this, particles sent out while the system does not play would neither move nor vanish.
  JoinFrames();
  for (int i = 0; i < count; ++i) Add(0);
}

void ParticleSystem::OnEnable() {
  if (plays_on_show_) Begin();
}

void ParticleSystem::OnDisable() {
  is_playing_ = false;
  particles_.clear();
  frames_.Dispose();
}

void ParticleSystem::Begin() {
  if (is_playing_ || !IsActiveAndEnabled()) return;
  is_playing_ = true;
  // A delay of 0.5 starts the clock at -0.5, and Send lets the round begin when it reaches 0.
  time_ = -start_delay_.At(0, Chance());
  next_burst_ = 0;
  due_ = 0;
  // SendDuring goes through the bursts once a round and stops at the first that is not yet due, so
  // they must be in order of time.
  std::ranges::stable_sort(bursts_, {}, &Burst::time);
  JoinFrames();
}

void ParticleSystem::JoinFrames() {
  // Begin and Emit may both come here; a second subscription would make time pass twice as fast.
  if (!frames_.IsDisposed()) return;
  MainLoop& loop = MainLoop::Current();
  first_frame_ = loop.Clock().FrameCount();
  frames_ = loop.On(FramePhase::Animation, [this] { Step(); });
}

void ParticleSystem::Step() {
  // A looping system out of sight stands still, particles included. One that has a last round, or
  // was stopped, goes on, so that it comes to its end.
  if (loops_ && is_playing_ && Object().LiesOutOfSight()) return;
  const Clock& clock = MainLoop::Current().Clock();
  // The time of this frame had passed before what began in it.
  const float seconds = first_frame_ == clock.FrameCount() ? 0 : static_cast<float>(clock.FrameSeconds());
  // Taken before any are dropped, so that the frame in which the last one vanishes is still drawn
  // anew.
  const bool had_some = !particles_.empty();
  for (Particle& particle : particles_) particle.age += seconds;
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  // Comes after the ageing, since new particles are born with the age they should have at the end
  // of this frame.
  Send(seconds);
  if (had_some || !particles_.empty()) MarkChanged();
  if (!is_playing_ && particles_.empty()) frames_.Dispose();
}

// A long frame may hold the end of the delay, and several rounds.
void ParticleSystem::Send(float seconds) {
  // With a duration of 0, a looping system would start round after round without using up any
  // time, and the loop below would not end.
  const float duration = std::max(duration_, 0.01f);
  while (is_playing_) {
    const bool waits = time_ < 0;
    // Each pass goes to the end of the delay or round, or as far as the time reaches. With a
    // duration of 1, a clock at 0.9 and a frame of 0.3, the first pass sends up to 1 with 0.2
    // left, and the second from 0 to 0.2.
    const float end = waits ? 0 : duration, way = end - time_;
    const bool arrives = way <= seconds;
    const float until = arrives ? end : time_ + seconds;
    seconds = arrives ? seconds - way : 0;
    if (!waits) SendDuring(until, seconds);
    // Only now, because SendDuring measures its stretch from the old time.
    time_ = until;
    if (!arrives) return;
    if (waits) continue;
    time_ = 0;
    next_burst_ = 0;
    is_playing_ = loops_;
  }
}

// `left` is how long ago that time was.
void ParticleSystem::SendDuring(float until, float left) {
  // `until` goes no further than the duration, so a burst set later than that is not sent.
  for (; next_burst_ < bursts_.size() && bursts_[next_burst_].time <= until; ++next_burst_) {
    const Burst& burst = bursts_[next_burst_];
    // A burst at 0.5, with `until` at 0.6 and 0.2 left, gives particles that are already 0.3 old.
    for (int i = 0; i < burst.count; ++i) Add(left + until - burst.time);
  }
  if (!(rate_ > 0)) return;
  // At a rate of 10, a stretch of 0.25 earns 2.5 particles: one of age 0.15, one of 0.05, and a
  // half that is kept for the next stretch. So the spacing stays even whatever the frame rate.
  for (due_ += (until - time_) * rate_; due_ >= 1; --due_) Add(left + (due_ - 1) / rate_);
}

float ParticleSystem::Chance() {
  return static_cast<float>(random_->Fraction());
}

void ParticleSystem::Add(float age) {
  // Emit may come during the delay, when the time is below 0.
  const float progress = std::clamp(time_ / std::max(duration_, 0.01f), 0.f, 1.f);
  const auto draw = [&](const StartValue& value) { return value.At(progress, Chance()); };
  const Vec3 direction = DrawDirection();
  Particle particle = {
      .origin = DrawPlace(direction), .drift = drift_, .gravity = gravity_, .age = age, .chance = Chance()};
  // Taken from the place and not from the drawn direction, as an uneven scale turns the way that
  // leads outwards.
  particle.velocity = (shape_ == Shape::Round ? particle.origin.Unit() : direction) * draw(start_speed_);
  particle.lifetime = draw(lifetime_);
  particle.size = draw(start_size_);
  particle.rotation = draw(start_rotation_);
  particle.spin = draw(spin_);
  particle.colour = Between(start_colours_.size(), Chance(), [&](std::size_t i) { return start_colours_[i]; });
  // Done once, at birth: afterwards the object may move without taking the particle along.
  if (is_in_world_) particle.MoveTo(Object().ToWorld());
  // In a long frame a particle may have outlived itself before it is added. Leaving it out also
  // keeps every lifetime in the list above 0, by which ColourOf and SizeOf divide.
  if (age < particle.lifetime) particles_.push_back(particle);
}

void ParticleSystem::Particle::MoveTo(const Matrix& space) {
  origin = space.Point(origin);
  for (Vec3* const direction : {&velocity, &drift, &gravity}) *direction = space.Direction(*direction);
  size *= space.x.Length();
}

// Any one in the plane of the object, or in space if the shape has a depth.
Vec3 ParticleSystem::DrawDirection() {
  const float angle = Chance() * whole_turn, height = shape_scale_.z == 0 ? 0 : Chance() * 2 - 1;
  // The radius of the unit sphere at that height. Even heights give directions spread evenly over
  // the sphere; at height 0 this is a circle.
  const float across = std::sqrt(1 - height * height);
  return {std::cos(angle) * across, std::sin(angle) * across, height};
}

// Evenly within the shape, or along its edge.
Vec3 ParticleSystem::DrawPlace(Vec3 direction) {
  if (shape_ == Shape::Round) {
    // The root makes up for the room growing outwards. On a disc a chance of 0.25 gives a distance
    // of 0.5, so a quarter of the particles lie in the inner quarter of the area.
    const float distance = is_hollow_ ? 1 : std::pow(Chance(), shape_scale_.z == 0 ? 1 / 2.f : 1 / 3.f);
    // Halved because the scale is the full width: 4 means a radius of 2.
    return Scaled(direction, shape_scale_ * (distance / 2));
  }
  Vec3 place = {Chance() - 0.5f, Chance() - 0.5f, Chance() - 0.5f};
  if (is_hollow_) {
    // Sides are chosen by their length, so that the edge fills evenly. With a scale of 3 by 1, a
    // quarter go to the left and right. The point then moves to the nearer of the two.
    const bool is_on_side = Chance() * (shape_scale_.x + shape_scale_.y) < shape_scale_.y;
    float& coordinate = is_on_side ? place.x : place.y;
    coordinate = std::copysign(0.5f, coordinate);
  }
  return Scaled(place, shape_scale_);
}

Vec3 ParticleSystem::PositionAt(const Particle& particle, float age) const {
  // What the drag leaves of the way outwards.
  const float way = drag_ > 0 ? (1 - std::exp(-drag_ * age)) / drag_ : age;
  // Drag slows only the starting velocity, whose way comes close to velocity / drag in the end.
  // Since the place depends on age alone, trails can ask for earlier ones.
  return particle.origin + particle.velocity * way + (particle.drift + particle.gravity * (age / 2)) * age;
}

// How all of them are drawn.
struct ParticleSystem::View {
  // Across the screen and up it, one unit long.
  Vec3 right = {1, 0, 0}, up = {0, 1, 0};
  // Null if neither the material nor the sprite gives one; the aspect is then 1.
  const Texture* texture;
  Colour colour;
  // Of the texture: its height for a width of 1.
  float aspect;
};

ParticleSystem::View ParticleSystem::ViewOf(const Painter& painter, const Shared<const Material>& material,
                                            Colour colour) const {
  const bool has_texture = material && material->main_texture;
  const Texture* const texture = has_texture ? material->main_texture.get() : sprite_ ? sprite_->GetTexture() : nullptr;
  View view = {.texture = texture,
               .colour = material ? colour * material->colour : colour,
               .aspect = texture ? texture->Size().y / texture->Size().x : 1};
  // Turns the axes of the screen back into the space of the particles, so that pictures face the
  // viewer. Without an inverse, the plain axes stay.
  if (const auto from_screen = painter.GetProjection().matrix.Inverse()) {
    view.right = from_screen->x.Unit();
    view.up = from_screen->y.Unit();
  }
  return view;
}

void ParticleSystem::Draw(Painter& painter, Colour colour) {
  if (particles_.empty()) return;
  float width = start_size_.Greatest();
  if (is_in_world_) {
    const auto from_world = Object().ToWorld().Inverse();
    if (!from_world) return;
    // Cancels the object's own transform for particles that are already in the world. It must come
    // before ViewOf, which reads the projection.
    painter.SetProjection(painter.GetProjection() * *from_world);
    width *= Object().ToWorld().x.Length();
  }
  if (trail_ > 0) {
    const View trails = ViewOf(painter, trail_material_ ? trail_material_ : material_, colour);
    corners_.clear();
    for (const Particle& particle : particles_) AddTrail(particle, trails);
    painter.Triangles(trails.texture, corners_, trail_appearance_, Vec2{width, width * trails.aspect});
  }
  const View view = ViewOf(painter, material_, colour);
  corners_.clear();
  for (const Particle& particle : particles_) AddPicture(particle, view);
  painter.Quads(view.texture, corners_, appearance_, {width, width * view.aspect});
}

Colour ParticleSystem::ColourOf(const Particle& particle) const {
  const float share = particle.age / particle.lifetime;
  // The chance was drawn at birth, so a particle stays between the same two gradients all its
  // life.
  return particle.colour *
         Between(colours_.size(), particle.chance, [&](std::size_t i) { return colours_[i].At(share); });
}

float ParticleSystem::SizeOf(const Particle& particle) const {
  return sizes_.keys.IsEmpty() ? particle.size : particle.size * sizes_.At(particle.age / particle.lifetime);
}

void ParticleSystem::AddPicture(const Particle& particle, const View& view) {
  const float half = SizeOf(particle) / 2;
  // Rotation and spin are in degrees.
  const float angle = (particle.rotation + particle.spin * particle.age) / 360 * whole_turn;
  const float cosine = std::cos(angle) * half, sine = std::sin(angle) * half;
  const Vec3 right = view.right * cosine + view.up * sine, up = view.up * cosine - view.right * sine;
  const Vec3 centre = PositionAt(particle, particle.age), top = up * view.aspect;
  // Mirrored across by swapping the sides, and upright by turning the picture's coordinate over.
  // One chance serves both: with shares of 0.5 and 0.2, those mirrored upright are mirrored across
  // too.
  const Vec3 across = particle.chance < flip_.x ? right * -1 : right;
  const float low = particle.chance < flip_.y ? 1 : 0;
  const Colour colour = ColourOf(particle) * view.colour;
  corners_.push_back({centre - top - across, {0, low}, colour});
  corners_.push_back({centre - top + across, {1, low}});
  corners_.push_back({centre + top + across, {1, 1 - low}});
  corners_.push_back({centre + top - across, {0, 1 - low}});
}

// The lower half of its picture, drawn out along the way that it has come.
void ParticleSystem::AddTrail(const Particle& particle, const View& view) {
  const Vec3 head = PositionAt(particle, particle.age);
  // A particle younger than the trail is long has one that reaches back only to its birth.
  const Vec3 way = head - PositionAt(particle, std::max(particle.age - trail_, 0.f));
  // At right angles to the way as seen on the screen, and half the particle's size long.
  const Vec3 side = (view.right * Dot(way, view.up) - view.up * Dot(way, view.right)).Unit() * (SizeOf(particle) / 2);
  const Colour colour = ColourOf(particle) * view.colour;
  const auto edge = [&](int part) {
    // From 1 at the head to 0 at the tail. Part 1 of 3 has 2/3 left: it lies a third of the trail
    // back, with 2/3 of the width and alpha.
    const float left = 1 - static_cast<float>(part) / trail_parts;
    const Vec3 place = PositionAt(particle, std::max(particle.age - trail_ * (1 - left), 0.f));
    return Edge{place, side * left, left / 2, colour.WithAlpha(colour.alpha * left)};
  };
  for (int part = 0; part < trail_parts; ++part) AddBetween(edge(part + 1), edge(part));
}

void ParticleSystem::AddBetween(const Edge& low, const Edge& high) {
  const Corner corners[] = {{low.middle - low.across, {0, low.v}, low.colour},
                            {low.middle + low.across, {1, low.v}, low.colour},
                            {high.middle + high.across, {1, high.v}, high.colour},
                            {high.middle - high.across, {0, high.v}, high.colour}};
  // Two triangles that share the diagonal from 0 to 2, since trails are drawn as triangles and not
  // as quads.
  for (const int corner : {0, 1, 2, 0, 2, 3}) corners_.push_back(corners[corner]);
}

}  // namespace OrvikGames::Tamsic
