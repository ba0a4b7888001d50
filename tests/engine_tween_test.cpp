#include <gtest/gtest.h>

#include "engine/tree/stage.h"
#include "engine/tween/tween.h"

using namespace engine;

namespace {
class TweenTest : public testing::Test {
 protected:
  void TearDown() override {
    Stage::Clear();
    Stage::RunFrame(0);
  }
  Node* node = [] {
    Node* made = Node::Make("moved");
    Stage::Place(made);
    return made;
  }();
};
}  // namespace

TEST_F(TweenTest, ModesAndChains) {
  bool done = false;
  node->SetPosition({10, 0});
  Tween(node, 0.2f)
      .Position({20, 0}, Tween::By)
      .Then([&] { done = true; })
      .Then(Tween(node, 0.1f).Scale(2, Tween::From))
      .Start();
  Stage::RunFrame(0.1f);
  EXPECT_FLOAT_EQ(node->Position().x, 20);
  Stage::RunFrame(0.11f);
  EXPECT_FLOAT_EQ(node->Position().x, 30);
  EXPECT_TRUE(done);
  EXPECT_FLOAT_EQ(node->Scale().x, 2);
  Stage::RunFrame(0.2f);
  EXPECT_FLOAT_EQ(node->Scale().x, 1);
  EXPECT_EQ(Tween::RunningCount(), 0);
}

TEST_F(TweenTest, EndsWithItsTargetWithoutCompletion) {
  bool done = false;
  Tween(node, 0.2f).Position({1, 1}).Tag("t").Then([&] { done = true; }).Start();
  EXPECT_TRUE(Tween::IsTagRunning("t"));
  node->DestroyNow();
  EXPECT_FALSE(Tween::IsTagRunning("t"));
  Stage::RunFrame(0.3f);
  EXPECT_FALSE(done);
}

TEST_F(TweenTest, PingPongEndsWhereItBegan) {
  Tween(node, 0.1f).Position({10, 0}).PingPong(2).Start();
  Stage::RunFrame(0.15f);
  EXPECT_NEAR(node->Position().x, 5, 0.01f);
  Stage::RunFrame(0.1f);
  EXPECT_FLOAT_EQ(node->Position().x, 0);
}

TEST(Ease, RunsFromZeroToOne) {
  for (int ease = 0; ease <= int(Ease::BounceOut); ++ease) {
    EXPECT_NEAR(ApplyEase(Ease(ease), 0), 0, 1e-4f) << ease;
    EXPECT_NEAR(ApplyEase(Ease(ease), 1), 1, 1e-4f) << ease;
  }
  Curve curve;
  ASSERT_TRUE(ParseValue(curve, "0:0 0.5:2 1:1"));
  EXPECT_FLOAT_EQ(curve.At(0.5f), 2);
  EXPECT_FALSE(ParseValue(curve, "0:0 nonsense"));
}
