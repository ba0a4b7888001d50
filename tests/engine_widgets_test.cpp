// Widgets as a player meets them: by finger, wheel and keys.
#include <SDL.h>

#include <cmath>

#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/plain_text.h"
#include "engine/draw/text.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/widgets/button.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"
#include "tests/kit/flick.h"
#include "tests/kit/kit.h"

using namespace engine;

namespace {

class WidgetTest : public kit::ScreenTest {
 protected:
  Vec2 At(std::string_view path) { return Find(path)->WorldRect().Centre(); }
};

// Writes down what the template's events call.
class Listener : public Component {
  TYPE(Listener, Component)
  std::string heard;
  ACTION(Hear, String what) { heard += what.str() + " "; }
  ACTION(Close) { Owner().Destroy(); }
  std::string Take() { return std::exchange(heard, ""); }
};
REGISTER(Listener, "test.Listener")

}  // namespace

TEST_F(WidgetTest, AButtonIsClickedOnlyWhereItWasPressed) {
  OpenText(
      "root: Listener size=600,400\n"
      "  a: Image Button size=100,60 at=-150,0 onDown=Hear(down) onUp=Hear(up) onClick=Hear(a)\n"
      "  b: Image Button size=100,60 at=150,0 onClick=Hear(b)\n");
  auto* root = Get<Listener>("root");
  Tap("a");
  EXPECT_EQ(root->Take(), "down up a ");
  DragAt(At("a"), At("b"));
  EXPECT_EQ(root->Take(), "down up ");
  Down(At("a"));
  Move(At("b"));
  Wait(0.5f);
  EXPECT_NEAR(Get<Image>("a")->tint.r, 1, 0.01f) << "it looks pressed though the finger has left";
  Move(At("a"));
  Up(At("a"));
  EXPECT_EQ(root->Take(), "down up a ");
}

TEST_F(WidgetTest, EnterClicksTheLastButtonUntilAWindowCoversIt) {
  OpenText(
      "root: Listener size=600,400\n"
      "  a: Image Button size=100,60 onClick=Hear(a)\n"
      "  window: Image size=600,400 active=off touchable=on\n");
  auto* root = Get<Listener>("root");
  Tap("a");
  Press(kKeyEnter);
  EXPECT_EQ(root->Take(), "a a ");
  Find("window")->SetActive(true);
  Press(kKeyEnter);
  EXPECT_EQ(root->Take(), "");
}

TEST_F(WidgetTest, AButtonThatShrinksAnswersAtItsEdge) {
  OpenText(
      "root: Listener size=600,400\n"
      "  back: Image Button anchor=fill onClick=Hear(back)\n"
      "  wide: Image Button size=400,60 pressedScale=0.92 onClick=Hear(wide)\n"
      "  cover: Image active=off anchor=fill touchable=on\n");
  auto* root = Get<Listener>("root");
  for (float x : {-198.f, 198.f}) {
    Down({x, 0});
    Wait(0.2f);
    Up({x, 0});
    EXPECT_EQ(root->Take(), "wide ") << x;
    Wait(0.2f);
  }
  Down({198, 0});
  Up({260, 0});
  EXPECT_EQ(root->Take(), "") << "the finger has left it";
  Down({0, 0});
  Find("cover")->SetActive(true);
  Up({0, 0});
  EXPECT_EQ(root->Take(), "") << "something has come up meanwhile";
}

TEST_F(WidgetTest, ASwitchedOffButtonLetsTapsPassToWhoeverIsAbove) {
  OpenText(
      "root: Listener size=600,400\n"
      "  card: Image size=300,200 onClick=Hear(card)\n"
      "    a: Image Button size=100,60 onDown=Hear(down) onUp=Hear(up) onClick=Hear(a)\n");
  auto* root = Get<Listener>("root");
  Get<Button>("a")->SetEnabled(false);
  Tap("a");
  EXPECT_EQ(root->Take(), "card ");
  Get<Button>("a")->SetEnabled(true);
  Wait(0.4f);
  Tap("a");
  EXPECT_EQ(root->Take(), "down up a ");
}

TEST_F(WidgetTest, OfTwoTapsTheSecondMeansWhatLayThereAtTheFirst) {
  OpenText(
      "root: Listener size=600,400\n"
      "  left: Image Button size=60,60 at=-30,-120 onClick=Hear(left)\n"
      "  right: Image Button size=60,60 at=30,-120 onClick=Hear(right)\n"
      "  below: Image Button size=100,60 onDown=Hear(pressed) onClick=Hear(below)\n"
      "  window: Image Button size=300,60 onClick=Hear(window)\n");
  auto* root = Get<Listener>("root");
  Node *below = Find("below"), *window = Find("window");
  auto isCancelled = [&](Vec2 at) {  // as the ground asks
    Down(at);
    Up(at);
    return Input::WasPointerCancelled();
  };
  const struct {
    const char* why;
    std::function<void()> change;  // by the first tap
    float apart;
    Vec2 to;  // from the first to the second
    const char* heard;
  } cases[] = {
      {"it has closed", [&] { window->SetActive(false); }, 0.2f, {}, "window "},
      {"who taps on means it", [&] { window->SetActive(false); }, 0.4f, {}, "window pressed below "},
      {"another spot", [&] { window->SetActive(false); }, 0.1f, {45, 0}, "window pressed below "},
      {"the same is tapped on and on", [] {}, 0.1f, {}, "window window "},
      {"it has moved on a little", [&] { window->SetPosition({0, 50}); }, 0.1f, {0, 30}, "window window "},
      {"nothing lies there any more",
       [&] { window->SetActive(false), below->SetActive(false); },
       0.2f,
       {},
       "window "},
  };
  for (const auto& [why, change, apart, to, heard] : cases) {
    SCOPED_TRACE(why);
    window->SetPosition({0, 0});
    window->SetActive(true);
    below->SetActive(true);
    Wait(1);
    EXPECT_FALSE(isCancelled({}));
    change();
    Wait(apart - 2 * kFrame);
    bool isHeard = std::string_view(heard) != "window ";
    EXPECT_EQ(isCancelled(to), !isHeard);
    EXPECT_EQ(root->Take(), heard);
  }
  // A finger that stays is heard later.
  below->SetActive(true);
  window->SetActive(true);
  Wait(1);
  TapAt({});
  window->SetActive(false);
  Down({});
  EXPECT_EQ(root->Take(), "window ");
  Wait(0.4f);
  EXPECT_EQ(root->Take(), "pressed ");
  Up({});
  EXPECT_EQ(root->Take(), "below ");
  for (float x : {-10.f, 10.f, -10.f, -10.f}) TapAt({x, -120});
  EXPECT_EQ(root->Take(), "left right left left ") << "who writes is quick";
}

