#include "engine/input/pointer.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "engine/draw/walk.h"
#include "engine/input/drag_start.h"
#include "engine/input/input.h"
#include "engine/input/pointers.h"
#include "engine/input/press.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/selectable.h"

namespace engine {

REGISTER(PointerEvent, "PointerEvent")

static Vec2 ToWorld(Vec2 position) {
  return position - Stage::ScreenSize() / 2;
}
Vec2 PointerEvent::World() const {
  return ToWorld(position);
}
Vec2 PointerEvent::PressWorld() const {
  return ToWorld(pressPosition);
}

Vec2 DragStart(Vec2 press, Vec2 now, float threshold) {
  float way = (now - press).Length();
  return way > threshold ? Lerp(press, now, threshold / way) : now;
}

namespace {

constexpr float kDragThreshold = 10;
constexpr double kNever = -1e9;

// Where a finger went down, and what would have taken a click there, or else what lay there.
struct Tap {
  Vec2 at;
  Ptr<Node> met;
  bool isOnGround = true;         // nothing lay there
  double time = kNever;           // of its end
  std::vector<Touchable> around;  // its neighbours, when it began

  static constexpr float kSpot = 40;
  bool IsNear(const Tap& other) const { return (other.at - at).Length() <= kSpot; }
  // A widget that was destroyed matches nothing, not even bare ground.
  bool HasMet(Node* answerer) const { return isOnGround ? !answerer : answerer && met == answerer; }
};

struct Pointer {
  Ref<PointerEvent> event = New<PointerEvent>();
  Tap tap;
  double deafUntil = kNever;  // a tap ending before this was meant for what has gone
  bool isHeard = false;       // what lies below has been told: not before deafUntil, unless it drags
  Ptr<Node> aim;              // what the press met, until it is heard
  Ptr<Node> clickTarget, dragTarget;
  std::vector<Ptr<Node>> below;  // all that lay below the press
  bool down = false;
  bool placed = false;  // `event` has a position
  bool onUI = false;
};
std::vector<std::shared_ptr<Pointer>> pointers;  // they stay for the next press of the same finger

std::shared_ptr<Pointer> FindPointer(int id, bool make = false) {
  for (auto& pointer : pointers) {
    if (pointer->event->id == id) return pointer;
  }
  if (!make) return nullptr;
  pointers.push_back(std::make_shared<Pointer>());
  pointers.back()->event->id = id;
  return pointers.back();
}

Node* HitBy(const PointerEvent& event) {
  Node* carried = event.carried.Get();
  if (!carried) {
    Graphic* hit = GraphicAt(event.World());
    return hit ? &hit->Owner() : nullptr;
  }
  for (Graphic* hit : GraphicsAt(event.World())) {
    if (!hit->dropsPass && !hit->Owner().IsBelow(carried)) return &hit->Owner();
  }
  return nullptr;
}

// A node whose widgets are all switched off: presses pass it by, its template's events too.
bool IsShut(Node* node) {
  bool hasWidget = false;
  for (Component* component : node->Components()) {
    if (!As<Selectable>(component)) continue;
    if (component->IsActive()) return false;
    hasWidget = true;
  }
  return hasWidget;
}

bool IsOfPress(std::string_view event) {
  return event == "down" || event == "up" || event == "click";
}

bool IsBound(Node* node, std::string_view event) {
  if (IsOfPress(event) && IsShut(node)) return false;
  for (const EventBinding& binding : node->Bindings()) {
    if (binding.event == event) return true;
  }
  return false;
}

template <class Handler>
bool Handles(Node* node) {
  for (Component* component : node->Components()) {
    if (component->IsActive() && dynamic_cast<Handler*>(component)) return true;
  }
  return false;
}

// The nearest node upwards that takes the event, by a component or by the template.
template <class Handler>
Node* Taker(Node* from, std::initializer_list<std::string_view> bound) {
  for (Node* node = from; node; node = node->Parent()) {
    if (node->IsDoomed()) return nullptr;
    if (Handles<Handler>(node)) return node;
    for (std::string_view name : bound) {
      if (IsBound(node, name)) return node;
    }
  }
  return nullptr;
}

template <class Handler>
void Send(Node* node, PointerEvent* event, void (Handler::*method)(PointerEvent*), std::string_view bound) {
  if (!node || node->IsDoomed()) return;
  Ref<PointerEvent> keep(event);
  Ptr<Node> alive(node);
  event->raised = false;
  auto components = node->Components();  // callbacks may add and remove
  for (Component* component : components) {
    if (!component->IsActive()) continue;
    if (auto* handler = dynamic_cast<Handler*>(component)) {
      Guard(component->GetType().Name(), [&] { (handler->*method)(event); });
    }
  }
  if (!event->raised && alive && IsBound(node, bound)) node->RaiseBound(bound, Argument(event));
}

void Hover(PointerEvent* event, Node* now) {
  Node* before = event->over.Get();
  if (before == now) return;
  event->over = now;
  for (Node* node = before; node && !(now && now->IsBelow(node)); node = node->Parent()) {
    Send(node, event, &HandlesHover::OnPointerExit, "exit");
  }
  for (Node* node = now; node && !(before && before->IsBelow(node)); node = node->Parent()) {
    Send(node, event, &HandlesHover::OnPointerEnter, "enter");
  }
}

// The pointer's new place, and what lies there.
void MoveTo(Pointer& pointer, Vec2 at) {
  PointerEvent* event = pointer.event.Get();
  event->delta = pointer.placed ? at - event->position : Vec2{};
  event->position = at;
  pointer.placed = true;
  Node* over = HitBy(*event);
  pointer.onUI = over != nullptr;
  Hover(event, over);
}

// What a drag or the wheel moves: a view that has no room that way leaves it to one around it.
Node* WithRoom(Node* target, Vec2 way) {
  auto* list = target ? target->GetAbove<ScrollView>() : nullptr;
  if (list && list->areRowsStill) return nullptr;
  auto* nearest = target ? target->Get<ScrollView>() : nullptr;
  if (!nearest) return target;
  if (nearest->isStill) return nullptr;
  for (Node* node = target; node; node = node->Parent()) {
    auto* view = node->Get<ScrollView>();
    if (view && view->IsActive() && view->HasRoom(way)) return node;
  }
  return target;
}

// The list that is seen gliding below a finger. A press only stops it: the row that was aimed at has moved
// on.
Node* GlidingAt(Node* over) {
  constexpr float kSeen = 50;
  for (Node* node = over; node; node = node->Parent()) {
    auto* view = node->Get<ScrollView>();
    if (view && view->IsActive() && !view->IsDragging() && view->velocity.Length() > kSeen) return node;
  }
  return nullptr;
}

// A button shrinks under the finger, and may shrink away from one at its edge.
bool IsAtEdge(const Pointer& pointer, Node* target) {
  constexpr float kShrunk = 0.9f;
  const Ptr<Node>& over = pointer.event->over;
  if (over && std::ranges::find(pointer.below, over) == pointer.below.end()) return false;
  Vec2 centre = target->WorldRect().Centre();
  Graphic* hit = GraphicAt(centre + (pointer.event->World() - centre) * kShrunk);
  return hit && Taker<HandlesClick>(&hit->Owner(), {"click"}) == target;
}

// What would take a click, or else what lies there.
Node* AnswererOf(Node* over) {
  Node* taker = Taker<HandlesClick>(over, {"click"});
  return taker ? taker : over;
}

Tap lastTap;                    // the last one not ignored
double sinceLastTap = -kNever;  // until the tap being answered, if both hit one spot
bool isTapIgnored = false;      // by whoever answers it

// What would take a click beside the tapped thing: not what it lies on, nor what lies in a list, where rows
// move up.
std::vector<Touchable> NeighboursOf(Node* answerer, Vec2 world) {
  auto around = TouchablesNear(world, Tap::kSpot);
  for (Touchable& each : around) {
    Node* other = AnswererOf(each.node.Get());
    bool isItsGround = answerer && answerer->IsBelow(other);
    if (isItsGround || other->GetAbove<ScrollView>()) other = nullptr;
    each.node = other;
  }
  return around;
}

// Whether it meets a neighbour that lay there at the last tap.
bool IsForNeighbour(const Tap& tap) {
  Vec2 at = ToWorld(tap.at);
  auto then = std::ranges::find_if(lastTap.around, [&](const Touchable& each) { return each.LiesAt(at); });
  return tap.met && then != lastTap.around.end() && tap.met == then->node;
}

// Something else lies there than at the last tap. Neighbours can be tapped as quickly as one likes.
bool IsMeantForOther(const Tap& tap) {
  if (Clock::RealTime() - lastTap.time >= Input::kDoubleTap || !lastTap.IsNear(tap)) return false;
  Graphic* there = GraphicAt(ToWorld(lastTap.at));
  return !lastTap.HasMet(AnswererOf(there ? &there->Owner() : nullptr)) && !lastTap.HasMet(tap.met.Get()) &&
         !IsForNeighbour(tap);
}

void Answer(Tap tap, const std::function<void()>& answer) {
  tap.time = Clock::RealTime();
  sinceLastTap = lastTap.IsNear(tap) ? tap.time - lastTap.time : -kNever;
  isTapIgnored = false;
  answer();
  if (!isTapIgnored) lastTap = tap;
  sinceLastTap = -kNever;
}

void ReleasePressed(PointerEvent* event) {
  Node* pressed = event->pressed.Get();
  event->pressed = nullptr;
  Send(pressed, event, &HandlesPress::OnPointerUp, "up");
}

Node* DragTaker(Node* from) {
  return Taker<HandlesDrag>(from, {"beginDrag", "drag", "endDrag"});
}

void Begin(Pointer& pointer) {
  pointer.isHeard = true;
  Ref<PointerEvent> event = pointer.event;
  Node* over = std::exchange(pointer.aim, nullptr).Get();
  Node* gliding = GlidingAt(over);
  if (gliding) over = gliding;
  pointer.clickTarget = gliding ? nullptr : Taker<HandlesClick>(over, {"click"});
  pointer.dragTarget = DragTaker(over);
  event->pressed = Taker<HandlesPress>(over, {"down", "up"});
  if (!event->pressed) event->pressed = pointer.clickTarget;
  Input::Select(Taker<HandlesSelection>(over, {}));
  Send(event->pressed.Get(), event.Get(), &HandlesPress::OnPointerDown, "down");
  Send(pointer.dragTarget.Get(), event.Get(), &HandlesDrag::OnDragReady, "");
}

}  // namespace

void Pointers::Down(int id, Vec2 at) {
  auto pointer = FindPointer(id, true);
  pointer->event = New<PointerEvent>(*pointer->event);  // somebody may have kept the previous press's event
  Ref<PointerEvent> event = pointer->event;
  pointer->down = true;
  event->used = event->dragging = false;
  event->pressed = event->dragged = event->carried = nullptr;
  event->pressPosition = at;
  MoveTo(*pointer, at);

  pointer->clickTarget = pointer->dragTarget = nullptr;
  pointer->below.clear();
  for (Graphic* graphic : GraphicsAt(event->World())) pointer->below.emplace_back(&graphic->Owner());
  pointer->aim = event->over;
  Node* answerer = AnswererOf(event->over.Get());
  pointer->tap = {at, answerer, !answerer, kNever, NeighboursOf(answerer, event->World())};
  pointer->deafUntil = IsMeantForOther(pointer->tap) ? lastTap.time + Input::kDoubleTap : kNever;
  pointer->isHeard = false;
  if (!IsDeaf(id)) Begin(*pointer);
}

void Pointers::HearWhoStays() {
  auto all = pointers;  // callbacks may clear them
  for (auto& pointer : all) {
    if (pointer->down && !pointer->isHeard && !IsDeaf(pointer->event->id)) Begin(*pointer);
  }
}

void Pointers::Move(int id, Vec2 at) {
  auto pointer = FindPointer(id, id == PointerEvent::kMouse);
  if (!pointer || (pointer->placed && pointer->event->position == at)) return;
  Ref<PointerEvent> event = pointer->event;
  bool isFar = (at - event->pressPosition).Length() >= kDragThreshold;
  if (pointer->down && !pointer->isHeard && isFar && DragTaker(pointer->aim.Get())) Begin(*pointer);
  MoveTo(*pointer, at);
  if (!pointer->down) return;
  if (!event->dragging) {
    if (!isFar) return;
    Ptr<Node> target = WithRoom(pointer->dragTarget.Get(), at - event->pressPosition);
    if (!target) return;
    if (!(target == pointer->dragTarget)) Send(target.Get(), event.Get(), &HandlesDrag::OnDragReady, "");
    pointer->clickTarget = nullptr;
    event->dragging = true;
    event->dragged = target;
    if (!(event->pressed == target)) ReleasePressed(event.Get());
    event->position = DragStart(event->pressPosition, at, kDragThreshold);
    Send(target.Get(), event.Get(), &HandlesDrag::OnBeginDrag, "beginDrag");
    event->position = at;
  }
  Send(event->dragged.Get(), event.Get(), &HandlesDrag::OnDrag, "drag");
}

bool Pointers::IsDeaf(int id) {
  auto pointer = FindPointer(id);
  return pointer && pointer->down && !pointer->event->dragging && Clock::RealTime() < pointer->deafUntil;
}

void Pointers::Up(int id, Vec2 at, bool cancelled) {
  auto pointer = FindPointer(id);
  if (!pointer || !pointer->down) return;
  Ref<PointerEvent> event = pointer->event;
  MoveTo(*pointer, at);  // what lies there may have changed under a finger that stood still
  Ptr<Node> click = pointer->clickTarget;
  Ptr<Node> over = event->over;
  pointer->down = false;
  pointer->clickTarget = pointer->dragTarget = pointer->aim = nullptr;
  if (cancelled) click = nullptr;
  bool isAtEdge = click && IsAtEdge(*pointer, click.Get());

  ReleasePressed(event.Get());
  bool isClick = click && (isAtEdge || Taker<HandlesClick>(over.Get(), {"click"}) == click.Get());
  if (!event->dragging && !cancelled) {
    Answer(pointer->tap, [&] {
      if (isClick) Send(click.Get(), event.Get(), &HandlesClick::OnPointerClick, "click");
    });
  }
  if (event->dragging) {
    if (!cancelled) Send(Taker<HandlesDrop>(over.Get(), {"drop"}), event.Get(), &HandlesDrop::OnDrop, "drop");
    event->dragging = false;
    Send(event->dragged.Get(), event.Get(), &HandlesDrag::OnEndDrag, "endDrag");
  }
  if (id == PointerEvent::kMouse) return;
  Hover(event.Get(), nullptr);
  pointer->placed = false;
}

void Pointers::Wheel(Vec2 at, Vec2 notches) {
  Move(PointerEvent::kMouse, at);
  auto pointer = FindPointer(PointerEvent::kMouse, true);
  MoveTo(*pointer, at);  // a window may have opened below a mouse that stands still
  Ref<PointerEvent> event = pointer->event;
  event->wheel = notches;
  Node* target = WithRoom(Taker<HandlesScroll>(event->over.Get(), {"scroll"}), notches);
  Send(target, event.Get(), &HandlesScroll::OnScroll, "scroll");
  event->wheel = {};
}

static bool IsOn(const Node& node, const Ptr<Node>& target) {
  return target && target->IsBelow(&node);
}

bool Press::LiesOn(const Node& node) {
  return std::ranges::any_of(pointers, [&](const auto& pointer) {
    return IsOn(node, pointer->clickTarget) || IsOn(node, pointer->event->pressed) ||
           IsOn(node, pointer->aim);
  });
}

void Press::Forget(const Node& node) {
  auto all = pointers;  // callbacks may clear them
  for (auto& pointer : all) {
    Ref<PointerEvent> event = pointer->event;
    if (IsOn(node, pointer->aim)) pointer->aim = nullptr;
    if (IsOn(node, pointer->clickTarget)) pointer->clickTarget = nullptr;
    bool isCarrying = IsOn(node, pointer->dragTarget) && !pointer->dragTarget->Get<ScrollView>();
    if (isCarrying && !event->dragging) pointer->dragTarget = nullptr;
    if (IsOn(node, event->pressed)) ReleasePressed(event.Get());
  }
}

bool Pointers::IsOnUI(int id) {
  auto pointer = FindPointer(id);
  return pointer && pointer->onUI;
}

bool Pointers::IgnoreTapWithin(double moment) {
  bool isSecond = sinceLastTap < moment;
  isTapIgnored |= isSecond;
  return isSecond;
}

void Pointers::Key(const RawEvent& event, bool& used) {
  Node* selected = Input::Selected();
  if (!selected) return;
  auto components = selected->Components();
  for (Component* component : components) {
    auto* handler = component->IsActive() ? dynamic_cast<HandlesSelection*>(component) : nullptr;
    if (handler) Guard(component->GetType().Name(), [&] { used = handler->OnKey(event) || used; });
  }
}

void Pointers::Clear() {
  pointers.clear();
  lastTap = {};
}

}  // namespace engine
