/*
 * Collects what shall move through chained calls and then plays it frame by frame. The calls fill
 * a State, which Start hands over to the running list, leaving the Tween empty. From then on
 * RunFrame advances it: Begin reads the start values once, Show eases the way and writes the
 * result. Stopping only sets a flag, and RunFrame alone takes states off the list, so callbacks
 * may start and stop tweens freely while it runs.
 */
#include "engine/tween/tween.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/log.h"
#include "engine/tree/stage.h"

namespace engine {

using Values = std::array<float, 4>;

// One moving property, held as four floats whatever it is; those it doesn't use stay 0. `value` is
// what the caller gave, and Begin works out `from` and `to` from it.
struct Tween::Track {
  std::function<Values()> read;
  std::function<void(const Values&)> write;
  Values value{};
  Mode mode = To;
  Values from{}, to{};
};

struct Tween::State {
  uint64_t id = 0;
  Ptr<Object> target;
  float seconds = 0, delay = 0, elapsed = 0;
  std::vector<Track> tracks;
  std::vector<std::function<void(float)>> steps;
  std::function<void()> done;
  std::unique_ptr<Tween> next;
  String tag;
  Curve curve;
  Ease ease = Ease::Linear;
  int loops = 1;  // -1: for ever
  bool pingPong = false, realTime = false, begun = false, stopped = false;

  void Begin() {
    begun = true;
    for (Track& track : tracks) {
      // With the property at 10 and a value of 5, To runs from 10 to 5, From from 5 to 10, and By
      // from 10 to 15.
      Values now = track.read();
      track.from = track.mode == From ? track.value : now;
      track.to = track.mode == From ? now : track.value;
      if (track.mode == By) {
        for (int i = 0; i < 4; ++i) track.to[size_t(i)] += now[size_t(i)];
      }
    }
  }

  void Show(float t) {
    // A curve wins over a named easing. Its time is stretched to fit, so one whose last key is at
    // 2 still takes `seconds`. The way may leave 0 to 1 when the easing overshoots.
    float way = curve.IsEmpty() ? ApplyEase(ease, t) : curve.At(t * curve.Duration());
    for (Track& track : tracks) {
      Values now;
      for (size_t i = 0; i < 4; ++i) now[i] = Lerp(track.from[i], track.to[i], way);
      track.write(now);
    }
    for (auto& step : steps) step(way);
  }

  // False when it has ended.
  bool Advance(float delta) {
    if (delay > 0) {
      delay -= delta;
      if (delay > 0) return true;
      // What is left of the frame counts as movement: a delay of 0.1 and a delta of 0.25 leave
      // 0.15.
      delta = -delay;
      delay = 0;
    }
    if (!begun) Begin();
    elapsed += delta;
    // Counts rounds, with the fraction being the place in the current one: 5 seconds into rounds
    // of 2 is 2.5. Without a duration a finite tween is at its end at once, and nothing is divided
    // by zero.
    float round = seconds > 0 ? elapsed / seconds : float(loops < 0 ? 1 : loops);
    bool over = loops >= 0 && round >= float(loops);
    // The end has to be forced to 1, as the fraction of a whole number of rounds would be 0 and
    // show the start.
    float part = over ? 1 : round - std::floor(round);
    // Every second round runs backwards: round 1.25 shows 0.75. An even number of rounds therefore
    // ends where it began.
    bool back = pingPong && (over ? loops % 2 == 0 : int(std::floor(round)) % 2 == 1);
    Show(back ? 1 - part : part);
    return !over;
  }
};

struct Tween::All {
  static inline std::vector<std::unique_ptr<State>> running;
  // Counted up before use, so that 0 is left to mean an empty handle.
  static inline uint64_t lastId = 0;