// The system reports the release too late, or never.
TEST_F(WidgetTest, WhatIsHeldWhenTheWindowLosesTheFocusIsLetGo) {
  OpenText(
      "root: Listener size=600,400\n"
      "  a: Image Button size=100,60 onDown=Hear(down) onUp=Hear(up) onClick=Hear(a)\n"
      "  picked: Image size=60,60 at=-200,0 touchable=on onBeginDrag=Hear(begin) onEndDrag=Hear(end)\n"
      "  goal: Image size=60,60 at=200,0 touchable=on onDrop=Hear(drop)\n");
  auto* root = Get<Listener>("root");
  for (int finger : {0, kMouse}) {
    Down(At("a"), finger);
    LoseFocus();
    EXPECT_EQ(root->Take(), "down up ") << finger;
    EXPECT_FALSE(Input::IsPointerHeld()) << finger;
    LoseFocus();
    Move(At("a") + Vec2{20, 0}, finger);
    Up(At("a"), finger);
    EXPECT_FALSE(Input::PointerWentUp()) << finger;
    EXPECT_EQ(root->Take(), "") << finger;

    Down(At("picked"), finger);
    Move(At("goal"), finger);
    LoseFocus();
    EXPECT_EQ(root->Take(), "begin end ") << finger;
    Down(At("picked"), finger);
    Move(At("goal"), finger);
    Up(At("goal"), finger);
    Down(At("a"), finger);
    Up(At("a"), finger);
    EXPECT_EQ(root->Take(), "begin drop end down up a ") << "the next ones are as ever " << finger;
  }
}

TEST_F(WidgetTest, WithControlTheMousePlaysTwoFingersButPressesOnce) {
  OpenText(
      "root: Listener size=600,400\n"
      "  a: Image Button size=100,60 at=-200,0 onClick=Hear(a)\n"
      "  b: Image Button size=100,60 at=200,0 onClick=Hear(b)\n");
  auto click = [&](Uint32 kind) {
    SDL_Event event{};
    event.type = kind;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = event.button.y = 1;
    SDL_PushEvent(&event);
    Window::ReadEvents();
    RawEvent raw;
    ASSERT_TRUE(RawInput::Next(raw));
    EXPECT_EQ(raw.at, (Vec2{Stage::ScreenSize().x, 0}))
        << "the lower right corner: without a display the window is one part wide and high";
    raw.at = At("a") + Stage::ScreenSize() / 2;
    RawInput::Push(raw);
    Frames();
  };
  SDL_SetModState(KMOD_LCTRL);
  click(SDL_MOUSEBUTTONDOWN);
  SDL_SetModState(KMOD_NONE);
  ASSERT_EQ(Input::Touches().size(), 2u);
  EXPECT_EQ(Input::Touches()[1].position - Stage::ScreenSize() / 2, At("b"));
  click(SDL_MOUSEBUTTONUP);
  EXPECT_EQ(Get<Listener>("root")->Take(), "a ");
}

TEST_F(WidgetTest, AGamePadIsFoundWhileTheGameRuns) {
  Frames();
  EXPECT_FALSE(Pad::IsHeld(Pad::South));
  int place = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                        SDL_CONTROLLER_BUTTON_MAX, 0);
  ASSERT_GE(place, 0) << SDL_GetError();
  SDL_Joystick* device = SDL_JoystickOpen(place);
  SDL_JoystickSetVirtualButton(device, SDL_CONTROLLER_BUTTON_A, 1);
  SDL_JoystickSetVirtualAxis(device, SDL_CONTROLLER_AXIS_LEFTY, -32768);
  SDL_JoystickSetVirtualAxis(device, SDL_CONTROLLER_AXIS_LEFTX, 2000);  // not quite at rest
  WaitUntil([] { return Pad::WentDown(Pad::South); });
  EXPECT_EQ(Pad::Stick(), (Vec2{0, 1}));
  SDL_JoystickSetVirtualButton(device, SDL_CONTROLLER_BUTTON_A, 0);
  Frames();
  EXPECT_TRUE(Pad::WentUp(Pad::South));
  SDL_JoystickClose(device);
  SDL_JoystickDetachVirtual(place);
  Frames();
  EXPECT_EQ(Pad::Stick(), Vec2{});
}

