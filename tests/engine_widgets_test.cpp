// Widgets as a player meets them: by finger, wheel and keys.
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/input/input.h"
#include "engine/widgets/button.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"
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
  EXPECT_NEAR(held, 55, 1) << "the content goes with the finger, once it is a drag";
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
  auto turn = [&](float notches) {
    RawEvent event;
    event.kind = RawEvent::Wheel;
    event.at = Stage::ScreenSize() / 2;
    event.wheel = {0, notches};
    RawInput::Push(event);
    Frames(1);
    return Find("rows")->Position().y;
  };
  EXPECT_NEAR(turn(-1), 60, 0.01f);
  EXPECT_NEAR(turn(-1), 100, 0.01f);
  EXPECT_NEAR(turn(5), 0, 0.01f);
}
