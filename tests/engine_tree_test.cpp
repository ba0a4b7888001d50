/*
 * Follows nodes, components and routines through their lives on the stage. Writer adds each moment
 * it is told of to one shared string, and Diary returns that string and empties it, so every
 * comparison covers only what happened since the last. The remaining tests check how copies relink
 * their pointers, how anchors give places, when routines go on and how paths are searched.
 */
#include <gtest/gtest.h>

#include "engine/log.h"
#include "engine/tree/stage.h"

using namespace engine;

namespace {

std::string diary;

class Writer : public Component {
  TYPE(Writer, Component)
  FIELD(mate, Ptr<Node>);
  FIELD(mates, List<Ptr<Writer>>);
  FIELD(numbers, List<int>);
  void Note(const char* what) { diary += Concat(Owner().Name(), ".", what, " "); }
  void Created() override { Note("created"); }
  void Enabled() override { Note("enabled"); }
  void Started() override { Note("started"); }
  void Frame() override { Note("frame"); }
  void Disabled() override { Note("disabled"); }
  void Destroyed() override { Note("destroyed"); }
};
REGISTER(Writer, "test.Writer")

class First : public Component {
  TYPE(First, Component)
  void Frame() override { diary += "first "; }
  // Puts its Frame before those of the writers, though it is added after them.
  int Priority() const override { return 5; }
};
REGISTER(First, "test.First")

std::string Diary() {
  return std::exchange(diary, "");
}

class TreeTest : public testing::Test {
 protected:
  void TearDown() override {
    Stage::Clear();
    diary.clear();
  }
  Node* top = [] {
    Node* node = Node::Make("top");
    Stage::Place(node);
    return node;
  }();
};

// Counts 1 when started, 2 in the next frame and 3 once 0.1 seconds more have passed. The int must
// outlive the routine.
Routine Count(int* steps) {
  ++*steps;
  co_await NextFrame();
  ++*steps;
  co_await Seconds(0.1f);
  ++*steps;
}

}  // namespace

TEST_F(TreeTest, MomentsComeInOrder) {
  Node* seed = Node::Make("a");
  seed->Add<Writer>();
  Node::Make("b", seed)->Add<Writer>();
  // Throws away what building the seed wrote.
  Diary();
  Node* copy = seed->Copy(top);
  EXPECT_EQ(Diary(), "a.created b.created a.enabled b.enabled ");
  top->Add<First>();
  Stage::RunFrame(0.01f);
  // Started comes once, before the first Frame of either writer; switching off and on later does
  // not bring it back.
  EXPECT_EQ(Diary(), "a.started b.started first a.frame b.frame ");
  copy->SetActive(false);
  copy->SetActive(true);
  EXPECT_EQ(Diary(), "a.disabled b.disabled a.enabled b.enabled ");
  copy->Destroy();
  // Destroy only marks the node, which stays a child until the frame ends. In that frame its
  // writers get no Frame call.
  EXPECT_EQ(top->ChildCount(), 1);
  Ptr<Node> handle = copy;
  Stage::RunFrame(0.01f);
  EXPECT_EQ(Diary(), "first a.disabled b.disabled a.destroyed b.destroyed ");
  EXPECT_TRUE(handle.IsNone());
  EXPECT_EQ(top->ChildCount(), 0);
  // The seed was never put on the stage, so it is destroyed by hand.
  seed->DestroyNow();
}

TEST_F(TreeTest, CopyPointsIntoItself) {
  Node* seed = Node::Make("a", top);
  Node* inner = Node::Make("b", seed);
  auto* writer = seed->Add<Writer>();
  writer->mate = inner;
  writer->mates = {inner->Add<Writer>(), top->Add<Writer>()};
  writer->numbers = {1, 2};
  auto* copy = seed->Copy(top)->Get<Writer>();
  // Pointers to nodes and components inside the seed lead to their copies, while the one to top's
  // writer still leads outside. Lists are copied, not shared.
  EXPECT_EQ(copy->mate, copy->Owner().Child(0));
  EXPECT_EQ(copy->mates[0], copy->Owner().Child(0)->Get<Writer>());
  EXPECT_EQ(copy->mates[1], top->Get<Writer>());
  copy->numbers.Add(3);
  EXPECT_EQ(writer->numbers.Count(), 2);
}

TEST_F(TreeTest, ADestroyedNodeCanBeCopiedUntilTheFrameEnds) {
  Node* seed = Node::Make("a", top);
  Node::Make("b", seed)->Add<Writer>();
  Node::Make("c", seed)->Destroy();
  EXPECT_EQ(seed->Copy(top)->ChildCount(), 1);
  seed->Destroy();
  // The copy does not take over the mark of the destroyed seed and outlives the frame, whereas the
  // destroyed child c was left out above.
  Node* copy = seed->Copy(top);
  Stage::RunFrame(0.01f);
  ASSERT_TRUE(copy->Find("b"));
  EXPECT_TRUE(copy->Find("b")->Get<Writer>());
}

TEST_F(TreeTest, AnchorsAndWorldPlacesAgree) {
  Node* box = Node::Make("box", top);
  box->SetSize({200, 100});
  box->SetPosition({50, 0});
  box->SetScale(2);
  Node* corner = Node::Make("corner", box);
  corner->SetAnchors({1, 1}, {1, 1});
  // The upper right corner is half the size from the centre, scaled by 2: 50 + 100 * 2 = 250 and
  // 50 * 2 = 100.
  EXPECT_EQ(corner->WorldPosition(), (Vec2{250, 100}));
  Node* stretched = Node::Make("stretched", box);
  stretched->SetAnchors({0, 0}, {1, 1});
  stretched->SetOffsets({10, 20}, {-10, 0});
  // Offsets move the edges inward from the anchors: 200 - 10 - 10 = 180 and 100 - 20 = 80.
  EXPECT_EQ(stretched->Size(), (Vec2{180, 80}));
  Vec2 before = stretched->WorldPosition();
  stretched->SetParent(top, Node::Keep::World);
  EXPECT_EQ(stretched->WorldPosition(), before);
  EXPECT_EQ(stretched->Scale(), (Vec2{2, 2}));
}

TEST_F(TreeTest, RoutinesEndWithTheirNode) {
  auto* writer = top->Add<Writer>();
  int steps = 0, lost = 0;
  writer->StartRoutine(Count(&steps));
  EXPECT_EQ(steps, 1);
  Stage::RunFrame(0.05f);
  EXPECT_EQ(steps, 2);
  Stage::RunFrame(0.05f);
  // Only 0.05 of the 0.1 seconds have passed since the wait began; the next 0.06 complete it.
  EXPECT_EQ(steps, 2);
  Stage::RunFrame(0.06f);
  EXPECT_EQ(steps, 3);
  writer->StartRoutine(Count(&lost));
  // Switching the node off ends the routine for good, and switching it on does not resume it, so
  // lost stays at 1.
  top->SetActive(false);
  top->SetActive(true);
  Stage::RunFrame(0.05f);
  EXPECT_EQ(lost, 1);
}

TEST_F(TreeTest, FindIgnoresTheCloneMark) {
  Node* row = Node::Make("row(Clone)", top);
  Node* deep = Node::Make("x", row);
  EXPECT_EQ(top->Find("row/x"), deep);
  EXPECT_EQ(top->FindDeep("x"), deep);
  EXPECT_EQ(Stage::Find("top/row/x"), deep);
  // Find follows a path from the direct children, while FindDeep searches all levels.
  EXPECT_EQ(top->Find("x"), nullptr);
}