TEST_F(WidgetTest, AButtonThatIsLockedHiddenOrCoveredDoesNotAnswer) {
  OpenText(
      "root: Listener size=600,400\n"
      "  group: CanvasGroup\n"
      "    inner: CanvasGroup\n"
      "      a: Image Button size=100,60 onClick=Hear(a)\n"
      "  veil: Image size=600,400 touchable=on active=off\n");
  auto* root = Get<Listener>("root");
  auto* button = Get<Button>("a");
  auto* group = Get<CanvasGroup>("group");
  Vec2 at = At("a");
  struct {
    const char* why;
    std::function<void(bool)> block;
  } cases[] = {
      {"locked", [&](bool on) { button->interactable = !on; }},
      {"its panel is locked", [&](bool on) { group->interactable = !on; }},
      {"touches pass through its panel", [&](bool on) { group->blocksTouches = !on; }},
      {"hidden", [&](bool on) { Find("group")->SetActive(!on); }},
      {"covered", [&](bool on) { Find("veil")->SetActive(on); }},
  };
  for (auto& [why, block] : cases) {
    block(true);
    TapAt(at);
    EXPECT_EQ(root->Take(), "") << why;
    Wait(0.2f);
    EXPECT_EQ(Get<Image>("a")->tint.a < 0.9f, !button->interactable) << why << ", and looks like it";
    block(false);
    TapAt(at);
    EXPECT_EQ(root->Take(), "a ") << "no longer " << why;
    Down(at);
    block(true);
    Up(at);
    EXPECT_EQ(root->Take(), "") << why << " while a finger was on it";
    block(false);
  }
}

TEST_F(WidgetTest, AButtonMayCloseItsOwnPanel) {
  OpenText("root: Listener size=600,400\n  a: Image Button size=100,60 onClick=Close\n");
  int after = 0;
  Get<Button>("a")->onClick.Add([&] { ++after; });
  DoubleTap("a");
  EXPECT_EQ(after, 1);
  EXPECT_FALSE(TryFind("a"));
}

TEST_F(WidgetTest, ADoubleTapIsHeardOnce) {
  OpenText(
      "root: Listener size=600,400\n  a: Image Button size=100,60\n  veil: Image size=100,60 touchable=on\n");
  int heard = 0;
  auto* button = Get<Button>("a");
  button->onClick.Add([&] { heard += !Input::IsDoubleTap(); });
  Node* veil = Find("veil");
  Vec2 at = veil->WorldRect().Centre();
  auto tap = [&](int times, float apart) {
    for (int i = 0; i < times; ++i) {
      TapAt(at);
      Wait(apart - 2 * kFrame);
    }
    return std::exchange(heard, 0);
  };
  EXPECT_EQ(tap(1, 0.2f), 0) << "something covers it";
  veil->SetActive(false);
  EXPECT_EQ(tap(1, 1), 0) << "it came below the finger";
  EXPECT_EQ(tap(2, 0.2f), 1);
  Wait(1);
  EXPECT_EQ(tap(6, 0.2f), 3) << "who taps on and on is heard now and then";
  Wait(1);
  EXPECT_EQ(tap(3, 0.4f), 3) << "he isn't in a hurry";
  tap(1, 0.1f);
  for (int i = 0; i < 2; ++i) button->onClick();
  EXPECT_EQ(heard, 2) << "nobody has tapped";
}

TEST_F(WidgetTest, ANeighbourIsTappedAsQuicklyAsOneLikes) {
  OpenText(
      "root: Listener Image Button size=600,400 onClick=Hear(root)\n"
      "  a: Image Button size=30,30 at=-15,0 onClick=Hear(a)\n"
      "  b: Image Button size=30,30 at=15,0 onClick=Hear(b)\n"
      "  c: Image Button size=30,30 at=-15,0 active=off onClick=Hear(c)\n"
      "  d: Image Button size=30,30 at=15,0 active=off onClick=Hear(d)\n");
  auto show = [&](std::string_view shown) {
    for (const char* name : {"a", "b", "c", "d"}) Find(name)->SetActive(shown.find(name) != shown.npos);
  };
  std::string_view next;
  Get<Button>("a")->onClick.Add([&] { show(next); });
  struct {
    const char* shown;
    Vec2 second;
    const char* heard;
  } const cases[] = {{"cb", {15, 0}, "a b "},
                     {"cd", {15, 0}, "a "},    // d has come since
                     {"b", {-15, 20}, "a "}};  // what they all lie on isn't meant
  for (auto& each : cases) {
    show("ab");
    next = each.shown;
    TapAt({-15, 0});
    TapAt(each.second);
    EXPECT_EQ(Get<Listener>("root")->Take(), each.heard);
    Wait(1);
  }
}

