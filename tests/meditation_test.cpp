// The meditation hall and its bead machine.
#include "data/player/breed.h"
#include "data/player/role.h"
#include "kit/calls.h"
#include "pets/screen/pet_screen.h"
#include "training/meditation/hall.h"
#include "ui/screens.h"

namespace game {
namespace {

using server::BonDocument;

// Fixture for the meditation panel. A test first stores beads and money for the player, then opens
// the panel and compares what lies in the machine's slots with the player's data. hall is null
// until OpenHall has run, and WaitForResult and Slots both use it.
class MeditationTest : public kit::IslandTest {
 protected:
  // beads holds one kind for each slot with | between them, and turns counts the turns already
  // taken. The 10 diamonds and 5 soul are what later sums start from, such as 10 - 2 = 8 after a
  // paid turn.
  void OpenHall(const char* beads, int turns = 0) {
    ChangePlayer([&](BonDocument player) {
      player.Set("FBMoney", 10);
      player.Set("soul", 5);
      player.Set("myMeditation",
                 BonDocument{{"file", beads}, {"changeTimes", turns}, {"lastDateline", server::Now()}});
    });
    Reload();
    hall = OpenPanel<Meditation>("Meditation");
  }
  void WaitForResult() {
    WaitUntil([&] { return hall->结果面板->IsActiveSelf(); }, 12);
    Wait(0.4f);
  }
  // What lies in the slots; -1 for none.
  std::vector<int> Slots() {
    // The kind is the image index of a slot's first child. Empty slots are kept as -1, so that
    // positions still match those in the player's data.
    std::vector<int> kinds;
    for (const auto& slot : hall->meditationAnim->ballPosList)
      kinds.push_back(slot->ChildCount() ? slot->Child(0)->Get<ImageGroupUI>()->GetIdx() : -1);
    return kinds;
  }
  Meditation* hall = nullptr;
};

TEST_F(MeditationTest, SixBeadsAreDrawnTurnedAndPaid) {
  OpenHall("");
  Wait(1);
  SavePicture("meditation");
  Tap("Meditation/内容/右/button_冥想");
  WaitForServer();
  Wait(0.5f);
  SavePicture("meditation_shaken");
  Wait(1.8f);
  SavePicture("meditation_flying");
  WaitForResult();
  SavePicture("meditation_result");
  // The kinds are not fixed by the test, so the slots are held against what the player's data says
  // was drawn.
  EXPECT_EQ(Slots(), Me().myMeditation->Get冥想转念珠().Data());
  EXPECT_EQ(Me().myMeditation->usedCount(), 1);
  Tap("Meditation/内容/结果面板/定");
  WaitForServer();
  SavePicture("meditation_paid");
  EXPECT_FALSE(Me().myMeditation->Get冥想转念珠());
  EXPECT_TRUE(hall->button_冥想->IsActiveSelf());
  EXPECT_EQ(Slots(), std::vector<int>(6, -1));
  kit::ExpectSameBooks(server);
}

TEST_F(MeditationTest, GoodIdeasStayWhenBeadsAreTurned) {
  OpenHall("0|1|0|2|3|0", 3);  // no free turns are left
  WaitForResult();
  EXPECT_EQ(hall->textEx_结果名称->GetText(), "凝神");
  EXPECT_EQ(hall->textEx_结果奖励->GetText(), "灵识+5");
  EXPECT_EQ(hall->textEx_转念花费->GetText(), "2");
  EXPECT_EQ(hall->textEx_Info->GetText(), "今天还能冥想 5 次\n还能免费转念 0 次");
  SavePicture("meditation_turn");
  // The node itself is remembered, not its kind: a bead replaced by another of the same kind would
  // fail the comparison below.
  Node* idea = hall->meditationAnim->ballPosList[0]->Child(0);
  Tap("Meditation/内容/结果面板/button_转念按钮");
  WaitForServer();
  WaitForResult();
  EXPECT_EQ(hall->meditationAnim->ballPosList[0]->Child(0), idea);
  EXPECT_EQ(Slots(), Me().myMeditation->Get冥想转念珠().Data());
  EXPECT_EQ(Me().FBMoney, 8);
  int ideas = Me().myMeditation->GetGoodIdearCount();
  // The good beads, kind 0, lie in slots 0, 2 and 5 and stay; the three others can only add to
  // them.
  EXPECT_GE(ideas, 3);
  Tap("Meditation/内容/结果面板/定");
  WaitForServer();
  // Three good ideas pay 5, so 5 + 5 = 10 is the least; more of them may pay more.
  EXPECT_GE(Me().soul, 10) << ideas;
  EXPECT_EQ(TextOf("Meditation/内容/右/识"), Concat(Me().soul));
  kit::ExpectSameBooks(server);
}

TEST_F(MeditationTest, ARefusalLeavesTheBeads) {
  OpenHall("0|1|0|2|3|0", 3);
  WaitForResult();
  auto refuse = [&](const char* route, const char* button) {
    server.Misbehave(route, server::LocalServer::Fault::Denied);
    Tap(button);
    WaitForAnswer([&] { return TryFind("MessageBox") != nullptr; });
    Wait(0.4f);
    Tap("MessageBox/window/b_ok");
    Wait(0.4f);
  };
  // The refused payment comes first because the panel stays open after it. The refused turn closes
  // the panel, and hall could not be read afterwards.
  refuse("villagecp/meditation2/finishMeditation", "Meditation/内容/结果面板/定");
  EXPECT_TRUE(hall->结果面板->IsActiveSelf());
  EXPECT_EQ(Slots(), (std::vector<int>{0, 1, 0, 2, 3, 0}));
  refuse("villagecp/meditation2/change", "Meditation/内容/结果面板/button_转念按钮");
  WaitForAnswer([&] { return !TryFind("Meditation"); });  // what the server has is read again when it opens
}

TEST_F(MeditationTest, NothingIsLeftToTurnWhenAllIdeasAreGood) {
  OpenHall("0|0|0|0|0|0");
  WaitForResult();
  EXPECT_EQ(hall->textEx_结果名称->GetText(), "灵觉");
  EXPECT_FALSE(hall->button_转念按钮->interactable);
  SavePicture("meditation_best");
}

TEST_F(MeditationTest, ADayHasFiveMeditations) {
  OpenHall("");
  // Only the client's count is changed, so the refusal must come from the panel itself.
  Me().myMeditation->meditationTimes = 5;
  Tap("Meditation/内容/右/button_冥想");
  Wait(0.4f);
  EXPECT_EQ(TextOf("InfoBox"), "今天的冥想次数用完了");
  EXPECT_TRUE(HasNews("Meditation") == !Me().myMeditation->IsNoIdea());
  Me().myMeditation->meditationTimes = 4;
  Tap("Meditation/内容/右/button_冥想");
  WaitForServer();
  EXPECT_TRUE(Me().myMeditation->Get冥想转念珠()) << "the fifth";
}

TEST_F(MeditationTest, TheWayLeadsBackToThePet) {
  SignIn();
  // The second pet is taken, so that a screen which merely opens at the first one fails.
  Ref<TD_Pet> pet = Me().我的怪兽()[1];
  OpenPanel<Meditation>("Meditation", Argument(pet.Get()));
  Tap("Meditation/内容/右/宠");
  Wait(2);
  ASSERT_TRUE(TryFind("PetInfo"));
  auto* screen = Find("PetInfo")->Get<PetInfo>();
  EXPECT_EQ(screen->pets[screen->petIndex], pet);
  EXPECT_TRUE(Sees("契约名称")) << "its contracts, not another page";
  SavePicture("meditation_to_pet");
  Me().soul = 3;  // a contract took some
  screen->Btn_关闭();
  Wait(1);
  EXPECT_EQ(TextOf("Meditation/内容/右/识"), "3");
}

// The first and the last bead alone: one has landed when the other takes off.
TEST_F(MeditationTest, TheMachineWaitsForAllBeads) {
  OpenHall("");
  MeditationAnim* machine = hall->meditationAnim.Get();
  // Without the panel's own callback the machine runs alone.
  machine->onComplete = {};
  machine->TestFire();
  EXPECT_FALSE(machine->canClick);
  WaitUntil([&] { return machine->canClick; }, 12);
  EXPECT_EQ(Slots(), (std::vector<int>{0, 1, 2, 3, 4, 5}));
  int done = 0;
  machine->onComplete = [&] { ++done; };
  for (const auto& beads : {List<int>{1, 1, 2, 3, 4, 0}, List<int>{1, 1, 2, 3, 4, 0}}) {
    // Against 0 to 5, only slots 0 and 5 differ in the first round and are emptied. In the second
    // round nothing differs, so no bead flies, yet onComplete must still be called.
    for (int slot : {0, 5})
      if (Slots()[size_t(slot)] != beads[slot]) machine->ballPosList[slot]->Child(0)->DestroyNow();
    machine->ShowBall(beads);
    machine->Btn_拉杆();
    WaitUntil([&] { return machine->canClick; }, 12);
    EXPECT_EQ(Slots(), beads.Data()) << "also when none has to fly";
  }
  EXPECT_EQ(done, 2);
  // The callback refers to the local done, so it must be gone before the test returns.
  machine->onComplete = {};
}

TEST_F(MeditationTest, FiveBallsComeOutOfTheGlass) {
  OpenHall("");
  MeditationAnim* machine = hall->meditationAnim.Get();
  auto* heap = Find("Meditation/内容/室/meditationAnim")->GetBelow<BallHeap>();
  size_t before = heap->Balls().size();
  machine->TestFire();
  Wait(6);
  EXPECT_EQ(heap->Balls().size(), before - 5);
  for (Ball* ball : heap->Balls()) {
    // A ball must lie wholly inside the round glass, give or take 1. With a width of 200 and a
    // radius of 10, its centre may be at most 91 from the middle.
    EXPECT_LE(ball->Owner().Position().Length(), heap->Owner().Size().x / 2 - ball->Radius() + 1);
    EXPECT_TRUE(ball->isStatic) << "they come to rest";
  }
  kit::ExpectSameBooks(server);
}

}  // namespace
}  // namespace game
