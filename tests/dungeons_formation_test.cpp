// The formation window: who may stand where, what dragging changes, what is kept, and who goes on from it.
#include "battle/choose_formation.h"
#include "data/player/enable.h"
#include "dungeons/formation/buzhen.h"
#include "dungeons/formation/cells.h"
#include "kit/island.h"
#include "pets/screen/pet_screen.h"
#include "ui/panels/full_window.h"
#include "ui/root/goodbye.h"

namespace game {
namespace {

using server::BonDocument;

class FormationTest : public kit::IslandTest {
 protected:
  // Writes to the server's player and then reloads, so that the game starts from the stored state.
  // The level decides how many places are open. myformation is who defends, and "1" in mysave is
  // the first formation for attacking; both begin alike so that a test can see which one has
  // changed.
  void Prepare(int level, const char* formation) {
    ChangePlayer([=](BonDocument player) {
      player.Set("level", level);
      player.Set("myformation", formation);
      player.Set("mysave", BonDocument{{"1", formation}});
    });
    Reload();
  }
  // Opens the window as a fight would. The callback stands for the fight itself: it counts and
  // then lets the window close, so fights tells how often the player really got through.
  Buzhen& OpenToFight() {
    ChooseFormation(GD_Role::SceneType::切磋场景, [this](auto close) { ++fights, close(); });
    return *AwaitPanel<Buzhen>();
  }
  // The nine places are numbered 0 to 8, in the order in which the text of a formation lists them.
  Vec2 Slot(int index) {
    return Find("Buzhen/战场/customAreaView_Main/content")->Child(index)->WorldRect().Centre();
  }
  // Asks the page view for the item, so index is the place in the list of waiting pets and shifts
  // whenever a pet leaves or returns.
  Vec2 Idle(int index) {
    Buzhen& window = *Get<Buzhen>("Buzhen");
    return window.gridPageView_Main->GetItem(index)->Owner().WorldRect().Centre();
  }
  // Hides the Move of ScreenTest, which moves one finger without letting go. Tests that need that
  // one call it by its full name.
  void Move(Vec2 from, Vec2 to) {
    DragAt(from, to);
    Wait(0.3f);
  }
  // What the window shows now, whether it has been saved or not. Kept is the other side, what the
  // server has stored, and many tests rest on the difference between the two.
  std::string Standing() { return WriteFormation(Get<Buzhen>("Buzhen")->buzhenItems).str(); }
  std::string Kept(const char* kind) {
    std::string kept;
    server.WithWorld(
        [&](server::World& world) { kept = world.Player(Me().uId)["mysave"][kind].AsString().str(); });
    return kept;
  }
  int fights = 0;
};

TEST_F(FormationTest, TextsAreReadAsNinePlaces) {
  Prepare(7, ",,,,1");
  // At level 7 just places 4 and 7 are open. Entries are trimmed, an unknown pet (404) and a
  // second mention of the same pet are dropped, missing entries are empty and a tenth is ignored.
  // A closed place that has an entry doesn't count as locked, even if the entry is dropped: place
  // 2 with 404 reads as open.
  const struct {
    const char *text, *written;
    const char* places;  // (p)et, (l)ocked, open
  } kCases[] = {{"", ",,,,,,,,", "llll-ll-l"},
                {" 2 ,,404,,1", "2,,,,1,,,,", "pl-lpll-l"},
                {"1,,,,,,,,,2", "1,,,,,,,,", "plll-ll-l"},
                {"2,2,,,1,,,2,", "2,,,,1,,,,", "p-llpll-l"}};
  for (auto& [text, written, places] : kCases) {
    Slots slots = Slots::NewEmpty();
    ReadFormation(text, slots);
    EXPECT_EQ(WriteFormation(slots), written);
    std::string seen;
    // The pet is asked for first, so one that stands on a place the level hasn't opened is seen as
    // a pet and not as a lock.
    for (const auto& slot : slots) seen += slot->pet ? 'p' : slot->isLocked ? 'l' : '-';
    EXPECT_EQ(seen, places) << text;
  }
}

TEST_F(FormationTest, PetsAreDraggedToTheirPlaces) {
  Prepare(14, ",,,,1,,,,");
  Buzhen& window = OpenToFight();
  SavePicture("formation");
  EXPECT_EQ(Reads("Buzhen"),
            "进攻阵型|100|100|可上阵3只怪兽|进攻阵型|1|75级|30级|55级|1级|1|65级|100级|100级|防守|进攻1|"
            "进攻2|进攻3|待命的怪兽|1级|1|绵绵羊|1级|1|小黄鸡|1级|1|泡泡鱼|1/"
            "1|把怪兽拖到左边的台子上，点一下可以看资料|进攻|可上阵3只怪兽");
  ASSERT_EQ(window.idleMonsters.Count(), 3);
  int first = window.idleMonsters[0]->mypId;
  // At level 14 place 0 is open and takes the pet; place 1, tried next, is still closed and sends
  // it back.
  Move(Idle(0), Slot(0));
  EXPECT_EQ(Standing(), Concat(first, ",,,,1,,,,")) << "an empty place";
  Move(Idle(0), Slot(1));
  EXPECT_EQ(Standing(), Concat(first, ",,,,1,,,,")) << "a closed one";
  // The finger is down and over an open place when the game loses the focus. The drag has to end
  // without a drop.
  Down(Idle(0));
  ScreenTest::Move(Slot(7));
  LoseFocus();
  Wait(0.3f);
  EXPECT_EQ(Standing(), Concat(first, ",,,,1,,,,")) << "nobody has let go of it there";
  Move(Slot(0), Slot(7));
  EXPECT_EQ(Standing(), Concat(",,,,1,,,", first, ","));
  int second = window.idleMonsters[1]->mypId;
  // Dropping on a pet exchanges the two. Pet 1 leaves place 4 and takes the index in the waiting
  // list from which the other one came.
  Move(Idle(1), Slot(4));
  EXPECT_EQ(Standing(), Concat(",,,,", second, ",,,", first, ","));
  EXPECT_EQ(window.idleMonsters[1]->mypId, 1) << "who stood there waits in its place";
  // The exchange works from the other side too: a standing pet dropped on a waiting one brings
  // that one to place 7.
  Move(Slot(7), Idle(1));
  EXPECT_EQ(Standing(), Concat(",,,,", second, ",,,1,"));
  Move(Idle(0), Slot(0));
  SavePicture("formation_full");
  EXPECT_EQ(window.已上阵个数(), 3);
  Tap("Buzhen/布阵/UI_按钮_关闭2");
  WaitForAnswer([this] { return !TryFind("Buzhen"); });
  // Closing saves in the background, so the server may have the formation only some time after the
  // window is gone.
  WaitForAnswer([this] { return Kept("1") == Me().GetFormation({}).str(); });  // sent without a word
}

// Even when another window lies above it.
TEST_F(FormationTest, WhatWasArrangedIsKeptWhenTheGameEnds) {
  Prepare(14, ",,,,1,,,,");
  for (bool isCovered : {false, true}) {
    SCOPED_TRACE(isCovered);
    Buzhen& window = OpenToFight();
    // The second round uses another place, since the first round's change is stored by now and
    // there must be something new to save.
    Move(Idle(0), Slot(isCovered ? 7 : 0));
    std::string arranged = Standing();
    // Nothing has been sent yet, so what is found after SayGoodbye was sent by it.
    EXPECT_NE(Kept("1"), arranged);
    // This window hides the formation window, which then has to save while it isn't active.
    if (isCovered) OpenPanel<PetInfo>("PetInfo");
    EXPECT_EQ(window.IsActive(), !isCovered);
    SayGoodbye();
    EXPECT_EQ(Kept("1"), arranged);
  }
  // Opened without a fight, the same window arranges the defenders, and these are kept in
  // myformation instead of mysave.
  OpenPanel<Buzhen>("Buzhen");
  Move(Idle(0), Slot(0));
  std::string arranged = Standing();
  SayGoodbye();
  ChangePlayer([&](BonDocument player) { EXPECT_EQ(player["myformation"].AsString().str(), arranged); });
}

// The second finger carries nothing.
TEST_F(FormationTest, TwoFingersOnOnePetPlaceItOnce) {
  Prepare(30, ",,,,1,,,,");
  Buzhen& window = OpenToFight();
  int carried = window.idleMonsters[0]->mypId;
  Vec2 first = Idle(0);
  // Both fingers go down on the same pet, and the short way up is there to start a drag.
  for (int finger : {0, 1}) {
    Down(first, finger);
    ScreenTest::Move(first + Vec2{0, 60}, finger);
  }
  // The second finger lets go first, over an open place. Nothing may happen there; the pet follows
  // the first finger and ends on place 0.
  for (int finger : {1, 0}) {
    Vec2 place = finger == 1 ? Slot(7) : Slot(0);
    ScreenTest::Move(place, finger);
    Up(place, finger);
    Wait(0.3f);
  }
  EXPECT_EQ(Standing(), Concat(carried, ",,,,1,,,,"));
}

// The lists change while pets are in the air.
TEST_F(FormationTest, APetStandsOnceWhateverHappensMeanwhile) {
  Prepare(30, ",,,,1,,,,");
  Buzhen& window = OpenToFight();
  auto pickUp = [&](Vec2 from, int finger) {
    Down(from, finger);
    ScreenTest::Move(from + Vec2{0, 60}, finger);
  };
  auto drop = [&](Vec2 at, int finger) {
    ScreenTest::Move(at, finger);
    Up(at, finger);
    Wait(0.3f);
  };
  // Places and ids are read before anything moves, because the first drop shortens the list and
  // shifts the indices behind it.
  Vec2 first = Idle(0), second = Idle(1);
  int carried = window.idleMonsters[1]->mypId, other = window.idleMonsters[0]->mypId;
  pickUp(first, 0);
  pickUp(second, 1);
  drop(Slot(0), 0);
  // The second drag began at index 1, which means another pet or none by now. What counts is the
  // pet that was picked up, so it lands on place 7.
  drop(Slot(7), 1);
  EXPECT_EQ(Standing(), Concat(other, ",,,,1,,,", carried, ","));
  EXPECT_FALSE(window.idleMonsters.Contains(Me().mypets.Get(carried)));
  // Another formation arrives, where the carried pet stands already.
  int idle = window.idleMonsters[0]->mypId;
  SetFormation(GD_Role::MySaveType::阵型2, Concat(",,,,", idle, ",,,,"));
  SetSceneType(GD_Role::MySaveType::阵型1);
  pickUp(Idle(0), 0);
  // The pet is picked up in formation 1, where it waits, and the window changes to formation 2,
  // where it stands on place 4. The drop must not put it on place 0 as well.
  window.Btn_阵型选择(2);
  Frames(2);
  drop(Slot(0), 0);
  EXPECT_EQ(Standing(), Concat(",,,,", idle, ",,,,"));
}

TEST_F(FormationTest, NoMorePetsThanTheLevelAllows) {
  Prepare(100, "1,2,3,4,5");
  // Pets 5 and 6 don't exist until here, so the game has to be reloaded before the fifth entry of
  // the formation means anything. Five then stand and one waits.
  ChangePlayer([](BonDocument player) {
    for (int id : {5, 6}) {
      BonDocument pet{{"mypId", id}, {"pId", 10104}, {"pLevel", 1}, {"starLevel", 1}};
      player["mypets"].AsBonDocument().Set(Concat(id), pet);
    }
  });
  Reload();
  Buzhen& window = OpenToFight();
  EXPECT_EQ(window.已上阵个数(), 5);
  // Place 5 is refused because of the number of pets, as the message says. The next drop exchanges
  // 6 for 5, which leaves the number at five and is allowed.
  Move(Idle(0), Slot(5));
  EXPECT_EQ(TextOf("InfoBox"), "现在不能让更多怪兽上阵了");
  Move(Idle(0), Slot(4));
  EXPECT_EQ(Standing(), "1,2,3,4,6,,,,") << "but one may take the place of another";
}

TEST_F(FormationTest, TheLastPetStays) {
  Prepare(14, ",,,,1,,,,");
  OpenToFight();
  // A tap without dragging opens the message about the pet, which has the button for taking it
  // down.
  TapAt(Slot(4));
  Wait(0.4f);
  SavePicture("formation_pet");
  Tap("Buzhen_BuzhenMonsterMessage/窗口/下阵");
  Wait(0.4f);
  EXPECT_EQ(Standing(), ",,,,1,,,,");
  EXPECT_EQ(TextOf("InfoBox"), "至少要有一只怪兽上阵");
  Wait(1.5f);
  // With a second pet standing, pet 1 may go. It comes to the front of the waiting list, unlike in
  // an exchange, where it takes the other's index.
  Move(Idle(0), Slot(0));
  TapAt(Slot(4));
  Wait(0.4f);
  Tap("Buzhen_BuzhenMonsterMessage/窗口/下阵");
  Wait(0.4f);
  EXPECT_EQ(Get<Buzhen>("Buzhen")->idleMonsters[0]->mypId, 1);
}

TEST_F(FormationTest, ALookAtAPetKeepsWhatWasChanged) {
  Prepare(14, ",,,,1,,,,");
  OpenToFight();
  Move(Idle(0), Slot(0));
  std::string changed = Standing();
  TapAt(Slot(0));
  Wait(0.4f);
  Tap("Buzhen_BuzhenMonsterMessage/窗口/详情");
  // The formation window is hidden meanwhile and shown again on the way back. It must not read the
  // stored formation anew then, as that would undo the unsaved change.
  AwaitPanel<PetInfo>();
  EXPECT_FALSE(Sees("Buzhen"));
  Tap(In("PetInfo", "UI_按钮_关闭2"));
  WaitUntil([this] { return !TryFind("PetInfo"); });
  Wait(0.5f);
  EXPECT_TRUE(Sees("Buzhen"));
  EXPECT_EQ(Standing(), changed);
  EXPECT_EQ(Kept("1"), ",,,,1,,,,") << "not before the player leaves or fights";
}

// A formation window can be opened from what lies above another one.
TEST_F(FormationTest, WhatAnotherWindowKeptMeanwhileIsShown) {
  using Kind = GD_Role::MySaveType;
  Prepare(14, ",,,,1,,,,");
  const struct {
    Kind kind;
    const char *before, *after;  // as they are stored
    bool isTaken;
  } kCases[] = {{Kind::阵型1, ",,,,1,,,,", ",,,,1,,,,", false},
                {Kind::阵型1, ",,,,1,,,,", "2,,,,1,,,,", true},
                {Kind::阵型2, ",,,,1,,,,", "2,,,,1,,,,", false},
                {Kind::阵型1, "", ",,,,,,,,", false}};
  // The stored formation replaces the player's change just if it is of the kind shown and places
  // pets differently. The same text again changes nothing, nor does another kind. In the last case
  // the texts differ, but both mean nine empty places, so the change stays as well.
  for (auto& [kind, before, after, isTaken] : kCases) {
    SetFormation(Kind::阵型1, before);
    Buzhen& window = OpenToFight();
    Move(Idle(0), Slot(7));
    std::string changed = Standing();
    OpenPanel<PetInfo>("PetInfo");
    SetFormation(kind, after);
    FullWindowManager::Instence()->Back();
    Wait(0.6f);
    std::string expected = isTaken ? after : changed;
    EXPECT_EQ(Standing(), expected) << after;
    // Taking over a formation has to rebuild the waiting list too. The player owns four pets, and
    // one that was lost or shown twice would change the sum.
    EXPECT_EQ(window.idleMonsters.Count() + window.已上阵个数(), 4) << "each pet is there once";
    Attack();
    EXPECT_EQ(Me().GetFormation({}).str(), expected) << "those who are seen fight";
    WaitForAnswer([this] { return !TryFind("Buzhen"); });
  }
}

TEST_F(FormationTest, EachKindIsKeptForItself) {
  Prepare(14, ",,,,1,,,,");
  Buzhen& window = OpenToFight();
  Tap("Buzhen/obj_切换阵型/二");
  // The second formation has never been arranged and starts empty; the pets of the first don't
  // come along.
  Wait(0.2f);
  EXPECT_EQ(window.已上阵个数(), 0);
  Tap("Buzhen/布阵/Buzhen进攻/UI_按钮_绿l");
  EXPECT_EQ(fights, 0) << "nobody stands there";
  Move(Idle(0), Slot(7));
  std::string second = Standing();
  Attack();
  EXPECT_EQ(fights, 1);
  EXPECT_EQ(Me().GetFormation({}).str(), second);
  WaitForAnswer([this] { return !TryFind("Buzhen"); });
  EXPECT_EQ(Kept("2"), second);
  // Entry "4" of mysave isn't a formation but the number of the one chosen last.
  EXPECT_EQ(Kept("4"), "2") << "the one that was chosen stays chosen";
  EXPECT_EQ(Kept("1"), ",,,,1,,,,");
}

TEST_F(FormationTest, TwoQuickTapsAreOneFight) {
  Prepare(14, ",,,,1,,,,");
  OpenToFight();
  Tap("Buzhen/obj_切换阵型/防");
  WaitForServer();
  Move(Idle(0), Slot(0));
  constexpr const char* kSave = "villagecp/formation/update";
  constexpr const char* kAttack = "Buzhen/布阵/Buzhen进攻/UI_按钮_绿l";
  // The attack saves first and fights after the answer. If the server refuses, a message comes,
  // the window stays open and no fight begins.
  server.Misbehave(kSave, server::LocalServer::Fault::Denied);
  Tap(kAttack);
  WaitForAnswer([this] { return TryFind("MessageBox"); });
  Wait(0.4f);
  Tap("MessageBox/window/b_ok");
  Wait(0.4f);
  EXPECT_EQ(fights, 0) << "the change was refused";
  Move(Slot(4), Slot(1 + 6));  // or the server would find nothing to change
  // This time the answer is late, so both taps fall before it. The second must neither start a
  // fight of its own nor queue one.
  server.Misbehave(kSave, server::LocalServer::Fault::Late);
  isServerSlow = true;
  Tap(kAttack);
  Tap(kAttack);
  WaitForAnswer([this] { return !TryFind("Buzhen"); });
  EXPECT_EQ(fights, 1);
}

TEST_F(FormationTest, TheServerKeepsWhoDefends) {
  Prepare(14, ",,,,1,,,,");
  // Opened directly and not through ChooseFormation, the window is for the defenders: it has
  // another title and no button to attack.
  Buzhen& window = *OpenPanel<Buzhen>("Buzhen");
  SavePicture("formation_fortress");
  EXPECT_EQ(window.标题->GetText(), "要塞");
  EXPECT_FALSE(Sees("Buzhen/布阵/Buzhen进攻"));
  Move(Idle(0), Slot(4));
  std::string defenders = Standing();
  Tap("Buzhen/布阵/UI_按钮_关闭2");
  WaitForAnswer([this] { return !TryFind("Buzhen"); });
  // Loads the player again, so that the checks below see what the server stored and not what the
  // window left in memory. Pet 1 was exchanged and must no longer be marked as standing.
  Reload();
  EXPECT_EQ(Me().myformation.str(), defenders);
  EXPECT_EQ(Me().mypets.Get(1)->pStatusFormation, 0);
}

// A player who goes on while the server is slow is not called back, and can still leave afterwards.
TEST_F(FormationTest, ALateAnswerClosesTheFortOnlyWhileItIsInFront) {
  constexpr const char* kClose = "Buzhen/布阵/UI_按钮_关闭2";
  const struct {
    const char* next;  // tapped before the answer is there
    float wait;        // until it comes
    bool isLeft;
  } kCases[] = {{"学院/obj_魔法学院", 0.1f, false},
                {"学院/obj_魔法学院", 1, false},
                {"标题栏/力/加号", 0.1f, false},
                {kClose, 0.1f, true},
                {nullptr, 0.1f, true}};
  Prepare(14, ",,,,1,,,,");
  Me().Enable()->驯兽师技能()->SetEnabled(true);
  int place = 4;
  for (auto& [next, wait, isLeft] : kCases) {
    OpenPanel<Buzhen>("Buzhen");
    // The pet goes back and forth between places 4 and 0 (4 - 4 = 0, 4 - 0 = 4), so each round has
    // a change to save and closing has an answer to wait for.
    Move(Slot(place), Slot(4 - place));
    place = 4 - place;
    WhileSilent([&] {
      Tap(kClose);
      if (next) Tap(next);
      Wait(wait);
    });
    WaitForServer();
    Wait(1);
    EXPECT_EQ(!TryFind("Buzhen"), isLeft) << next;
    if (isLeft) continue;
    // The late answer must not bring the window to the front either.
    EXPECT_FALSE(Sees("Buzhen")) << "the player is elsewhere, after " << wait;
    // Going back shows the window again, and closing must work a second time: the first,
    // unfinished attempt may not block it.
    FullWindowManager::Instence()->Back();
    Wait(1);
    EXPECT_TRUE(Sees("Buzhen"));
    Tap(kClose);
    WaitForAnswer([this] { return !TryFind("Buzhen"); });
  }
}

TEST_F(FormationTest, WhoArrangesOnIsNotThrownOut) {
  Prepare(14, ",,,,1,,,,");
  OpenPanel<Buzhen>("Buzhen");
  Move(Slot(4), Slot(0));
  // The pet is moved again after closing was tapped and before the answer comes. That answer
  // belongs to the older arrangement, so it must leave the window open.
  WhileSilent([&] {
    Tap("Buzhen/布阵/UI_按钮_关闭2");
    Move(Slot(0), Slot(7));
  });
  WaitForServer();
  Tap("Buzhen/布阵/UI_按钮_关闭2");
  WaitForAnswer([this] { return !TryFind("Buzhen"); });
  // The second closing saves the last arrangement, with pet 1 on place 7, and not the one that was
  // sent first.
  EXPECT_EQ(Me().myformation, ",,,,,,,1,");
}

}  // namespace
}  // namespace game