TEST_F(WidgetTest, TogglesOfAGroupSwitchEachOtherOff) {
  OpenText(
      "root: Listener ToggleGroup size=600,400\n"
      "  a: Image Toggle size=80,60 at=-200,0 isOn=on onChange=Hear(a)\n    mark: size=9,9\n"
      "  b: Image Toggle size=80,60 onChange=Hear(b) onClick=Hear(tap)\n    mark: size=9,9\n"
      "  c: Image Toggle size=80,60 at=200,0 onChange=Hear(c)\n    mark: size=9,9\n");
  auto* root = Get<Listener>("root");
  auto* group = Get<ToggleGroup>("root");
  auto marks = [&] {
    std::string shown;
    for (const char* name : {"a", "b", "c"}) shown += Find(name)->Find("mark")->IsActive() ? name : "-";
    return shown;
  };
  EXPECT_EQ(marks(), "a--");
  Tap("b");
  EXPECT_EQ(root->Take(), "a b tap ");
  EXPECT_EQ(marks(), "-b-");
  Tap("b");  // the last one stays on
  EXPECT_EQ(root->Take(), "tap ");
  EXPECT_EQ(marks(), "-b-");
  group->allowNone = true;
  Tap("b");
  EXPECT_EQ(marks(), "---");
  EXPECT_EQ(group->Active(), nullptr);
  group->allowNone = false;
  // One that was chosen while it was hidden takes its place when it is shown.
  Tap("a");
  Find("c")->SetActive(false);
  Get<Toggle>("c")->SetOn(true);
  Find("c")->SetActive(true);
  EXPECT_EQ(marks(), "--c");
}

TEST_F(WidgetTest, AnotherChoiceEndsOnlyTapsThatMeantTheOneBefore) {
  OpenText(
      "root: Listener ToggleGroup size=600,400\n"
      "  a: Image Toggle size=80,60 at=-200,150 isOn=on\n"
      "  b: Image Toggle size=80,60 at=-100,150\n"
      "  do: Image Button size=80,60 at=200,150 onClick=Hear(done)\n"
      "  list: Image ScrollView size=200,200 content=rows horizontal=off touchable=on\n"
      "    rows: size=200,800 anchor=top pivot=0.5,1\n");
  auto* root = Get<Listener>("root");
  Vec2 button = Find("do")->WorldPosition();
  for (const char* heard : {"", "done "}) {  // the second time it is chosen already
    Down(button, 1);
    Tap("b");
    Up(button, 1);
    EXPECT_EQ(root->Take(), heard);
  }
  float before = Find("rows")->WorldPosition().y;
  Down({0, 0}, 1);
  Tap("a");
  for (float y = 0; y <= 100; y += 20) Move({0, y}, 1);
  EXPECT_GT(Find("rows")->WorldPosition().y, before + 50) << "a list still follows the finger";
  Up({0, 100}, 1);
}

TEST_F(WidgetTest, ASliderFollowsTheFingerAndStopsAtItsEnds) {
  OpenText(
      "root: Listener size=600,400\n"
      "  s: Image Slider size=400,40 maxValue=10 wholeNumbers=on onChange=Hear(x)\n"
      "    fill: Image size=0,0\n    handle: Image size=20,20\n");
  auto* slider = Get<Slider>("s");
  auto* root = Get<Listener>("root");
  TapAt({100, 0});
  EXPECT_EQ(slider->Value(), 8);  // 7.5, rounded
  EXPECT_EQ(root->Take(), "x ");
  EXPECT_NEAR(Find("handle")->WorldPosition().x, 120, 0.01f);
  DragAt({120, 0}, {900, 300});
  EXPECT_EQ(slider->Value(), 10);
  EXPECT_EQ(root->Take(), "x ");
  slider->SetValue(-5);
  EXPECT_EQ(slider->Value(), 0);
  slider->maxValue = 0;  // nothing to choose
  DragAt({-100, 0}, {100, 0});
  EXPECT_EQ(slider->Value(), 0);
}

TEST_F(WidgetTest, AScrollViewMovesGlidesAndComesBack) {
  OpenText(
      "root: Listener size=600,400\n"
      "  view: Image ScrollView Mask size=300,300 horizontal=off content=rows verticalBar=../bar "
      "touchable=on\n"
      "    rows: size=300,1200 anchor=top at=0,0\n"
      "      a: Image Button size=280,60 anchor=top at=0,-200 onClick=Hear(a)\n"
      "  bar: Image Scrollbar size=20,300 at=200,0\n"
      "    handle: Image\n");
  auto* root = Get<Listener>("root");
  auto* view = Get<ScrollView>("view");
  auto place = [&] { return Find("rows")->Position().y; };
  EXPECT_EQ(view->ScrolledPart().y, 1);
  Tap("a");
  EXPECT_EQ(root->Take(), "a ");

  Down({0, -50});
  for (float y : {-30.f, -10.f, 20.f, 25.f}) Move({30, y});
  Wait(0.5f);
  float held = place();
  EXPECT_NEAR(held, 69.5f, 1) << "the content goes with the finger, once it is a drag";
  Up({30, 25});
  Wait(0.5f);
  EXPECT_EQ(root->Take(), "") << "a drag is no click";
  EXPECT_NEAR(place(), held, 2) << "a finger that rested throws nothing";

  DragAt({0, -100}, {0, 100});
  float thrown = place();
  Wait(0.2f);
  EXPECT_GT(place(), thrown + 50);
  Down({0, 0});
  float caught = place();
  Wait(0.3f);
  EXPECT_NEAR(place(), caught, 1) << "a touch stops it";
  Up({0, 0});

  view->SetScrolledPart({0, 1});
  view->StopMovement();
  Down({0, 100});
  Move({0, 0});
  Move({0, -100});
  EXPECT_LT(place(), -20);
  EXPECT_GT(place(), -150) << "it gives way less and less";
  Up({0, -100});
  Wait(1.5f);
  EXPECT_NEAR(place(), 0, 0.5f);

  DragAt(At("handle"), {200, -400});
  Wait(0.2f);
  EXPECT_NEAR(place(), 900, 0.5f);
  EXPECT_NEAR(Find("handle")->Size().y, 75, 0.5f);
}

