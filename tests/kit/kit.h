// Tests of screens, without a display and with a clock of their own.
//
//   class BagTest : public kit::ScreenTest {};
//
//   TEST_F(BagTest, SellsWhatIsChosen) {
//     auto* bag = Open<Bag>("UI/Bag/Bag.prefab");
//     Tap("物品/1");
//     Tap("确定");
//     WaitUntil([&] { return bag->sold; });
//     EXPECT_EQ(TextOf("金币"), "100");
//   }
//
// Widgets are named by path or by name, below the panel opened last, else anywhere. A tap is a finger at the
// widget's visible centre; it fails the test when something covers it. Any error line in the log fails the
// test, unless ExpectError announced it (kit/watch.h).
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/input/raw.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "kit/watch.h"

namespace kit {

// What a client has beside content/, below its packages; none unless a test fills one.
inline std::string clientFolder;

// Texts in one line, without colours, dates and running times: "背包|3/6".
std::string Plain(const std::vector<std::string>& texts);

class ScreenTest : public testing::Test {
 protected:
  ScreenTest();
  ~ScreenTest() override;

  // --- opening ---
  engine::Node* ui;                           // the panel root, as large as the screen
  engine::Node* Open(std::string_view path);  // a template of content/, copied below `ui`
  // The same from a text in the template's format.
  engine::Node* OpenText(std::string_view text);
  template <class T>
  T* Open(std::string_view path) {
    engine::Node* node = Open(path);
    return node ? node->GetBelow<T>(engine::Node::Which::All) : nullptr;
  }

  // --- finding ---
  engine::Node* Find(std::string_view path);     // fails the test when it is missing
  engine::Node* TryFind(std::string_view path);  // none when it is missing
  template <class T>
  T* Get(std::string_view path) {
    engine::Node* node = Find(path);
    T* found = node ? node->GetBelow<T>(engine::Node::Which::All) : nullptr;
    if (node && !found) ADD_FAILURE() << path << " has no such component";
    return found;
  }
  engine::Node* In(std::string_view panel, std::string_view name);  // the same, however deep in that panel
  bool Shows(std::string_view panel, std::string_view name);        // it is there and switched on
  bool Sees(std::string_view path);                  // it is there, switched on and on the screen
  static engine::Rect OnScreen(engine::Node* node);  // the part of it that no edge or mask cuts off
  std::string TextOf(std::string_view path);         // of the first text there, as the player reads it
  std::vector<std::string> Texts(std::string_view path = "");  // all that can be read there
  std::string Reads(std::string_view path) { return Plain(Texts(path)); }

  // --- the player's hands ---
  void Tap(std::string_view path);
  void Tap(engine::Node* node);
  void TapAt(engine::Vec2 world);
  void Press(std::string_view panel, std::string_view button);  // waits until panels have come, and gone
  void DoubleTap(std::string_view path, float apart = 0);       // at one spot, whatever lies there then
  void Hold(std::string_view path, float seconds);
  void Drag(std::string_view from, std::string_view to);
  void Drag(std::string_view from, engine::Vec2 way);
  void DragAt(engine::Vec2 from, engine::Vec2 to, int finger = 0);
  void TurnWheel(float notches, engine::Vec2 world = {});  // up is positive
  // One by one, for several fingers; each takes a frame.
  void Down(engine::Vec2 world, int finger = 0);
  void Move(engine::Vec2 world, int finger = 0);
  void Up(engine::Vec2 world, int finger = 0);
  static constexpr int kMouse = engine::RawEvent::kMouse;       // as a finger: its left button
  void LoseFocus();                                             // another program comes to the front
  void Type(std::string_view text);                             // into the selected field
  void TypeInto(std::string_view path, std::string_view text);  // taps it first
  void Press(int key, bool control = false);                    // on the keyboard

  // --- time ---
  static constexpr float kFrame = 1 / 30.f;
  void Frames(int count = 1);
  void Wait(float seconds);
  virtual void BeforeFrame() {}
  virtual void AfterFrame() {}
  // Steps frames until it holds; fails the test after `limit` seconds of game time.
  bool WaitUntil(const std::function<bool()>& holds, float limit = 5);

  // --- log and pictures ---
  static void ExpectError(std::string_view part) { kit::ExpectError(part); }
  static void ExpectErrors() { kit::ExpectErrors(); }
  std::string SavePicture(std::string_view name);  // build/…/pictures/<name>.png; returns the path

 private:
  engine::Vec2 VisibleCentre(engine::Node* node);  // fails the test when there is none
  engine::Ptr<engine::Node> panel_;
};

}  // namespace kit
