// What surrounds all screens: leaving the game, and the way from one scene to the next.
#include "core/game_util.h"
#include "core/main_data.h"
#include "core/updater.h"
#include "data/player/role.h"
#include "engine/draw/groups.h"
#include "engine/draw/walk.h"
#include "engine/draw/window.h"
#include "engine/sound/mixer.h"
#include "engine/widgets/button.h"
#include "guide/demo.h"
#include "kit/kit.h"
#include "platform/device.h"
#include "res/res2.h"
#include "ui/boxes/in_turn.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/root/load_scene.h"

namespace game {
namespace {

// The fixture copies the shared Device when a test starts and writes it back in the destructor, so
// a network that a test has switched off or changed is gone before the next one runs. The tests
// open a screen or a box, answer it with Answer, and then look at counters or at the Stage for
// what came of it.
class RootTest : public kit::ScreenTest {
 protected:
  platform::Device device = platform::Device::Instance();
  ~RootTest() override { platform::Device::Instance() = device; }
  static const char* Box() { return "StaticRoot/GameUI/MessageBox"; }
  // The button may not exist yet, so TryFind comes before Sees. The pauses let the box finish
  // coming and going, so a caller may look at the result at once.
  void Answer(const char* button) {
    WaitUntil([&] { return TryFind(button) && Sees(button); });
    Wait(0.3f);
    Tap(button);
    Wait(0.4f);
  }
};

TEST_F(RootTest, TheGameEndsWhenThePlayerSaysYes) {
  OpenText("root: QuitGame");
  Press(kKeyBack);
  Answer("b_n");
  EXPECT_FALSE(Window::IsClosing());
  EXPECT_FALSE(Stage::Find(Box()));
  Press(kKeyBack);
  // A question that vanishes unanswered must not block the back key: the next press has to bring
  // up a new one, or b_y would never be found.
  Stage::Find(Box())->DestroyNow();  // with a scene, say
  Press(kKeyBack);
  Answer("b_y");
  EXPECT_TRUE(Window::IsClosing());
}

// A refusal may come late.
TEST_F(RootTest, WhatIsSaidMeanwhileIsReadAfterTheQuestionWhetherToLeave) {
  OpenText("root: QuitGame");
  Node* early = MessageBox::Show("信息", "早", {});
  Press(kKeyBack);
  // The question is the newest child at this moment. It is fetched before the late message joins
  // the same parent and may take the last place.
  Node* question = early->Parent()->Children().back();
  Node* late = MessageBox::Show("信息", "晚", {});
  InfoBox::Notice("现在");
  Wait(0.6f);
  SavePicture("quit_above_messages");
  EXPECT_EQ(Canvas::OrderOf(Find("InfoBox")), Canvas::OrderOf(question)) << "nor is it hidden";
  EXPECT_TRUE(GraphicAt(NextTouch()->from)->Owner().IsBelow(question->FindDeep("b_y")))
      << "what is seen is told";
  // All three boxes exist together, so their buttons can be collected beforehand. They are tapped
  // from the top down: the question, then the newer message, then the older one.
  for (Node* button : {question->FindDeep("b_n"), late->FindDeep("b_ok"), early->FindDeep("b_ok")}) {
    Tap(button);
    Wait(0.6f);
  }
  EXPECT_FALSE(Stage::Find(Box()));
  EXPECT_FALSE(Window::IsClosing());
}

TEST_F(RootTest, WhatWasStillToBeSaidEndsWithTheLogOut) {
  int said = 0;
  auto say = [&] { ++said; };
  MainData::role = New<GD_Role>();
  Updater::Instance()->proxy->StartRoutine(ShowInTurn({say, say, say}));
  EXPECT_EQ(said, 1);
  Wait(1.1f);
  EXPECT_EQ(said, 2);
  // The first call comes at once and the second within 1.1 seconds, so 2 more seconds would be
  // enough for the third. Without a role the routine has to stop instead.
  MainData::role = nullptr;
  Wait(2);
  EXPECT_EQ(said, 2);
}

TEST_F(RootTest, ButtonsCanBeHeard) {
  OpenText(
      "root: size=600,400\n"
      "  own: Image Button size=100,60 at=-200,0\n"
      "  piece: OrangeButton\n"
      "  close: CloseButton\n"
      "  off: Image Button size=100,60 at=-200,100\n"
      "  mute: Image Button ButtonClickSFX size=100,60 at=-200,-100\n");
  Get<Button>("off")->interactable = false;
  auto isHeard = [&](const char* name) {
    // Closing the mixer drops what the previous tap may still be playing, which would otherwise be
    // taken for the sound of this button.
    Mixer::Close();
    Tap(name);
    std::vector<int16_t> out(Mixer::kRate / 5);
    // Mix is told half the buffer's size because a frame takes two samples.
    Mixer::Mix(out.data(), int(out.size() / 2));
    return std::any_of(out.begin(), out.end(), [](int16_t sample) { return sample != 0; });
  };
  for (const char* name : {"own", "piece", "close"}) EXPECT_TRUE(isHeard(name)) << name;
  for (const char* name : {"off", "mute"}) EXPECT_FALSE(isHeard(name)) << name;
}

TEST_F(RootTest, LargeDownloadsAreAskedForOnAPhonesNetwork) {
  // This is 3 * 1024 * 1024. The limit itself still passes: on a mobile network exactly 3145728
  // goes on unasked, and one more brings the warning. With nothing to load, even a missing network
  // raises no question.
  constexpr int kLimit = 3145728;
  using platform::Network;
  struct {
    Network network;
    int size;
    const char* question;  // its title; none: it goes on at once
  } cases[] = {
      {Network::None, 0, nullptr},           {Network::None, 1, "无法连接网络"},
      {Network::Mobile, kLimit, nullptr},    {Network::Mobile, kLimit + 1, "警告"},
      {Network::Other, kLimit + 1, nullptr},
  };
  for (const auto& each : cases) {
    platform::Device::Instance().network = each.network;
    int went = 0, cancelled = 0;
    Node* box = GameUtil::CheckNetWork(each.size, [&] { ++went; }, [&] { ++cancelled; });
    EXPECT_EQ(box != nullptr, each.question != nullptr) << each.size;
    EXPECT_EQ(went, each.question ? 0 : 1) << each.size;
    // Without a box the first callback has already run inside the call, so there is nothing to
    // answer.
    if (!box) continue;
    bool offline = each.network == Network::None;
    Wait(0.3f);
    EXPECT_EQ(TextOf("标题"), each.question);
    // Offline there is only b_ok to tap, and it counts as cancelling.
    Answer(offline ? "b_ok" : "b_y");
    EXPECT_EQ(went, offline ? 0 : 1);
    EXPECT_EQ(cancelled, offline ? 1 : 0);
  }
}

TEST_F(RootTest, ASceneThatCannotBeLoadedLeadsBackToTheStart) {
  ExpectErrors();  // the start finds no server
  Res2::skip = true;
  GameUtil::currentSceneFullPath = "Scenes/Nowhere.scene";
  auto* panel = Open<LoadSceneUI>("UI/LoadSceneUI/LoadSceneUI.prefab");
  // Two retries show that trying again isn't used up by the first failure. Each waits for
  // LoadFailed, as the buttons belong to that state.
  for (int tries = 0; tries < 2; ++tries) {
    WaitUntil([&] { return panel->Now() == LoadSceneUI::State::LoadFailed; });
    Answer("b_y");  // again
  }
  WaitUntil([&] { return panel->Now() == LoadSceneUI::State::LoadFailed; });
  // The Ptr turns empty once its node is destroyed, so the wait below can tell that the panel has
  // really gone and wasn't merely covered.
  Ptr<Node> gone = &panel->Owner();
  Answer("b_n");
  WaitUntil([&] { return !gone && Stage::Find("Upgrade"); });
}

TEST_F(RootTest, WithoutNetworkNoSceneIsLoaded) {
  platform::Device::Instance().network = platform::Network::None;
  GameUtil::currentSceneFullPath = "Scenes/Login.scene";
  Open<LoadSceneUI>("UI/LoadSceneUI/LoadSceneUI.prefab");
  Answer("b_ok");
  WaitUntil([&] { return Stage::Find("Upgrade") != nullptr; });
  EXPECT_FALSE(Stage::Find("Login"));
}

}  // namespace
}  // namespace game