// However few frames it takes.
TEST_F(WidgetTest, AFlickMovesAListAndThrowsIt) {
  OpenText(
      "root: Listener size=600,400\n"
      "  view: Image ScrollView Mask size=300,300 horizontal=off content=rows\n"
      "    rows: size=300,3000 anchor=top at=0,0\n"
      "      a: Image Button size=280,2900 onClick=Hear(a)\n");
  auto* view = Get<ScrollView>("view");
  for (int finger : {0, kMouse}) {
    for (int frames : {1, 2, 3}) {
      view->SetScrolledPart({0, 1});
      kit::Flick({0, -60}, {0, 60}, frames, finger);
      float moved = Find("rows")->Position().y;
      EXPECT_GE(moved, 110) << frames;
      Frames(3);
      EXPECT_GT(Find("rows")->Position().y, moved + 10) << frames;
      EXPECT_EQ(Get<Listener>("root")->Take(), "") << "a row heard a tap";
      view->StopMovement();
    }
  }
}

TEST_F(WidgetTest, ATapThatStopsAListPressesNothing) {
  OpenText(
      "root: Listener size=600,400\n"
      "  view: Image ScrollView Mask size=300,300 horizontal=off content=rows touchable=on\n"
      "    rows: Image Button size=300,9000 anchor=top onDown=Hear(down) onClick=Hear(hit)\n");
  auto* root = Get<Listener>("root");
  auto* view = Get<ScrollView>("view");
  DragAt({0, -100}, {0, 100});
  Frames(5);
  root->Take();
  TapAt({});
  EXPECT_EQ(root->Take(), "");
  EXPECT_EQ(view->velocity, Vec2{});
  TapAt({});
  EXPECT_EQ(root->Take(), "down hit ");
  view->velocity = {0, 40};
  TapAt({});
  EXPECT_EQ(root->Take(), "down hit ") << "that can hardly be seen";
  view->velocity = {0, 400};
  float before = Find("rows")->Position().y;
  DragAt({0, -100}, {0, 100});
  EXPECT_GT(Find("rows")->Position().y, before + 150) << "the next push";
}

TEST_F(WidgetTest, ASecondFingerDoesNotMakeAScrollViewJump) {
  OpenText(
      "root: size=600,400\n"
      "  view: Image ScrollView size=300,300 content=rows inertia=off movement=clamped\n"
      "    rows: size=300,1200 anchor=top\n");
  Down({0, -100}, 0);
  Move({0, -50}, 0);
  Move({0, -20}, 0);
  float before = Find("rows")->Position().y;
  Down({0, 100}, 1);
  Move({0, 120}, 1);
  Move({0, -10}, 0);
  EXPECT_NEAR(Find("rows")->Position().y, before + 10, 1);
  Up({0, 120}, 1);
  Move({0, 20}, 0);
  EXPECT_NEAR(Find("rows")->Position().y, before + 40, 1);
  Up({0, 20}, 0);
}

TEST_F(WidgetTest, TheWheelStopsAtTheEnds) {
  OpenText(
      "root: size=600,400\n"
      "  view: Image ScrollView size=300,300 content=rows\n"
      "    rows: size=300,400 anchor=top\n");
  auto place = [&] { return Find("rows")->Position().y; };
  TurnWheel(-1);
  EXPECT_NEAR(place(), 60, 0.01f);
  TurnWheel(-1);
  EXPECT_NEAR(place(), 100, 0.01f);
  TurnWheel(5);
  EXPECT_NEAR(place(), 0, 0.01f);
}

TEST_F(WidgetTest, TheWheelScrollsSidewaysWhereThatIsTheOnlyWay) {
  OpenText(
      "root: size=600,400\n"
      "  view: Image ScrollView size=300,300 content=map\n"
      "    map: size=400,200 anchor=left\n");
  TurnWheel(-1);
  EXPECT_NEAR(Find("map")->Position().x, -60, 0.01f);
}

TEST_F(WidgetTest, AViewInsideAnotherLeavesItTheWaysWithoutRoom) {
  OpenText(
      "root: size=600,400\n"
      "  view: Image ScrollView size=300,300 content=rows horizontal=off inertia=off\n"
      "    rows: size=300,900 anchor=top\n"
      "      icons: Image ScrollView size=200,600 content=row vertical=off inertia=off anchor=top\n"
      "        row: size=400,600 anchor=left\n");
  auto scrolled = [&] { return Vec2{Find("row")->Position().x, Find("rows")->Position().y}; };
  DragAt({0, 0}, {0, 100});
  Vec2 up = scrolled();
  EXPECT_GT(up.y, 50);
  EXPECT_EQ(up.x, 0);
  DragAt({50, 0}, {-50, 10});
  Vec2 aside = scrolled();
  EXPECT_EQ(aside.y, up.y);
  EXPECT_LT(aside.x, -50);
  TurnWheel(-1);
  EXPECT_NEAR(scrolled().y, aside.y + 60, 0.5f);
  EXPECT_EQ(scrolled().x, aside.x);
}

