/*
 * Translates SDL's events into RawEvents and queues them with RawInput. TranslateEvent makes one
 * RawEvent of an event it handles, or two where a missed press has to be made up; window events,
 * mouse events made from touches and unknown types end there without a push. Mouse and finger
 * places both pass through ToLogical, so later code sees one coordinate system. Two things are
 * kept between calls: the fingers' numbers, and whether SDL still believes in a left press that
 * ended elsewhere.
 */
#include "engine/draw/window_events.h"

#include <SDL.h>

#include <utility>
#include <vector>

#include "engine/draw/plain_text.h"
#include "engine/input/raw.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

// Parts of the window, from its upper left corner, to logical pixels from the lower left one.
Vec2 ToLogical(float x, float y) {
  // SDL counts y downwards: 0.25 from the top becomes 0.75 of the screen's height from the bottom.
  return Vec2{x, 1 - y} * Stage::ScreenSize();
}

Vec2 MousePlace(SDL_Window* window, int x, int y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(window, &width, &height);
  // Both are in window units, so the ratio holds at any pixel density: x 200 in a window 800 wide
  // is 0.25.
  return ToLogical(float(x) / float(width), float(y) / float(height));
}

// On a Mac the GUI modifier is the Command key, which counts as Control here.
constexpr int kControl = KMOD_CTRL | KMOD_GUI;

// Fingers on the screen, by their number; 0 marks a free one.
std::vector<SDL_FingerID> fingers;

// Gives a finger the lowest free number until it is lifted. Ids are stored one higher, so that id
// 0 isn't taken for a free slot: with {5, 0, 9} stored, a new id 7 goes into slot 1 as 8. A lifted
// finger still gets its number for this last event, while the slot becomes free.
int FingerNumber(SDL_FingerID id, bool lifted) {
  size_t number = 0;
  while (number < fingers.size() && fingers[number] != id + 1) ++number;
  if (number == fingers.size()) {
    for (number = 0; number < fingers.size() && fingers[number] != 0;) ++number;
    if (number == fingers.size()) fingers.push_back(0);
    fingers[number] = id + 1;
  }
  if (lifted) fingers[number] = 0;
  return int(number);
}

int KeyOf(SDL_Keycode code) {
  // Escape is below 128 and would pass for its own character further down, so it must be caught
  // here.
  switch (code) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
      return kKeyBack;
    case SDLK_KP_ENTER:
      return kKeyEnter;
    case SDLK_LEFT:
      return kKeyLeft;
    case SDLK_RIGHT:
      return kKeyRight;
    case SDLK_UP:
      return kKeyUp;
    case SDLK_DOWN:
      return kKeyDown;
    case SDLK_HOME:
      return kKeyHome;
    case SDLK_END:
      return kKeyEnd;
    case SDLK_PAGEUP:
      return kKeyPageUp;
    case SDLK_PAGEDOWN:
      return kKeyPageDown;
  }
  // SDL numbers F1 to F12 consecutively: F3 becomes kKeyF1 + 2.
  if (code >= SDLK_F1 && code <= SDLK_F12) return kKeyF1 + (code - SDLK_F1);
  return code > 0 && code < 128 ? code : int(kKeyOther);  // the rest are their own characters
}

// The left button was let go while another window had the focus. SDL takes the next press for the same one,
// and reports only its release.
bool isPressMissed = false;

bool WasLetGoElsewhere() {
  constexpr uint32_t kLeft = SDL_BUTTON_LMASK;
  return SDL_GetMouseState(nullptr, nullptr) & kLeft && !(SDL_GetGlobalMouseState(nullptr, nullptr) & kLeft);
}

int ButtonOf(int button) {
  return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2;
}

}  // namespace

void TranslateEvent(const SDL_Event& event, SDL_Window* window) {
  RawEvent raw;
  switch (event.type == PlainText::EventType() ? uint32_t(SDL_TEXTINPUT) : event.type) {
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) isPressMissed = WasLetGoElsewhere();
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID) return;  // the finger has its own events
      raw.kind = event.type == SDL_MOUSEBUTTONDOWN ? RawEvent::Down : RawEvent::Up;
      raw.button = ButtonOf(event.button.button);
      // SDL's mouse events carry no modifiers, unlike its key events, so the present state is
      // asked.
      raw.control = SDL_GetModState() & kControl;
      raw.at = MousePlace(window, event.button.x, event.button.y);
      // The next event of the left button settles the matter. A release gets its missing press at
      // the same place, pushed ahead of it; a press needs none. Other buttons stop at the first
      // test and leave the flag as it is.
      if (raw.button == 0 && std::exchange(isPressMissed, false) && raw.kind == RawEvent::Up) {
        RawEvent press = raw;
        press.kind = RawEvent::Down;
        RawInput::Push(std::move(press));
      }
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      raw.at = MousePlace(window, event.motion.x, event.motion.y);
      break;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      raw.kind = RawEvent::Wheel;
      raw.at = MousePlace(window, x, y);
      raw.wheel = {event.wheel.preciseX, event.wheel.preciseY};
      if (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED) raw.wheel = -raw.wheel;
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      raw.kind = event.type == SDL_FINGERDOWN ? RawEvent::Down
                 : event.type == SDL_FINGERUP ? RawEvent::Up
                                              : RawEvent::Move;
      raw.pointer = FingerNumber(event.tfinger.fingerId, event.type == SDL_FINGERUP);
      raw.at = ToLogical(event.tfinger.x, event.tfinger.y);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      raw.kind = event.type == SDL_KEYDOWN ? RawEvent::KeyDown : RawEvent::KeyUp;
      raw.key = KeyOf(event.key.keysym.sym);
      raw.repeat = event.key.repeat != 0;
      raw.shift = event.key.keysym.mod & KMOD_SHIFT;
      raw.control = event.key.keysym.mod & kControl;
      break;
    case SDL_TEXTINPUT:
      raw.kind = RawEvent::TextInput;
      raw.text = event.text.text;
      break;
    case SDL_TEXTEDITING:
      raw.kind = RawEvent::Composition;
      raw.text = event.edit.text;
      break;
    case SDL_TEXTEDITING_EXT:  // a long one; its text is ours to free
      raw.kind = RawEvent::Composition;
      raw.text = event.editExt.text;
      SDL_free(event.editExt.text);
      break;
    default:
      return;
  }
  RawInput::Push(std::move(raw));
}

}  // namespace engine
