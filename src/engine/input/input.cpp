/*
 * Once a frame, turns raw events into state that can be asked for, and passes them on to the
 * widgets through Pointers. ReadFrame, the stage's input phase, first drops what lasted one frame,
 * then plays the queue in order. A pointer event that would hide a press, a way or a release from
 * code that looks once a frame goes back to the front, and the rest waits behind it. Input's
 * getters read what this leaves behind.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <deque>

#include "engine/input/drag_start.h"
#include "engine/input/pad.h"
#include "engine/input/pointers.h"
#include "engine/log.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

constexpr int kButtons = 3;
constexpr int kPlayedFinger = 100;  // played by the mouse; the next one mirrors it and presses nothing
constexpr int kOppositeFinger = kPlayedFinger + 1;
constexpr int kShakeKey = kKeyF1 + 11;

// The two flags last one frame. A key tapped within one frame has both set and `held` false; mouse
// buttons don't, as ReadPointer makes the second event wait.
struct Switch {
  bool held = false, wentDown = false, wentUp = false;
};
struct KeyState : Switch {
  int key = 0;
};

std::deque<RawEvent> queue;
std::vector<Touch> touches;
std::vector<KeyState> keys;
Switch buttons[kButtons];
Touch mouse;  // with its left button as a finger
Vec2 wheel;
Ptr<Node> selected;
bool playingFingers = false;
bool cancelled = false;  // a pointer, in this frame

Touch* FindTouch(int id) {
  for (Touch& touch : touches) {
    if (touch.id == id) return &touch;
  }
  return nullptr;
}

Touch* FindPressed(int pointer) {
  if (pointer != RawEvent::kMouse) return FindTouch(pointer);
  return buttons[0].held ? &mouse : nullptr;
}

KeyState* FindKey(int key) {
  for (KeyState& state : keys) {
    if (state.key == key) return &state;
  }
  return nullptr;
}

void FetchEvents() {
  RawEvent event;
  while (RawInput::Next(event)) {
    bool ofMouse = event.pointer == RawEvent::kMouse && event.kind <= RawEvent::Up && event.button == 0;
    if (ofMouse && event.kind == RawEvent::Down && event.control) playingFingers = true;
    if (event.kind == RawEvent::Cancel) playingFingers = false;
    if (!ofMouse || !playingFingers) {
      queue.push_back(event);
      continue;
    }
    // Only after the test above, so that the release itself still goes to both fingers.
    if (event.kind == RawEvent::Up) playingFingers = false;
    event.pointer = kPlayedFinger;
    queue.push_back(event);
    event.pointer = kOppositeFinger;
    event.at = Stage::ScreenSize() - event.at;
    queue.push_back(event);
  }
}

void SetSwitch(Switch& state, bool down) {
  state.held = down;
  (down ? state.wentDown : state.wentUp) = true;
}

// Since the frame before.
bool IsJump(const RawEvent& event) {
  // Measured from where the pointer was when the frame began, so small moves add up: from 100,100
  // a move to 104,100 is no jump, one to 106,100 is. Only fingers and the left button have a way
  // to follow.
  const Touch* touch = event.button == 0 ? FindPressed(event.pointer) : nullptr;
  return touch && (event.at - touch->previous).Length() > kTremble;
}

// These two are false when the event must wait for the next frame. No press begins and ends, or comes back,
// within one. Nor does a flick: its press, its way and its release take a frame each, or code that follows a
// pointer from frame to frame would take it for a tap, and drop what it carries too early.
bool ReadMove(const RawEvent& event) {
  Touch* touch = FindPressed(event.pointer);
  if (touch && touch->phase == Touch::Began && IsJump(event)) return false;
  if (event.pointer == RawEvent::kMouse) mouse.position = event.at;
  if (touch) {
    touch->position = event.at;
    // A press stays Began for its whole frame, even if the finger trembles.
    if (touch->phase == Touch::Still) touch->phase = Touch::Moved;
  }
  Pointers::Move(event.pointer, event.at);
  return true;
}

// A press at 0,0 and a release at 200,0 that arrive together take three frames. In the first the
// release waits, as the press has just begun; in the second it only moves the pointer; in the
// third `previous` is 200,0 as well, and it counts as a release.
bool ReadPointer(const RawEvent& event) {
  bool down = event.kind == RawEvent::Down;
  if (!down && IsJump(event)) {
    ReadMove(event);
    return false;
  }
  if (event.pointer == RawEvent::kMouse) {
    if (event.button < 0 || event.button >= kButtons) return true;
    Switch& state = buttons[event.button];
    if (down ? state.wentUp : state.wentDown) return false;
    mouse.position = event.at;
    if (!down && !state.held) return true;  // its press was cancelled
    SetSwitch(state, down);
    if (event.button != 0) return true;
    if (down) mouse = {event.pointer, Touch::Began, event.at, event.at, event.at};
  } else {
    Touch* touch = FindTouch(event.pointer);
    if (down) {
      // A finger that ended in this frame keeps its entry until the next one, and its new press
      // waits for that.
      if (touch) return false;
      touches.push_back({event.pointer, Touch::Began, event.at, event.at, event.at});
    } else if (touch) {
      if (touch->phase == Touch::Began) return false;
      touch->phase = Touch::Ended;
      touch->position = event.at;
    }
  }
  if (down) {
    // Without a Down, Pointers has no entry for the mirrored finger, and its later Move and Up do
    // nothing there.
    if (event.pointer != kOppositeFinger) Pointers::Down(event.pointer, event.at);
    return true;
  }
  Pointers::Move(event.pointer, event.at);
  // Must be asked between the move and Up: the move may begin a drag, which ends the deafness, and
  // after Up the pointer is no longer down, so the answer would be no.
  bool isLost = event.cancelled || Pointers::IsDeaf(event.pointer);
  cancelled |= isLost;
  Pointers::Up(event.pointer, event.at, isLost);
  return true;
}

// Releases what is held at its last place. The releases go to the front, ahead of what was queued
// after the cancel, and may still have to wait a frame like others.
void CancelPointers() {
  RawEvent up;
  up.kind = RawEvent::Up;
  up.cancelled = true;
  up.at = mouse.position;
  for (up.button = 0; up.button < kButtons; ++up.button) {
    if (buttons[up.button].held) queue.push_front(up);
  }
  // The loop left kButtons here, and IsJump follows a finger only for button 0.
  up.button = 0;
  for (const Touch& touch : touches) {
    if (touch.phase == Touch::Ended) continue;
    up.pointer = touch.id;
    up.at = touch.position;
    queue.push_front(up);
  }
}

void ReadKey(const RawEvent& event) {
  bool used = false;
  // The selected node hears presses, repeats and text first, and a press that it uses sets no key
  // state. Releases skip it, so a held key is let go whatever is selected.
  if (event.kind != RawEvent::KeyUp) Pointers::Key(event, used);
  if (used || event.repeat || event.kind == RawEvent::TextInput || event.kind == RawEvent::Composition)
    return;
  KeyState* state = FindKey(event.key);
  if (!state) state = &keys.emplace_back(KeyState{{}, event.key});
  SetSwitch(*state, event.kind == RawEvent::KeyDown);
}

// Only the last of several consecutive moves of one pointer counts.
bool IsOutrun(const RawEvent& event) {
  return event.kind == RawEvent::Move && !queue.empty() && queue.front().kind == RawEvent::Move &&
         queue.front().pointer == event.pointer;
}

void BeginFrame(Touch& touch) {
  touch.phase = Touch::Still;
  touch.previous = touch.position;
}

void ReadFrame() {
  // Must come before BeginFrame, which would turn Ended into Still and bring lifted fingers back.
  std::erase_if(touches, [](const Touch& touch) { return touch.phase == Touch::Ended; });
  for (Touch& touch : touches) BeginFrame(touch);
  BeginFrame(mouse);
  std::erase_if(keys, [](const KeyState& state) { return !state.held; });
  for (KeyState& state : keys) state.wentDown = state.wentUp = false;
  for (Switch& state : buttons) state.wentDown = state.wentUp = false;
  wheel = {};
  cancelled = false;

  Pointers::HearWhoStays();
  Pad::ReadFrame();
  FetchEvents();
  while (!queue.empty()) {
    // A copy, as a callback may call Input::Clear and empty the queue.
    RawEvent event = queue.front();
    queue.pop_front();
    switch (event.kind) {
      case RawEvent::Down:
      case RawEvent::Up:
        if (ReadPointer(event)) break;
        // All that is behind it waits too, whatever pointer or key it belongs to, so the order
        // holds.
        queue.push_front(event);
        return;
      case RawEvent::Move:
        if (IsOutrun(event) || ReadMove(event)) break;
        queue.push_front(event);
        return;
      case RawEvent::Wheel:
        wheel += event.wheel;
        Pointers::Wheel(event.at, event.wheel);
        break;
      case RawEvent::Cancel:
        CancelPointers();
        break;
      default:
        ReadKey(event);
    }
  }
}

const bool joined = (Stage::SetPhase(Stage::Phase::Input, &ReadFrame), true);

}  // namespace

const std::vector<Touch>& Input::Touches() {
  return touches;
}

Vec2 Input::MousePosition() {
  return touches.empty() ? mouse.position : touches[0].position;
}
// `button` indexes the array unchecked and must be from 0 to 2.
bool Input::IsMouseHeld(int button) {
  return buttons[button].held;
}
bool Input::MouseWentDown(int button) {
  return buttons[button].wentDown;
}
bool Input::MouseWentUp(int button) {
  return buttons[button].wentUp;
}
Vec2 Input::Wheel() {
  return wheel;
}

bool Input::IsPointerHeld() {
  return touches.empty() ? buttons[0].held : touches[0].phase != Touch::Ended;
}
bool Input::PointerWentDown() {
  return touches.empty() ? buttons[0].wentDown : touches[0].phase == Touch::Began;
}
bool Input::PointerWentUp() {
  return touches.empty() ? buttons[0].wentUp : touches[0].phase == Touch::Ended;
}

bool Input::WasPointerCancelled() {
  return cancelled;
}

bool Input::IsDoubleTap(float moment) {
  return Pointers::IgnoreTapWithin(moment);
}

bool Input::IsTouchOnUI() {
  return IsTouchOnUI(touches.empty() ? RawEvent::kMouse : touches[0].id);
}
bool Input::IsTouchOnUI(int id) {
  // Pointers doesn't know the mirrored finger, so the one it mirrors answers for it.
  return Pointers::IsOnUI(id < 0 ? RawEvent::kMouse : id == kOppositeFinger ? kPlayedFinger : id);
}

bool Input::IsKeyHeld(int key) {
  KeyState* state = FindKey(key);
  return state && state->held;
}
bool Input::AnyKeyWentDown() {
  return std::ranges::any_of(keys, [](const KeyState& state) { return state.wentDown; });
}
bool Input::KeyWentDown(int key) {
  KeyState* state = FindKey(key);
  return state && state->wentDown;
}
bool Input::KeyWentUp(int key) {
  KeyState* state = FindKey(key);
  return state && state->wentUp;
}

Node* Input::Selected() {
  Node* node = selected.Get();
  // An inactive node is not forgotten: it counts again once it is active.
  return node && node->IsActive() ? node : nullptr;
}

void Input::Select(Node* node) {
  Node* before = selected.Get();
  if (before == node) return;
  // Set before anyone is told, so that callbacks already find the new selection.
  selected = node;
  auto tell = [](Node* whom, void (HandlesSelection::*what)()) {
    if (!whom) return;
    auto components = whom->Components();
    for (Component* component : components) {
      auto* handler = component->IsActive() ? dynamic_cast<HandlesSelection*>(component) : nullptr;
      if (handler) Guard(component->GetType().Name(), [&] { (handler->*what)(); });
    }
  };
  tell(before, &HandlesSelection::OnDeselect);
  // OnDeselect may have selected something else, and then this node must not be told that it is
  // selected.
  if (selected == node) tell(node, &HandlesSelection::OnSelect);
}

Input::Motion Input::Acceleration() {
  Motion motion;
  if (IsKeyHeld(kShakeKey)) motion.x = Clock::FrameCount() % 2 ? 2.f : -2.f;
  return motion;
}

// Tells nobody: pressed widgets get no release, and the selected node no OnDeselect.
void Input::Clear() {
  queue.clear();
  touches.clear();
  keys.clear();
  for (Switch& state : buttons) state = {};
  mouse = {};
  selected = nullptr;
  playingFingers = cancelled = false;
  Pointers::Clear();
  RawInput::Clear();
}

}  // namespace engine