TEST_F(WidgetTest, TheWheelScrollsWhatHasOpenedBelowAMouseAtRest) {
  TurnWheel(-1);
  OpenText(
      "root: size=600,400\n"
      "  view: Image ScrollView size=300,300 content=rows\n"
      "    rows: size=300,400 anchor=top\n");
  TurnWheel(-1);
  EXPECT_NEAR(Find("rows")->Position().y, 60, 0.01f);
}

TEST_F(WidgetTest, AnInputFieldIsEditedLikeAnyOther) {
  OpenText(
      "root: Listener size=600,400\n"
      "  f: Image InputField size=200,50 limit=6 onSubmit=Hear(submit) onEndEdit=Hear(end)\n"
      "    label: Text size=180,40 wrap=off\n"
      "    placeholder: Text size=180,40 text=名字\n"
      "  other: Image Button size=80,50 at=0,-150\n");
  auto* root = Get<Listener>("root");
  auto* field = Get<InputField>("f");
  EXPECT_TRUE(Sees("placeholder"));
  TypeInto("f", "小火龙");
  EXPECT_FALSE(Sees("placeholder"));
  Press(kKeyBackspace);
  EXPECT_EQ(field->GetText(), "小火");
  Press(kKeyHome);
  Press(kKeyRight);
  Type("x😀");
  EXPECT_EQ(field->GetText(), "小x😀火");
  Type("ab");  // the smiley counts twice
  EXPECT_EQ(field->GetText(), "小x😀a火");
  Press(kKeyLeft);
  Press(kKeyLeft);
  Press(kKeyDelete);
  EXPECT_EQ(field->GetText(), "小xa火");
  Press('a', true);
  Type("新");
  EXPECT_EQ(field->GetText(), "新");
  EXPECT_EQ(root->Take(), "");
  Press(kKeyEnter);
  EXPECT_EQ(root->Take(), "end submit ");
  Type("不");
  EXPECT_EQ(field->GetText(), "新") << "it is not being edited";
  TypeInto("f", "的");
  Tap("other");
  EXPECT_EQ(root->Take(), "end ");
  EXPECT_EQ(TextOf("f"), "新的");
}

TEST_F(WidgetTest, EnterGoesOnFromAnInputField) {
  OpenText(
      "root: Listener size=600,400\n"
      "  name: Image InputField size=200,50 at=0,120 enterGoesTo=../line\n    label: Text size=180,40\n"
      "  line: Image InputField size=200,50 at=0,40 enterGoesTo=../send staysFocused=on onEndEdit=Hear(end)\n"
      "    label: Text size=180,40\n"
      "  send: Image Button size=80,50 at=0,-40 onClick=Hear(sent)\n"
      "  cover: Image size=600,400 touchable=on active=off\n");
  auto* root = Get<Listener>("root");
  for (int key : {kKeyTab, kKeyEnter}) {
    TypeInto("name", "小火");
    Press(key);
    Type("龙");
    EXPECT_EQ(TextOf("line"), "龙") << key;
    root->Take();
    Press(kKeyBackspace);
    Press(kKeyTab);
    EXPECT_EQ(root->Take(), "") << "a button is pressed by Enter only";
  }
  EXPECT_FALSE(Get<Button>("send")->interactable) << "there is nothing to send";
  Type("你好");
  EXPECT_EQ(TextOf("line"), "你好");
  for (int i = 0; i < 2; ++i) {
    Press(kKeyEnter);
    EXPECT_EQ(root->Take(), "end sent ");
  }
  Get<Button>("send")->onClick.Add([&] { Find("cover")->SetActive(true); });
  Press(kKeyEnter);
  Type("再见");
  EXPECT_EQ(TextOf("line"), "你好") << "something has opened above it";
  Find("cover")->SetActive(false);
  Frames();
  Type("再见");
  EXPECT_EQ(TextOf("line"), "你好再见") << "the player only had to wait";
  Press(kKeyEnter);
  TapAt({});
  Find("cover")->SetActive(false);
  Frames();
  Type("吗");
  EXPECT_EQ(TextOf("line"), "你好再见") << "it was a question, and is answered";
}

TEST_F(WidgetTest, WhatAnInputMethodHasNotFinishedIsSentToo) {
  OpenText(
      "root: Listener size=600,400\n"
      "  line: Image InputField size=200,50\n    label: Text size=180,40\n"
      "  send: Image Button size=80,50 at=0,-100\n");
  TypeInto("line", "你");
  RawEvent composing;
  composing.kind = RawEvent::Composition;
  composing.text = "hao";
  RawInput::Push(composing);
  Frames();
  Tap("send");
  EXPECT_EQ(Get<InputField>("line")->GetText(), "你hao");

  Get<InputField>("line")->password = true;  // as a keyboard on the screen may write it
  Tap("line");
  RawInput::Push(composing);
  Frames();
  EXPECT_EQ(TextOf("line"), "•••••••");
}

// As the system brings it: a key is shown to the input method, which makes 销 of each, if text is wanted as
// it comes.
static void PressWithInputMethod(char key) {
  auto isTextWanted = [] { return SDL_EventState(SDL_TEXTINPUT, SDL_QUERY) == SDL_ENABLE; };
  SDL_Event text{};
  text.type = SDL_TEXTINPUT;
  text.text.text[0] = key;
  if (isTextWanted()) {
    SDL_strlcpy(text.text.text, "销", sizeof text.text.text);
    SDL_PushEvent(&text);
    return;
  }
  SDL_Event press{};
  press.type = SDL_KEYDOWN;
  press.key.keysym.sym = key;
  if (key == '[') {  // a Spanish keyboard has it on a dead key, which is no character
    press.key.keysym.scancode = SDL_SCANCODE_LEFTBRACKET;
    press.key.keysym.sym = SDL_SCANCODE_TO_KEYCODE(SDL_SCANCODE_LEFTBRACKET);
  }
  SDL_PushEvent(&press);
  if (isTextWanted() && key >= ' ') SDL_PushEvent(&text);
}

