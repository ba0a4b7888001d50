/*
 * Plays a screen as a player would, one fixed step of 1/30 second at a time. Input is pushed as
 * raw events, and a frame follows each, so that the stage has dealt with one before the next
 * comes. Time passes only through Frames, which calls the hooks that fixtures can override. Nodes
 * are looked up in the panel opened last and then on the whole stage, and taps on a node go
 * through VisibleCentre, which fails the test if a finger could not reach it. The window outlives
 * a test; the stage is cleared after each.
 */
#include "tests/kit/kit.h"

#include <SDL.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <regex>

#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/draw/walk.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/input/raw.h"
#include "engine/resource/resource.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "places.h"

namespace kit {

using namespace engine;

static void OpenWindow() {
  // SCREEN=1024x768 shows the pictures of another device; places in tests are those of 1280x720.
  Vec2 size{1280, 720};
  // A part that cannot be read keeps its default: SCREEN=1024 gives 1024x720.
  if (const char* screen = std::getenv("SCREEN")) std::sscanf(screen, "%fx%f", &size.x, &size.y);
  // A test may have resized or closed it.
  if (Window::IsOpen() && Window::Size() == size && !Window::IsClosing()) return;
  Window::Open({"tests", size, false, false});
}

ScreenTest::ScreenTest() {
  OpenWindow();
  // Drops input left over from the test before, such as a finger still down.
  Input::Clear();
  ui = Node::Make("ui");
  // Anchored to both corners, so the root spans the screen whatever its size.
  ui->SetAnchors({0, 0}, {1, 1});
  Stage::Place(ui);
}

ScreenTest::~ScreenTest() {
  Stage::Clear();
}

// --- opening ---

Node* ScreenTest::Open(std::string_view path) {
  Ref<Template> seed = Load<Template>(path);
  // When the template is missing, the panel becomes null too, and later lookups go to the whole
  // stage instead of the panel opened before.
  panel_ = seed ? seed->Copy(ui) : nullptr;
  if (!panel_) ADD_FAILURE() << "no template " << path;
  Frames(1);
  return panel_.Get();
}

Node* ScreenTest::OpenText(std::string_view text) {
  auto seed = New<Template>();
  seed->text = std::string(text);
  panel_ = seed->Copy(ui);
  Frames(1);
  return panel_.Get();
}

// --- finding ---

Node* ScreenTest::TryFind(std::string_view path) {
  Node* found = panel_ ? panel_->FindDeep(path) : nullptr;
  // The panel's own name is tried after what lies below it, and before the rest of the stage.
  if (!found && panel_ && panel_->Name() == path) found = panel_.Get();
  return found ? found : Stage::Find(path);
}

Node* ScreenTest::Find(std::string_view path) {
  Node* found = TryFind(path);
  if (!found) ADD_FAILURE() << "nothing is called " << path;
  return found;
}

Node* ScreenTest::In(std::string_view panel, std::string_view name) {
  Node* above = Find(panel);
  Node* found = above ? above->FindDeep(name) : nullptr;
  // Silent when the panel itself is missing, because Find has reported that already.
  if (above && !found) ADD_FAILURE() << panel << " has no " << name;
  return found;
}

bool ScreenTest::Shows(std::string_view panel, std::string_view name) {
  Node* above = TryFind(panel);
  Node* found = above ? above->FindDeep(name) : nullptr;
  return found && found->IsActive();
}

Rect ScreenTest::OnScreen(Node* node) {
  Vec2 screen = Stage::ScreenSize();
  // The world's origin is the middle of the screen: at 1280x720 the visible part begins at -640,
  // -360. Masks on the way up then cut it further; one on the node itself does not count.
  Rect seen = node->WorldRect().Intersect({-screen.x / 2, -screen.y / 2, screen.x, screen.y});
  for (Node* above = node->Parent(); above; above = above->Parent()) {
    if (above->Get<Mask>()) seen = seen.Intersect(above->WorldRect());
  }
  return seen;
}

bool ScreenTest::Sees(std::string_view path) {
  Node* node = TryFind(path);
  if (!node || !node->IsActive() || CanvasGroup::AlphaOf(node) <= 0) return false;
  Rect seen = OnScreen(node);
  return seen.w > 0 && seen.h > 0;
}

std::string ScreenTest::TextOf(std::string_view path) {
  auto* text = Get<Text>(path);
  return text ? text->GetText().str() : std::string();
}

std::vector<std::string> ScreenTest::Texts(std::string_view path) {
  // An empty path means the panel opened last, or the root when there is none.
  Node* node = path.empty() ? (panel_ ? panel_.Get() : ui) : Find(path);
  std::vector<std::string> texts;
  if (!node) return texts;
  for (auto* text : node->GetAllBelow<Text>()) {
    if (!text->GetText().IsEmpty()) texts.push_back(text->GetText().str());
  }
  return texts;
}

std::string Plain(const std::vector<std::string>& texts) {
  static const std::regex colours("<[^>]*>"), breaks("[ \\r\\n]+"),
      times("(\\d{4}-\\d\\d-\\d\\d )?\\d+:\\d\\d(:\\d\\d)?");
  std::string line;
  for (const std::string& text : texts) line += (line.empty() ? "" : "|") + text;
  // Tags go first, then runs of blanks and line breaks shrink to one space, and times come last,
  // so that a date and a time on two lines match as one. "<b>Bag</b>", "3  /6" and "12:05:09" give
  // "Bag|3 /6|…".
  line = std::regex_replace(line, colours, "");
  return std::regex_replace(std::regex_replace(line, breaks, " "), times, "…");
}

// --- the player's hands ---

static Vec2 ToPointer(Vec2 world) {
  // From the middle of the screen to its corner: at 1280x720 the world's 0, 0 is the pointer's
  // 640, 360.
  return world + Stage::ScreenSize() / 2;
}

static void PushPointer(RawEvent::Kind kind, Vec2 world, int finger) {
  RawEvent event;
  event.kind = kind;
  event.pointer = finger;
  event.at = ToPointer(world);
  RawInput::Push(event);
}

Vec2 ScreenTest::VisibleCentre(Node* node) {
  Rect seen = OnScreen(node);
  if (!node->IsActive())
    ADD_FAILURE() << node->Name().c_str() << " is switched off";
  else if (seen.w <= 0 || seen.h <= 0)
    ADD_FAILURE() << node->Name().c_str() << " is not on the screen";
  Vec2 centre = seen.Centre();
  // The graphic hit may lie below the node, like a button's picture, or above it, like the button
  // round a label. Anything else covers it. The failures do not stop the test, and the centre is
  // returned all the same.
  Graphic* hit = GraphicAt(centre);
  if (!hit) {
    ADD_FAILURE() << node->Name().c_str() << " catches no touch";
  } else if (!hit->Owner().IsBelow(node) && !node->IsBelow(&hit->Owner())) {
    ADD_FAILURE() << node->Name().c_str() << " is covered by " << hit->Owner().Name().c_str();
  }
  return centre;
}

void ScreenTest::Down(Vec2 world, int finger) {
  PushPointer(RawEvent::Down, world, finger);
  Frames(1);
}
void ScreenTest::Move(Vec2 world, int finger) {
  PushPointer(RawEvent::Move, world, finger);
  Frames(1);
}
void ScreenTest::Up(Vec2 world, int finger) {
  PushPointer(RawEvent::Up, world, finger);
  Frames(1);
}

void ScreenTest::LoseFocus() {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  SDL_PushEvent(&event);
  // Read at once, so that the loss of focus is known before the next frame runs.
  Window::ReadEvents();
  Frames(1);
}

void ScreenTest::TapAt(Vec2 world) {
  // Press and release fall in separate frames, so a tap takes two.
  Down(world);
  Up(world);
}
void ScreenTest::Tap(Node* node) {
  if (node) TapAt(VisibleCentre(node));
}
void ScreenTest::Tap(std::string_view path) {
  Tap(Find(path));
}

void ScreenTest::Press(std::string_view panel, std::string_view button) {
  constexpr float kSlide = 0.4f;
  Wait(kSlide);
  Tap(In(panel, button));
  Wait(kSlide);
}

void ScreenTest::DoubleTap(std::string_view path, float apart) {
  Node* node = Find(path);
  if (!node) return;
  // Found and checked once; the first tap may bring something else to this spot, and the second
  // must still land there.
  Vec2 centre = VisibleCentre(node);
  TapAt(centre);
  Wait(apart);
  TapAt(centre);
}

void ScreenTest::Hold(std::string_view path, float seconds) {
  Node* node = Find(path);
  if (!node) return;
  Vec2 centre = VisibleCentre(node);
  Down(centre);
  Wait(seconds);
  Up(centre);
}

void ScreenTest::DragAt(Vec2 from, Vec2 to, int finger) {
  constexpr int kSteps = 6;
  Down(from, finger);
  // The last step reaches the end before the finger lifts: from 0 to 60 it passes 10, 20 and so on
  // up to 60.
  for (int i = 1; i <= kSteps; ++i) Move(Lerp(from, to, float(i) / kSteps), finger);
  Up(to, finger);
}
void ScreenTest::Drag(std::string_view from, Vec2 way) {
  if (Node* node = Find(from)) {
    Vec2 start = VisibleCentre(node);
    DragAt(start, start + way);
  }
}
void ScreenTest::Drag(std::string_view from, std::string_view to) {
  Node *source = Find(from), *target = Find(to);
  // Only the source must be open to touch; the target may be covered or catch nothing.
  if (source && target) DragAt(VisibleCentre(source), OnScreen(target).Centre());
}

void ScreenTest::TurnWheel(float notches, Vec2 world) {
  RawEvent event;
  event.kind = RawEvent::Wheel;
  event.at = ToPointer(world);
  event.wheel = {0, notches};
  RawInput::Push(event);
  Frames(1);
}

void ScreenTest::Type(std::string_view text) {
  RawEvent event;
  event.kind = RawEvent::TextInput;
  event.text = text;
  RawInput::Push(event);
  Frames(1);
}
void ScreenTest::TypeInto(std::string_view path, std::string_view text) {
  Tap(path);
  Type(text);
}

void ScreenTest::Press(int key, bool control) {
  // Down and up get a frame each, so that the key is seen as held in between.
  for (auto kind : {RawEvent::KeyDown, RawEvent::KeyUp}) {
    RawEvent event;
    event.kind = kind;
    event.key = key;
    event.control = control;
    RawInput::Push(event);
    Frames(1);
  }
}

// --- time ---

void ScreenTest::Frames(int count) {
  for (int i = 0; i < count; ++i) {
    BeforeFrame();
    Stage::RunFrame(kFrame);
    AfterFrame();
  }
}
void ScreenTest::Wait(float seconds) {
  // Rounds up to whole frames: 0.05 seconds are one and a half, so two are run.
  Frames(int(seconds / kFrame + 0.999f));
}

bool ScreenTest::WaitUntil(const std::function<bool()>& holds, float limit) {
  // Asked before the first frame, so what holds already costs no time, and once more after the
  // loop, for what the last frame brought.
  for (float waited = 0; waited < limit; waited += kFrame) {
    if (holds()) return true;
    Frames(1);
  }
  if (holds()) return true;
  ADD_FAILURE() << "it did not happen within " << limit << " seconds";
  return false;
}

std::string ScreenTest::SavePicture(std::string_view name) {
  std::filesystem::path folder = BUILD_DIR "/pictures";
  std::filesystem::create_directories(folder);
  std::string path = (folder / (std::string(name) + ".png")).string();
  Window::SavePicture(path);
  return path;
}

}  // namespace kit