  template <class Match>
  static bool Any(Match match) {
    return std::any_of(running.begin(), running.end(),
                       [&](auto& state) { return !state->stopped && match(*state); });
  }
  template <class Match>
  static void Stop(Match match) {
    for (auto& state : running) {
      // Not erased here, because this may be called from a callback of the very state that
      // RunFrame is working on.
      if (match(*state)) state->stopped = true;
    }
  }
};

// The stage must not depend on tweens, so they join its frame themselves.
static const bool joined = (Stage::SetPhase(Stage::Phase::Tweens, &Tween::RunFrame), true);

Tween::Tween(Node* target, float seconds) : state_(std::make_unique<State>()) {
  state_->target = target;
  state_->seconds = seconds;
}
Tween::Tween(Component* target, float seconds) : state_(std::make_unique<State>()) {
  state_->target = target;
  state_->seconds = seconds;
}
Tween::Tween(Tween&&) noexcept = default;
Tween::~Tween() = default;

Tween& Tween::Add(Track track) {
  state_->tracks.push_back(std::move(track));
  return *this;
}

// The node is asked for in each step: a tween never runs on when it is gone.
Node* Tween::Target() const {
  Object* target = state_->target.Raw();
  if (!target) return nullptr;
  // A component's tween moves the node it sits on, but lives and dies with the component.
  return target->GetType().traits & Component::kIsComponent ? &static_cast<Component*>(target)->Owner()
                                                            : static_cast<Node*>(target);
}

Tween& Tween::NodeTrack(Vec2 (Node::*get)() const, void (Node::*set)(Vec2), Vec2 value, Mode mode) {
  Ptr<Node> node = Target();
  // The node isn't tested in here; Start and RunFrame look at the target before they show
  // anything.
  return Add({[node, get] {
                Vec2 now = (node.Get()->*get)();
                return Values{now.x, now.y};
              },
              [node, set](const Values& v) { (node.Get()->*set)({v[0], v[1]}); },
              {value.x, value.y},
              mode});
}

Tween& Tween::Position(Vec2 value, Mode mode) {
  return NodeTrack(&Node::Position, &Node::SetPosition, value, mode);
}
Tween& Tween::WorldPosition(Vec2 value, Mode mode) {
  return NodeTrack(&Node::WorldPosition, &Node::SetWorldPosition, value, mode);
}
Tween& Tween::Scale(Vec2 value, Mode mode) {
  // The cast picks the overload that takes a Vec2.
  return NodeTrack(&Node::Scale, static_cast<void (Node::*)(Vec2)>(&Node::SetScale), value, mode);
}
Tween& Tween::Size(Vec2 value, Mode mode) {
  return NodeTrack(&Node::Size, &Node::SetSize, value, mode);
}

Tween& Tween::Angle(float degrees, Mode mode) {
  Ptr<Node> node = Target();
  return Value([node] { return node->Angle(); }, [node](float angle) { node->SetAngle(angle); }, degrees,
               mode);
}

Tween& Tween::Value(std::function<float()> get, std::function<void(float)> set, float value, Mode mode) {
  return Add({[get = std::move(get)] { return Values{get()}; },
              [set = std::move(set)](const Values& v) { set(v[0]); },
              {value},
              mode});
}

Tween& Tween::Step(std::function<void(float)> step) {
  state_->steps.push_back(std::move(step));
  return *this;
}

Tween& Tween::Path(std::vector<Vec2> points) {
  if (points.empty()) return *this;
  Ptr<Node> node = Target();
  return Step([node, points = std::move(points)](float t) {
    // Exactly four points are control points, so the path touches only the first and the last of
    // them. Any other number is joined by straight lines.
    if (points.size() == 4) {
      float u = 1 - t;
      node->SetPosition(points[0] * (u * u * u) + points[1] * (3 * u * u * t) + points[2] * (3 * u * t * t) +
                        points[3] * (t * t * t));
      return;
    }
    // Each line gets the same share of the way, however long it is: with three points, 0.75 gives
    // place 1.5, halfway along the second line. Clamped because an overshooting easing would leave
    // the list.
    float place = Clamp(t, 0, 1) * float(points.size() - 1);
    // At the very end both indices are the last point.
    size_t first = std::min(size_t(place), points.size() - 1),
           second = std::min(first + 1, points.size() - 1);
    node->SetPosition(Lerp(points[first], points[second], place - float(first)));
  });
}

Tween& Tween::Shake(Vec2 strength, int shakes) {
  Ptr<Node> node = Target();
  return Step([node, strength, shakes, last = Vec2{}](float t) mutable {
    float wave = t * float(shakes) * 3.14159265f;
    Vec2 offset = t >= 1 ? Vec2{} : strength * Vec2{std::sin(wave), std::sin(wave * 1.3f)} * (1 - t);
    // Takes back the previous offset before adding the new one, so that other movement of the node
    // is kept: from 100, offset 5 gives 105, and then offset -2 gives 98. The offset is zero at
    // the end, which puts the node back.
    node->SetPosition(node->Position() + offset - last);
    last = offset;
  });
}

Tween& Tween::Easing(Ease ease) {
  state_->ease = ease;
  return *this;
}
Tween& Tween::Easing(const Curve& curve) {
  state_->curve = curve;
  return *this;
}
Tween& Tween::Delay(float seconds) {
  state_->delay = seconds;
  return *this;
}
Tween& Tween::Loop(int times) {
  state_->loops = times;
  return *this;
}
Tween& Tween::PingPong(int times) {
  state_->loops = times;
  state_->pingPong = true;
  return *this;
}
Tween& Tween::Tag(const String& tag) {
  state_->tag = tag;
  return *this;
}
Tween& Tween::RealTime() {
  state_->realTime = true;
  return *this;
}
Tween& Tween::Then(std::function<void()> done) {
  state_->done = std::move(done);
  return *this;
}
// Appends to the end of the chain, so that a.Then(b).Then(c) plays all three in turn. `next` must
// not have been started, since its state would be gone.
Tween& Tween::Then(Tween& next) {
  Tween* last = this;
  while (last->state_->next) last = last->state_->next.get();
  last->state_->next = std::make_unique<Tween>(std::move(next));
  return *this;
}

TweenHandle Tween::Start() {
  if (!state_) throw Fault("a tween starts only once");
  state_->id = ++All::lastId;
  TweenHandle handle{state_->id};
  // A "from" value shows at once, not only in the next frame.
  if (state_->delay <= 0 && state_->target && !state_->tracks.empty()) {
    // This sets `begun`, so Advance doesn't read again. By then the property already shows the
    // "from" value, which would be taken for its own.
    state_->Begin();
    state_->Show(0);
  }
  // The list may move in memory, but the states are allocated one by one and stay where they are.
  All::running.push_back(std::move(state_));
  return handle;
}

void Tween::Stop(TweenHandle handle) {
  if (handle) All::Stop([&](State& state) { return state.id == handle.id; });
}
void Tween::StopTag(const String& tag) {
  All::Stop([&](State& state) { return state.tag == tag; });
}
void Tween::StopAllOf(const Object* target) {
  // Compares the target as given: a tween made with a component isn't found through its node.
  All::Stop([&](State& state) { return state.target == target; });
}
bool Tween::IsRunning(TweenHandle handle) {
  return handle && All::Any([&](State& state) { return state.id == handle.id; });
}
bool Tween::IsTagRunning(const String& tag) {
  // Leaves out tweens whose target has gone but which the next frame has yet to remove.
  return All::Any([&](State& state) { return state.tag == tag && state.target; });
}
bool Tween::IsTargetMoving(const Object* target) {
  return target && All::Any([&](State& state) { return state.target == target; });
}
int Tween::RunningCount() {
  return int(All::running.size());
}

void Tween::RunFrame() {
  size_t count = All::running.size();  // those started meanwhile begin in the next frame
  for (size_t i = 0; i < count; ++i) {
    State& state = *All::running[i];
    if (!state.target) state.stopped = true;
    if (state.stopped) continue;
    bool goesOn = false;
    bool sound =
        Guard("tween", [&] { goesOn = state.Advance(state.realTime ? Clock::RealDelta() : Clock::Delta()); });
    if (goesOn && sound) continue;
    // A tween that failed, or was stopped by its own callbacks just now, gets neither its
    // completion nor its successor.
    bool complete = sound && !state.stopped;
    // Set before the completion runs, so that IsRunning already says no in there.
    state.stopped = true;
    if (!complete) continue;
    auto next = std::move(state.next);
    if (state.done) Guard("tween's end", state.done);
    // Started after the completion, even if that failed. It lies beyond `count`, so it first
    // advances in the next frame.
    if (next) next->Start();
  }
  std::erase_if(All::running, [](auto& state) { return state->stopped; });
}

}  // namespace engine