TEST_F(WidgetTest, NoInputMethodHearsOfAPasswordOrNumber) {
  if (!PlainText::Works()) GTEST_SKIP() << "this SDL shows every key to the input method";
  OpenText(
      "root: size=600,400\n"
      "  name: Image InputField size=200,50 at=0,120\n    label: Text size=180,40\n"
      "  secret: Image InputField size=200,50 at=0,40 password=on\n    label: Text size=180,40\n"
      "  number: Image InputField size=200,50 at=0,-40 digits=on\n    label: Text size=180,40\n");
  struct {
    const char *field, *keys, *text;
  } cases[] = {{"name", "xi", "销销"},
               {"secret", "xi\bao1", "xao1"},
               {"name", "a", "销销销"},
               {"number", "1a2", "12"},
               {"secret", "![", "xao1!["}};
  for (auto& [field, keys, text] : cases) {
    Tap(field);
    for (const char* key = keys; *key; ++key) PressWithInputMethod(*key);
    Window::ReadEvents();
    Frames();
    EXPECT_EQ(Get<InputField>(field)->GetText(), text);
  }
}

TEST_F(WidgetTest, InputFieldsTakeOnlyWhatTheyAreFor) {
  OpenText(
      "root: size=600,400\n"
      "  number: Image InputField size=200,50 at=0,120 digits=on\n    label: Text size=180,40\n"
      "  secret: Image InputField size=200,50 at=0,40 password=on\n    label: Text size=180,40\n"
      "  lines: Image InputField size=200,80 at=0,-40 multiLine=on\n    label: Text size=180,80\n"
      "  locked: Image InputField size=200,50 at=0,-150 interactable=off\n    label: Text size=180,40\n");
  struct {
    const char *field, *typed, *text, *seen;
  } cases[] = {{"number", "1a２3 -4", "134", "134"},
               {"secret", "a密", "a密", "••"},
               {"lines", "a\nb\tc", "a\nbc", "a\nbc"},
               {"locked", "x", "", ""}};
  for (auto& [field, typed, text, seen] : cases) {
    TypeInto(field, typed);
    EXPECT_EQ(Get<InputField>(field)->GetText(), text) << field;
    EXPECT_EQ(TextOf(field), seen) << field;
  }
}

TEST_F(WidgetTest, ALongInputShowsTheCaretAndWhatStandsAroundIt) {
  OpenText(
      "root: size=600,400\n"
      "  f: Image InputField size=200,50\n    label: Text size=180,40 wrap=off\n");
  std::string all;
  for (int i = 10; i < 60; ++i) all += std::to_string(i);
  TypeInto("f", all);
  std::string end = TextOf("f");
  EXPECT_LT(end.size(), 30u);
  EXPECT_TRUE(all.ends_with(end));
  for (int i = 0; i < 70; ++i) Press(kKeyBackspace);
  EXPECT_EQ(TextOf("f").size(), end.size()) << "there is room for as much as before";
  Press(kKeyHome);
  EXPECT_TRUE(all.starts_with(TextOf("f")));
  EXPECT_LE(Get<Text>("f")->PreferredSize().x, 181);
  Press(kKeyEnd);
  Get<InputField>("f")->SetText("7");
  EXPECT_EQ(TextOf("f"), "7");
}

TEST_F(WidgetTest, ADropdownOpensChoosesAndCloses) {
  OpenText(
      "root: Listener size=600,400\n"
      "  d: Image Dropdown size=200,50 at=0,100 options=甲|乙|丙 onChange=Hear(x)\n"
      "    caption: Text size=180,40\n"
      "    list: VerticalGroup size=200,150 at=0,-100\n"
      "      item: Image Toggle size=200,50\n"
      "        label: Text size=180,40\n"
      "  below: Image Button size=200,50 at=0,-50 onClick=Hear(below)\n");
  auto* root = Get<Listener>("root");
  auto* dropdown = Get<Dropdown>("d");
  EXPECT_EQ(TextOf("caption"), "甲");
  auto tapRow = [&](int row) { TapAt({0, 50.f - 50.f * float(row)}); };
  Tap("d");
  EXPECT_EQ(Texts("list"), (std::vector<std::string>{"甲", "乙", "丙"}));
  tapRow(2);  // covers the button
  EXPECT_EQ(root->Take(), "x ");
  EXPECT_EQ(TextOf("caption"), "丙");
  EXPECT_FALSE(dropdown->IsOpen());
  Tap("d");
  tapRow(2);
  EXPECT_EQ(root->Take(), "") << "nothing has changed";
  Tap("d");
  TapAt({-250, 150});
  EXPECT_FALSE(dropdown->IsOpen()) << "a tap beside it closes it";
  Tap("d");
  Find("d")->SetActive(false);
  Find("d")->SetActive(true);
  EXPECT_FALSE(dropdown->IsOpen()) << "its panel was hidden meanwhile";
  Tap("d");
  dropdown->SetOptions({"丁"});
  EXPECT_EQ(TextOf("caption"), "丁");
  EXPECT_EQ(dropdown->Value(), 0);
}

