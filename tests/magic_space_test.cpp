// Pets in the magic space: dragged to a place, taking in experience, then the place rests.
#include "training/magic_space/magic_space.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "engine/sound/sound.h"
#include "kit/calls.h"
#include "training/magic_space/exp_view.h"

namespace game {
namespace {

using server::BonDocument;

// Plays the magic space panel by drags and taps against the test server, then compares purse, pets
// and places with what is expected. OpenSpace writes the player's document and reloads before the
// panel opens, so a test starts with 100 diamonds and the places it asked for. A pet dragged onto
// an open place leaves idleMonsters; where that place is ready a question opens, and the answer
// feeds the pet and starts the wait. A resting place just holds the pet in cellData.
class MagicSpaceTest : public kit::IslandTest {
 protected:
  // An empty `space` is not written, so the player then keeps whatever myMagicSpace the document
  // already has.
  MagicSpace* OpenSpace(BonDocument space = {}) {
    ChangePlayer([&](BonDocument player) {
      player.Set("level", 20);
      player.Set("FBMoney", 100);
      player["mybuildings"].AsBonDocument().Set("900", Building(900, 3017, "18,18"));
      if (space.Count() > 0) player.Set("myMagicSpace", space);
    });
    Reload();
    return OpenPanel<MagicSpace>("MagicSpace");
  }
  // Two places are open. The document counts them from 1, while Place() and IsOpen() count from 0,
  // so cell1 is Place(0).
  static BonDocument Space(int quality) {
    return {{"NPCId", quality}, {"bLv", 1}, {"cell1", 1}, {"cell2", 1}};
  }
  Node* Place(int index) { return Find("MagicSpace/内容/空间/customAreaView_Main/地")->Child(index); }
  Node* Idle(int index) { return &screen()->gridPageView_Main->GetItem(index)->Owner(); }
  MagicSpace* screen() { return Find("MagicSpace")->Get<MagicSpace>(); }
  void DragTo(Node* from, Node* to) {
    DragAt(from->WorldRect().Centre(), to->WorldRect().Centre());
    Wait(0.4f);
  }
  bool IsAsking() { return TryFind("MagicSpace_ExpView") != nullptr; }
};

TEST_F(MagicSpaceTest, APetTakesInExperienceAndThePlaceRests) {
  MagicSpace* space = OpenSpace(Space(168));
  SavePicture("magic_space");
  int idle = space->idleMonsters.Count();
  Ref<TD_Pet> pet = space->idleMonsters[0];
  int level = pet->pLevel, exp = pet->pLevelExp;
  DragTo(Idle(0), Place(0));
  ASSERT_TRUE(IsAsking());
  SavePicture("magic_space_absorb");
  EXPECT_EQ(Reads("MagicSpace_ExpView"),
            "吸收经验|团团兔|1级|0 / "
            "46|微弱的魔力|平稳的魔力|涌动的魔力|澎湃的魔力|纯净的魔力|现在的魔力：涌动的魔力|可以吸收 320 "
            "经验|换更好的|2|吸收");
  EXPECT_EQ(space->idleMonsters.Count(), idle - 1);
  EXPECT_EQ(MagicSpace_ExpView::GetExp(168), 320);
  EXPECT_EQ(MagicSpace_ExpView::GetExp(171), 0);
  Tap("MagicSpace_ExpView/窗口/质/五");
  Wait(0.3f);
  SavePicture("magic_space_quality");
  // Asked before the meal, because the pet's own level and experience change with it and the same
  // call would then start from the new level.
  int expected = pet->Get吸收经验后等级(320);
  Tap("MagicSpace_ExpView/窗口/吸");
  // The sound is looked for as soon as it exists; after WaitForServer a short one might be over.
  WaitForAnswer([&] { return Place(0)->GetBelow<AudioSource>(); });
  EXPECT_TRUE(Place(0)->GetBelow<AudioSource>()->IsPlaying()) << "a new level is heard";
  WaitForServer();
  SavePicture("magic_space_absorbed");
  EXPECT_FALSE(IsAsking());
  EXPECT_EQ(pet->pLevel, expected);
  // The sum need hold only while the level stays, since a new level may use up part of the 320.
  EXPECT_TRUE(pet->pLevel > level || pet->pLevelExp == exp + 320);
  Reload();
  EXPECT_EQ(Me().mypets.Get(pet->mypId)->pLevel, expected) << "the server remembers";
  EXPECT_FALSE(space->magicSpceCell[0]->IsReady());
  Wait(1);
  SavePicture("magic_space_waiting");
  // Half an hour costs diamonds; the end of it does not.
  Tap(Place(0));
  Confirm();
  EXPECT_TRUE(space->magicSpceCell[0]->IsReady());
  EXPECT_EQ(Me().FBMoney, 100 - 3);
  kit::ExpectSameBooks(server);
}

TEST_F(MagicSpaceTest, PetsChangePlaces) {
  BonDocument resting = Space(166);
  int free = 0;
  SignIn();
  free = MainData::sd_allseeds()->freeCDTime();
  // Place 0 has 900 seconds more to wait than the free span, place 1 has 5 seconds less. That is
  // why the tap on place 1 at the end costs nothing.
  resting.Set("cdEndTime1", server::Now() + free + 900);
  resting.Set("cdEndTime2", server::Now() + free - 5);
  ChangePlayer([](BonDocument player) {
    int level = 0;  // the weakest first, as they were caught
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", ++level);
  });
  MagicSpace* space = OpenSpace(resting);
  auto fighters = Me().GetFormationPids();
  // The pair compares the fighter's flag before the level: a fighter of level 2 stands before an
  // idle pet of level 9.
  EXPECT_TRUE(std::ranges::is_sorted(space->idleMonsters.Data(), std::greater(), [&](const auto& pet) {
    return std::pair(fighters.Contains(pet->pId), pet->pLevel);
  })) << "who fights comes first, then who is stronger";
  Ref<TD_Pet> a = space->idleMonsters[0], b = space->idleMonsters[1];
  Tap(Idle(0));
  Wait(0.4f);
  EXPECT_TRUE(TryFind("Buzhen_IdleMonsterMessage")) << "what the pet is like";
  TryFind("Buzhen_IdleMonsterMessage")->DestroyNow();
  int idle = space->idleMonsters.Count();
  DragTo(Idle(0), Place(4));
  EXPECT_EQ(space->idleMonsters.Count(), idle) << "that place is locked";
  // The list closes up when a pet leaves it, so Idle(0) is `a` in this drag and `b` in the next.
  DragTo(Idle(0), Place(0));
  DragTo(Idle(0), Place(1));
  EXPECT_FALSE(IsAsking()) << "both places rest";
  EXPECT_EQ(space->cellData[0], a);
  EXPECT_EQ(space->cellData[1], b);
  SavePicture("magic_space_resting");
  DragTo(Place(0), Place(1));
  EXPECT_EQ(space->cellData[0], b);
  EXPECT_EQ(space->cellData[1], a);
  // After the swap place 0 holds `b`. Two pets had left the list and one returns, hence idle - 1.
  DragTo(Place(0), Idle(0));
  EXPECT_FALSE(space->cellData[0]);
  EXPECT_EQ(space->idleMonsters.Count(), idle - 1);
  DragTo(Idle(0), Place(1));
  EXPECT_TRUE(space->idleMonsters.Contains(a)) << "pushed out";
  // The last moments of a wait are free.
  Tap(Place(1));
  Confirm();
  EXPECT_EQ(Me().FBMoney, 100);
  EXPECT_TRUE(space->magicSpceCell[1]->IsReady());
  kit::ExpectSameBooks(server);
}

TEST_F(MagicSpaceTest, EachPlaceCostsMoreThanTheLast) {
  OpenSpace(Space(166));
  // Whichever locked place is tapped, they open in order: the third for 20, the fourth for 50,
  // which leaves 30. The fifth would cost 100.
  Tap(Place(8));
  Wait(0.4f);
  SavePicture("magic_space_unlock");
  Confirm();
  EXPECT_EQ(Me().FBMoney, 100 - 20);
  EXPECT_TRUE(Me().myMagicSpace->IsOpen(2)) << "the server opens the next one";
  Tap(Place(8));
  Confirm();
  Tap(Place(8));
  Wait(0.4f);
  ExpectNotAsked([&] { Tap("MessageBox/window/b_y"); });
  Wait(0.5f);
  EXPECT_EQ(Me().FBMoney, 30) << "100 is too much";
  EXPECT_FALSE(Me().myMagicSpace->IsOpen(4));
  kit::ExpectSameBooks(server);
}

// The fifth place lies below the answer to its own question.
TEST_F(MagicSpaceTest, WhoTapsALockedPlaceTwiceHasNotAnswered) {
  OpenSpace(Space(166));
  for (int i = 2; i < 9; ++i) {
    Vec2 centre = OnScreen(Place(i)).Centre();
    // The point is taken once, so the second tap hits whatever the question has put there. If that
    // counted as an answer, the purse would fall to 80.
    TapAt(centre);
    Wait(0.3f);
    TapAt(centre);
    WaitForServer();
    EXPECT_EQ(Me().FBMoney, 100) << i;
    Press("MessageBox", "b_n");
  }
}

TEST_F(MagicSpaceTest, BetterMagicCostsDiamondsUpToTheBest) {
  OpenSpace(Space(169));
  DragTo(Idle(0), Place(0));
  ASSERT_TRUE(IsAsking());
  auto* view = Find("MagicSpace_ExpView")->Get<MagicSpace_ExpView>();
  // Set in the client's copy alone, and put back before the payment.
  Me().level = 5;  // the best magic would lift the pet above its owner
  Tap("MagicSpace_ExpView/窗口/刷新");
  Wait(0.3f);
  EXPECT_FALSE(TryFind("MessageBox"));
  Me().level = 20;
  EXPECT_EQ(MagicSpace_ExpView::GetFB(), 2);
  Tap("MagicSpace_ExpView/窗口/刷新");
  Confirm();
  EXPECT_EQ(Me().myMagicSpace->NPCId, 170);
  EXPECT_FALSE(view->刷新->interactable);
  EXPECT_EQ(TextOf("空间品质"), "现在的魔力：纯净的魔力");
  EXPECT_EQ(TextOf("吸收经验"), "可以吸收 1200 经验");
  EXPECT_EQ(Me().FBMoney, 98);
  SavePicture("magic_space_best");
  // The price starts at 2 and grows by 2 with each refresh, but after a hundred of them it stands
  // at 20 and not at 202.
  Me().myMagicSpace->refNPCTimes = 100;
  EXPECT_EQ(MagicSpace_ExpView::GetFB(), 20);
  kit::ExpectSameBooks(server);
}

// The view checks that the pet could take it in.
TEST_F(MagicSpaceTest, PaidMagicIsOneStepBetter) {
  OpenSpace(Space(166));
  DragTo(Idle(0), Place(0));
  // Four payments lead from 166 to 170 without skipping a step.
  for (int next : {167, 168, 169, 170}) {
    Tap("MagicSpace_ExpView/窗口/刷新");
    Confirm();
    EXPECT_EQ(Me().myMagicSpace->NPCId, next);
  }
  EXPECT_EQ(Me().FBMoney, 100 - 2 - 4 - 6 - 8);
}

TEST_F(MagicSpaceTest, WithoutTheBuildingThereAreOnlyPets) {
  SignIn();
  OpenPanel<MagicSpace>("MagicSpace");
  // OpenSpace is left out here because it would add building 3017. The panel must still open and
  // list the pets.
  EXPECT_EQ(screen()->magicSpceCell.Count(), 0);
  EXPECT_GT(screen()->idleMonsters.Count(), 0);
  kit::ExpectSameBooks(server);
}

}  // namespace
}  // namespace game