// Where the children a, b, c stand: the left or upper end and the length, from the parent's.
static std::string Places(Node* parent, bool vertical) {
  std::string places;
  Rect outer = parent->WorldRect();
  for (Node* child : parent->Children()) {
    if (!child->IsActive()) continue;
    Rect rect = child->WorldRect();
    float from = vertical ? outer.Top() - rect.Top() : rect.x - outer.x;
    places += Concat(std::lround(from), "+", std::lround(vertical ? rect.h : rect.w), " ");
  }
  return places;
}

TEST_F(WidgetTest, RowsAndColumnsPlaceTheirChildren) {
  struct {
    const char *group, *places;
  } cases[] = {
      {"HorizontalGroup", "0+50 50+100 150+50 "},
      {"HorizontalGroup padding=10 spacing=5", "10+50 65+100 170+50 "},
      {"HorizontalGroup childAlign=centre", "50+50 100+100 200+50 "},
      {"HorizontalGroup childAlign=right", "100+50 150+100 250+50 "},
      {"HorizontalGroup reversed=on", "150+50 50+100 0+50 "},
      {"HorizontalGroup controlWidth=on", "0+30 30+30 60+30 "},
      {"HorizontalGroup controlWidth=on expandWidth=on spacing=30", "0+80 110+80 220+80 "},
      {"HorizontalGroup expandWidth=on", "17+50 100+100 233+50 "},
      {"VerticalGroup", "0+50 50+50 100+50 "},
      {"VerticalGroup childAlign=bottom spacing=10", "130+50 190+50 250+50 "},
      {"GridGroup cellSize=100,40 spacing=10,0", "0+100 110+100 0+100 "},
      {"GridGroup cellSize=90,40 columns=3 fromRight=on", "180+90 90+90 0+90 "},
  };
  for (auto& [group, places] : cases) {
    Node* root = OpenText(Concat("root: ", group, " size=300,300\n",
                                 "  a: LayoutElement size=50,50 preferredSize=30,30\n"
                                 "  b: LayoutElement size=100,50 preferredSize=30,30\n"
                                 "  c: LayoutElement size=50,50 preferredSize=30,30\n"));
    EXPECT_EQ(Places(root, group[0] == 'V'), places) << group;
    root->DestroyNow();
  }
}

TEST_F(WidgetTest, ANarrowerGridHasMoreRows) {
  Node* root = OpenText("root: GridGroup size=300,300 cellSize=100,40\n  a:\n  b:\n  c:\n");
  Frames();
  EXPECT_EQ(Places(root, true), "0+40 0+40 0+40 ");
  root->SetSize({150, 300});
  Frames();
  EXPECT_EQ(Places(root, true), "0+40 40+40 80+40 ");
}

TEST_F(WidgetTest, LayoutFollowsEveryChange) {
  Node* root = OpenText(
      "root: HorizontalGroup size=300,300 controlWidth=on\n"
      "  a: LayoutElement preferredSize=50,50\n"
      "  b: LayoutElement preferredSize=100,50\n"
      "  c: LayoutElement preferredSize=50,50\n");
  auto* group = Get<HorizontalGroup>("root");
  auto* b = Get<LayoutElement>("b");
  struct {
    const char* what;
    std::function<void()> change;
    const char* places;
  } steps[] = {
      {"at first", [] {}, "0+50 50+100 150+50 "},
      {"spacing", [&] { group->spacing = 10; }, "0+50 60+100 170+50 "},
      {"padding", [&] { group->padding.left = 10; }, "10+50 70+100 180+50 "},
      {"a wish", [&] { b->preferredSize.x = 60; }, "10+50 70+60 140+50 "},
      {"a share", [&] { b->flexible.x = 1; }, "10+50 70+170 250+50 "},
      {"the group's size", [&] { root->SetSize({280, 300}); }, "10+50 70+150 230+50 "},
      {"hidden", [&] { Find("b")->SetActive(false); }, "10+50 70+50 "},
      {"shown", [&] { Find("b")->SetActive(true); }, "10+50 70+150 230+50 "},
      {"order", [&] { Find("c")->MoveToBack(); }, "10+50 70+50 130+150 "},
      {"left out", [&] { b->ignoreLayout = true; }, "10+50 70+50 130+150 "},
      {"removed", [&] { Find("c")->Destroy(); }, "10+50 130+150 "},
  };
  for (auto& [what, change, places] : steps) {
    change();
    Frames(1);
    EXPECT_EQ(Places(root, false), places) << what;
  }
  b->ignoreLayout = false;
  Frames(1);
  EXPECT_EQ(Places(root, false), "10+50 70+210 ");
}

TEST_F(WidgetTest, ABoxGrowsWithItsText) {
  OpenText(
      "root: VerticalGroup FitContent size=300,50 anchor=top padding=10 controlWidth=on controlHeight=on "
      "expandWidth=on\n"
      "  text: Text fontSize=20\n");
  Node* root = Find("root");
  auto* text = Get<Text>("text");
  text->SetText("一行");
  Frames(1);
  float one = root->Size().y;
  text->SetText("很长的一段话，一行里放不下，所以要写成好几行，盒子也跟着变高。");
  Frames(1);
  EXPECT_GT(root->Size().y, one + 30);
  EXPECT_NEAR(root->Size().y, text->PreferredSize().y + 20, 1);
  EXPECT_NEAR(text->Owner().Size().x, 280, 0.01f);
}
