// The academy: hands and sets, the game of a day, skills for battle.
#include "cards/effects/closing_pick.h"
#include "cards/effects/deal.h"
#include "cards/effects/flights.h"
#include "cards/effects/lessons.h"
#include "cards/forms/fit.h"
#include "cards/forms/info.h"
#include "cards/forms/show.h"
#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "cards/table/mana.h"
#include "cards/table/pile.h"
#include "cards/table/screen.h"
#include "cards/table/skill_row.h"
#include "core/text/split.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "kit/island.h"
#include "net/requests/manor.h"
#include "net/requests/village_n_to_y.h"
#include "ui/lists/list_view.h"
#include "ui/screens.h"

namespace game {
namespace {

using server::BonDocument;
using Manager = DataManager_BeastlordSkill;
using Screen = SubScreen_RoleSkill;

// Plays the academy's card game by taps on its screen against the local server, and compares the
// table with the player's record and the diamonds spent. Record and Deck write the game into the
// server's copy of the player, and Record then reloads the client; Deck doesn't, so before a
// screen opens it comes first. OpenAcademy brings up the table from that record, and WaitForState
// holds a test back until the table has reached a state and stands still. An id names a skill and
// its part: 9501_2 is part 2 of skill 9501.
class CardsTest : public kit::IslandTest {
 protected:
  CardsTest() { SignIn(); }
  Manager& Game() { return *Manager::instance(); }
  Screen& Table() { return *Screen::instance; }
  // A game under way; without that the first one would be a lesson.
  void Record(std::initializer_list<BonDocument> changes) {
    ChangePlayer([&](BonDocument player) {
      BonDocument record = player["myRoleSkillGM"].AsBonDocument();
      // Set before the changes, which are applied in order and may overwrite it: the lesson with
      // another set passes isGuide as true. In the same way a later document wins over an earlier
      // one.
      record.Set("isGuide", false);
      for (const BonDocument& change : changes) {
        for (const auto& element : change) record.Set(element.name, element.value);
      }
    });
    Reload();
  }
  // Nine different skills, so the hand holds neither a set nor a pair that lacks one card, and a
  // game can go on to its draws.
  static constexpr const char* kPoorHand = "9501_1,9502_2,9503_1,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1";
  void Deck(const String& next) {  // what is left of it
    ChangePlayer([&](BonDocument player) {
      server::Private(player).Set("roleSkillDeck", next);
      player["myRoleSkillGM"].AsBonDocument().Set("poolNum", int(Split(next, ',').size()));
    });
  }
  void OpenAcademy(bool toFit = false) {
    OpenScreen("RoleSkill", toFit);
    WaitForAnswer([] { return bool(Screen::instance); });
    Wait(0.5f);
  }
  void WaitForState(int state) {
    // The state can change while cards still fly, so both conditions are needed before the next
    // tap. A state that is only passed through has to be waited for without this method.
    WaitForAnswer([&] { return Table().curState == state && !Table().HasAnimation(); }, 6);
    Wait(0.1f);
  }
  Node* HandCard(int place) { return Table().trsContent我的碎片->Child(place); }
  String Hand() { return JoinIDs(Game().list我的碎片); }
};

// --- hands ---

TEST_F(CardsTest, HandsAreArrangedAndTheirSetsLit) {
  // sets holds the places in the arranged hand where a set of three begins, and their order
  // counts, as the vectors are compared whole: parts 1 to 3 of two skills give {3, 0}. Parts 1, 2
  // and 1 of one skill are no set. Of five equal cards only four stay in the arranged hand.
  struct {
    const char *hand, *arranged;
    std::vector<int> sets;
  } const cases[] = {
      {"", "", {}},
      {"9501_3,9501_1,9501_2", "9501_1,9501_2,9501_3", {0}},
      {"9501_1,9501_2,9501_1", "9501_1,9501_2,9501_1", {}},
      {"9502_1,9501_2,9501_1,9501_3", "9501_1,9501_2,9501_3,9502_1", {0}},
      {"9501_1,9501_1,9501_1,9501_1,9501_1", "9501_1,9501_1,9501_1,9501_1", {}},
      {"9502_3,9501_2,9502_2,9501_1,9502_1,9501_3", "9501_1,9501_2,9501_3,9502_1,9502_2,9502_3", {3, 0}},
  };
  for (const auto& each : cases) {
    Cards arranged = Manager::Do我的碎片排序(Game().SplitFramgmentData(each.hand));
    EXPECT_EQ(JoinIDs(arranged), each.arranged);
    EXPECT_EQ(Manager::Check麻将(arranged), each.sets) << each.hand;
    for (int i = 0; i < arranged.Count(); ++i) {
      bool isLit = std::ranges::any_of(each.sets, [&](int start) { return i >= start && i < start + 3; });
      EXPECT_EQ(arranged[i]->state,
                isLit ? Manager::BeastlordSkill_碎片状态_亮了 : Manager::BeastlordSkill_碎片状态_翻牌);
    }
  }
  Cards mixed = Game().SplitFramgmentData("9502_1,9501_3,9501_1,9501_2");
  EXPECT_EQ(JoinIDs(Manager::Do我的碎片排序123(mixed)), "9501_1,9501_2,9501_3,9502_1");
  EXPECT_EQ(JoinIDs(Manager::Do我的碎片排序111(mixed)), "9501_1,9501_2,9501_3,9502_1");
  // Check麻将111 finds three equal cards instead of three different parts: after the lone 9501_1
  // they begin at place 1.
  Cards same = Manager::Do我的碎片排序111(Game().SplitFramgmentData("9501_1,9502_2,9502_2,9502_2"));
  EXPECT_EQ(Manager::Check麻将111(same), std::vector{1});
}

TEST_F(CardsTest, PairsThatLackOneCardAreMarked) {
  Cards hand =
      Manager::Do我的碎片排序(Game().SplitFramgmentData("9501_1,9501_2,9501_1,9503_3,9503_1,9504_1"));
  EXPECT_TRUE(Manager::Do找出并标记二缺一(hand));
  String marked = "";
  for (const Card& card : hand)
    marked = Concat(marked, int(card->state == Manager::BeastlordSkill_碎片状态_二缺一));
  // Two different parts of one skill make a pair. Places 0 and 1 hold parts 1 and 2 of 9501,
  // places 3 and 4 parts 1 and 3 of 9503. The second 9501_1 at place 2 and the lone 9504_1 at the
  // end stay unmarked.
  EXPECT_EQ(marked, "110110");
  EXPECT_EQ(JoinIDs(Manager::PairWith(hand, hand[4])), "9503_1,9503_3");
  EXPECT_FALSE(Manager::Do找出并标记二缺一(Game().SplitFramgmentData("9501_1,9502_2")));
}

TEST_F(CardsTest, TheRecordIsReadWhenItChanges) {
  TD_RoleSkillGM& record = *Me().myRoleSkillGM;
  record.pool = "9501_1,9502_2";
  EXPECT_EQ(JoinIDs(Game().listPool()), "9502_2,9501_1");
  Card card = Game().listPool()[0];
  record.pool = "";
  EXPECT_EQ(Game().listPool()[0], card) << "stays until others come";
  record.pool = "9503_1";
  EXPECT_EQ(JoinIDs(Game().listPool()), "9503_1");
  // Only the first entry is whole. The others have a word for an id, a part 4, a skill that isn't
  // known and no part at all; each is reported and dropped, and the hand still loads.
  record.hold = "9501_1,x_1,9501_4,9999_1,9502";
  for (const char* broken : {"x_1", "9501_4", "9999_1", "9502"}) ExpectError(Concat("\"", broken, "\""));
  EXPECT_EQ(JoinIDs(Game().listHold()), "9501_1");
  record.buyHDLTimes = 1, record.buyTimes = 2;
  // The closing pick costs ten diamonds for each one already made, so 1 gives 10 and 3 gives 30.
  // More draws have a price of their own, 40 after two purchases.
  EXPECT_EQ(Game().GetFBMoney海捞(), 10);
  EXPECT_EQ(Game().GetFBMoney购买次数(), 40);
  record.buyHDLTimes = 3;
  EXPECT_EQ(Game().GetFBMoney海捞(), 30);
}

TEST_F(CardsTest, AGameLastsUntilTheClientBeginsTheNextDay) {
  Record({{{"status", Manager::BeastlordSkill_state_已换牌}, {"hold", kPoorHand}, {"times", 3}}});
  Deck("9510_1,9510_2");
  server::TurnClock tomorrow(kDay);
  auto ask = [&](const Ref<Base_Upload>& request) {
    bool done = false;
    GSHttp::Instance()->Send(request, [&](GameCmdContext&) { done = true; });
    WaitForAnswer([&] { return done; });
  };
  // It is already the next day for the server, yet this draw still belongs to the old game: it
  // takes one of three draws and brings the first card of the deck. Only the refresh below clears
  // the hand and gives ten draws.
  ask(New<UL_villagecp_roleskill_draw>());
  EXPECT_EQ(Me().myRoleSkillGM->times, 2);
  EXPECT_EQ(Me().myRoleSkillGM->news, "9510_1");
  ask(New<UL_manor_index_refreshByDay>());
  EXPECT_EQ(Me().myRoleSkillGM->times, 10);
  EXPECT_EQ(Me().myRoleSkillGM->hold, "");
}

// --- the first game ---

TEST_F(CardsTest, WhoseMoveIsRefusedInALessonCanLeave) {
  OpenAcademy();
  ReadDialogue();
  WaitForState(Screen::BeastlordSkillForm_state_换牌);
  ReadDialogue();
  for (int place : {6, 7, 8}) {
    Tap(HandCard(place));
    Wait(0.2f);
  }
  // Set up once the table is dealt, so that the exchange itself is what fails. The lesson is still
  // on at this point, and the way back has to work all the same.
  server.Misbehave("villagecp/roleskill/change", server::LocalServer::Fault::Denied);
  Tap("换牌开始");
  WaitForServer();
  Tap("MessageBox/window/b_ok");
  Wait(0.5f);
  Tap("SubScreen_RoleSkill/页/标题栏/回");
  WaitUntil([] { return !Screen::instance; });
}

TEST_F(CardsTest, TheFirstGameIsTaught) {
  OpenAcademy();
  ReadDialogue();
  WaitForState(Screen::BeastlordSkillForm_state_换牌);
  ReadDialogue();
  SavePicture("cards_lesson");
  for (int place : {6, 7, 8}) {
    Tap(HandCard(place));
    Wait(0.2f);
  }
  Tap("换牌开始");
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  EXPECT_EQ(Game().status(), Manager::BeastlordSkill_state_已换牌);
  EXPECT_EQ(Hand(), "9501_1,9501_2,9504_1,9504_2,9506_2,9508_1,9509_2,9511_1,9513_3");
  ReadDialogue();
  Tap("抽牌/开始");
  WaitForState(Screen::BeastlordSkillForm_state_出牌);
  ReadDialogue();
  for (int tap = 0; tap < 2; ++tap) {
    // The first tap lifts the card and the second plays it. Place 7 holds 9511_1, which belongs to
    // no pair; the drawn card then completes 9501, whose set begins at place 0 and is taken there.
    Tap(HandCard(7));
    Wait(0.2f);
  }
  WaitForState(Screen::BeastlordSkillForm_state_拾取技能);
  ReadDialogue();
  SavePicture("cards_lesson_set");
  Tap(HandCard(0));
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  EXPECT_FALSE(Game().isGuide());
  EXPECT_EQ(Me().myRoleSkill[9501]->lv, 1);
  Wait(0.5f);
  EXPECT_FALSE(TryFind("GuideMask"));
  SavePicture("cards_learnt");
}

// Not all play the first game as it is taught.
TEST_F(CardsTest, TheLessonMarksTheSetThatThereIs) {
  // The set is 9504 at places 3 to 5, not the one at place 0 that the taught game ends with, so a
  // mark at a fixed place would point at the wrong cards.
  Record({{{"isGuide", true},
           {"status", 3},
           {"times", 3},
           {"hold", "9501_1,9502_2,9503_1,9504_1,9504_2,9504_3,9506_1,9507_2,9508_3"}}});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_拾取技能);
  ReadDialogue();
  SavePicture("cards_lesson_other_set");
  Tap(HandCard(3));
  WaitForAnswer([&] { return Me().myRoleSkill.Has(9504); });
}

// --- a day ---

TEST_F(CardsTest, CardsAreDrawnAndPlayed) {
  Deck("9510_1,9511_2,9512_3");
  Record({{{"status", 0}, {"hold", kPoorHand}}});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_换牌);
  EXPECT_EQ(Game().list我的碎片.Count(), Game()._HoldNum());
  SavePicture("cards_exchange");
  Tap("换牌开始");
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  Tap("抽牌/开始");
  WaitForState(Screen::BeastlordSkillForm_state_出牌);
  String hand = Hand();
  Tap(HandCard(2));
  EXPECT_EQ(Game().list我的碎片[2]->state, Manager::BeastlordSkill_碎片状态_准备出牌);
  // Lifting the drawn card puts the one at place 2 down again. The second tap below plays the
  // drawn card itself, so the hand stays as it was and the discard pile holds one.
  Tap("item摸牌");
  EXPECT_EQ(Game().list我的碎片[2]->state, Manager::BeastlordSkill_碎片状态_翻牌) << "one at a time";
  Wait(0.2f);
  SavePicture("cards_drawn");
  Tap("item摸牌");
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  EXPECT_EQ(Hand(), hand);
  EXPECT_EQ(Table().cardPool废牌->cardCount, 1);
  EXPECT_EQ(Game().energy(), 5);
}

TEST_F(CardsTest, DiamondsShowWhatComesAndBuyMoreDraws) {
  Deck("9510_1,9511_2,9512_3,9513_1,9514_2,9515_3");
  Record({{{"status", 3}, {"hold", kPoorHand}, {"times", 2}}});
  int diamonds = Me().FBMoney;
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  for (const char* route : {"preview", "draw"}) {  // each brings the table; one that doesn't is asked again
    server.Misbehave(Concat("villagecp/roleskill/", route), server::LocalServer::Fault::Empty);
    ExpectError("下行数据解析错误");
  }
  Tap("透视");
  Wait(0.5f);
  EXPECT_NE(TextOf("MessageBox/window/msg").find("5 张牌"), std::string::npos) << TextOf("MessageBox");
  Tap("MessageBox/window/b_y");
  // The table was in the drawing state before the tap too, so waiting for that alone could end at
  // once. Seeing the dealing state first proves that the preview has begun.
  WaitForAnswer([&] { return Table().curState == Screen::BeastlordSkillForm_state_透视发牌; });
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  SavePicture("cards_preview");
  EXPECT_EQ(JoinIDs(Game().list预览碎片), "9514_2,9513_1,9512_3,9511_2,9510_1")
      << "the next one at the right";
  for (const char* next : {"9510_1", "9511_2"}) {
    Tap("抽牌/开始");
    WaitForState(Screen::BeastlordSkillForm_state_出牌);
    EXPECT_EQ(Table().item摸牌->beastlordSkillFragmentData()->GetID(), next);
    for (int tap = 0; tap < 2; ++tap) Tap("item摸牌"), Wait(0.1f);
    // What follows depends on the draws left: the first of two leads back to drawing, the second
    // to the choice of buying. So the test waits for the end of the playing state instead of
    // naming the next one.
    WaitForAnswer([&] { return Table().curState != Screen::BeastlordSkillForm_state_出牌; });
    Wait(0.5f);
  }
  EXPECT_EQ(Table().curState, Screen::BeastlordSkillForm_state_选择买次数或者海捞);
  SavePicture("cards_no_draws");
  Tap("买次海捞/买");
  Wait(0.5f);
  Tap("MessageBox/window/b_ok");  // fewer cards are left than would be bought
  Wait(0.5f);
  // The ten diamonds are the preview's. Four of six cards are left, too few for ten draws, so the
  // purchase took nothing; it would have cost 20.
  EXPECT_EQ(Me().FBMoney, diamonds - 10);
}

TEST_F(CardsTest, MoreDrawsAreBought) {
  String deck = "9510_1";
  // Eleven cards in all, enough for the ten draws of one purchase, which is refused when fewer are
  // left.
  for (int i = 0; i < 10; ++i) deck = Concat(deck, ",9511_2");
  Deck(deck);
  Record({{{"status", 3}, {"hold", kPoorHand}, {"times", 0}}});
  int diamonds = Me().FBMoney;
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_选择买次数或者海捞);
  Tap("买次海捞/买");
  Confirm();
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  EXPECT_EQ(Game().leftTimes免费抽取(), 10);
  EXPECT_EQ(Me().FBMoney, diamonds - 20);
}

TEST_F(CardsTest, TheAcademyMayBeLeftDuringTheWinningPick) {
  Deck("9510_1");
  Record({{{"status", 3},
           {"hold", "9501_1,9501_2,9503_1,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1"},
           {"times", 0}}});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_选择买次数或者海捞);
  Tap("买次海捞/捞");
  WaitForState(Screen::BeastlordSkillForm_state_海捞);
  // The hand lacks 9501_3, and an empty pool tells that it was found. The count is read before the
  // tap, as the answer raises it by one; the first pick is free and needs no confirmation.
  for (int place = 0; place < 5 && !Me().myRoleSkillGM->pool.IsEmpty(); ++place) {
    int picks = Game().buyHDLTimes();
    Tap(Table().trsContent庄的碎片->Child(place));
    if (picks > 0) Confirm();
    WaitForAnswer([&] { return Game().buyHDLTimes() == picks + 1; });
    // No wait after the last pick: the screen is to be left while its cards may still move.
    if (!Me().myRoleSkillGM->pool.IsEmpty())
      WaitForAnswer([&] { return !Table().HasAnimation(); }), Wait(0.3f);
  }
  ASSERT_TRUE(Me().myRoleSkillGM->pool.IsEmpty());
  Table().Btn_关闭();
  WaitForAnswer([] { return !Screen::instance; });
  EXPECT_FALSE(HasNews("RoleSkill"));
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_技能装备);
}

TEST_F(CardsTest, TheClosingPickEndsTheDay) {
  Deck("9510_1");
  Record({{{"status", 3},
           {"hold", "9501_1,9501_2,9503_1,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1"},
           {"times", 0}}});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_选择买次数或者海捞);
  Tap("买次海捞/捞");
  WaitForState(Screen::BeastlordSkillForm_state_海捞);
  SavePicture("cards_closing_pick");
  int diamonds = Me().FBMoney, price = 0;
  for (int place = 0; place < 5 && Table().curState == Screen::BeastlordSkillForm_state_海捞; ++place) {
    int picks = Game().buyHDLTimes();
    Tap(Table().trsContent庄的碎片->Child(place));
    if (picks > 0) {
      Confirm();
      // The picks cost 0, 10, 20 and so on: a set found at the third place has cost 30.
      price += 10 * picks;
    }
    WaitForAnswer([&] { return Game().buyHDLTimes() == picks + 1; });
    Wait(0.3f);
    if (place == 0) SavePicture("cards_picked");
    WaitForAnswer([&] { return !Table().HasAnimation(); });
    Wait(0.3f);
  }
  EXPECT_EQ(Table().curState, Screen::BeastlordSkillForm_state_技能装备) << "one of five completes a set";
  EXPECT_EQ(Me().FBMoney, diamonds - price);
  int experience = 0;
  for (auto [id, skill] : Me().myRoleSkill) experience += skill->exp;
  EXPECT_EQ(experience, 20);
  SavePicture("cards_day_over");
  Tap("MessageBox/window/b_ok");
  Wait(0.4f);
  EXPECT_TRUE(Table().beastlordSkillFitForm->Owner().IsActive());
  EXPECT_FALSE(HasNews("RoleSkill"));
  server::TurnClock tomorrow(86400);
  Reload();
  EXPECT_EQ(Game().status(), Manager::BeastlordSkill_state_开局);
}

TEST_F(CardsTest, MagicCompletesAPair) {
  Deck("9510_1,9511_2,9512_3");
  Record({{{"status", 3},
           {"hold", "9501_1,9502_1,9502_3,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1"},
           {"times", 3},
           {"energy", 50}}});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_摸牌);
  Tap("mana");
  WaitForState(Screen::BeastlordSkillForm_state_选择二缺一);
  SavePicture("cards_magic");
  Tap(HandCard(2));
  WaitForAnswer([&] { return Table().HasAnimation(); });
  Wait(0.3f);
  SavePicture("cards_magic_flight");
  Vec2 landed;
  WaitForAnswer([&] {
    // The flying icon is gone when the animation ends, so its place is noted on every look; the
    // last one noted is where it landed.
    auto* flight = Table().trsEffect->Get<Effect_MakeSkillAndMove>();
    if (flight && flight->Owner().ChildCount()) landed = flight->Owner().Child(0)->WorldPosition();
    return Table().curState == Screen::BeastlordSkillForm_state_摸牌 && !Table().HasAnimation();
  });
  Vec2 cell = Table().listView我的技能->GetItem(1)->Owner().WorldRect().Centre();
  EXPECT_LT((landed - cell).Length(), 15) << "the new skill's icon";
  EXPECT_EQ(Me().myRoleSkill[9502]->lv, 1);
  EXPECT_EQ(Game().energy(), 0);
  // The pair has left the hand and the deck's first two cards have filled it up again: seven and
  // two make nine. The magic used all 50 energy.
  EXPECT_EQ(Hand(), "9501_1,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1,9510_1,9511_2");
}

// Whenever the player comes back, the table is as the server has it.
TEST_F(CardsTest, TheGameGoesOnWhereItWasLeft) {
  const char* const drawn = "9501_1,9502_2,9503_1,9504_2,9505_3,9506_1,9507_2,9508_3,9509_1,9516_3";
  // state and row are what the screen must come to from the record alone; a case without a row
  // expects it empty. drawn has ten cards: nine of the hand and the drawn one, which the table
  // shows apart.
  struct {
    const char* what;
    BonDocument record;
    int state;
    const char* row = "";
  } const cases[] = {
      {"not exchanged yet", {{"status", 0}, {"hold", kPoorHand}}, Screen::BeastlordSkillForm_state_换牌},
      {"exchanged", {{"status", 1}, {"hold", kPoorHand}}, Screen::BeastlordSkillForm_state_摸牌},
      {"a card is drawn", {{"status", 2}, {"hold", drawn}}, Screen::BeastlordSkillForm_state_出牌},
      {"a set",
       {{"status", 3}, {"times", 0}, {"hold", "9501_1,9501_2,9501_3"}},
       Screen::BeastlordSkillForm_state_拾取技能},
      {"no draws",
       {{"status", 3}, {"times", 0}, {"hold", kPoorHand}},
       Screen::BeastlordSkillForm_state_选择买次数或者海捞},
      {"previewed",
       {{"status", 4}, {"hold", kPoorHand}, {"pool", "9501_1,9502_2"}},
       Screen::BeastlordSkillForm_state_摸牌,
       "9502_2,9501_1"},
      {"previewed and drawn",
       {{"status", 4}, {"hold", drawn}, {"pool", "9501_1"}},
       Screen::BeastlordSkillForm_state_出牌,
       "9501_1"},
      {"one closing card is taken",
       {{"status", 5},
        {"hold", kPoorHand},
        {"pool", "9501_1,9502_1,9503_1,9504_1,9505_1"},
        {"discard", "9504_1"},
        {"HDLindex", "1"}},
       Screen::BeastlordSkillForm_state_海捞,
       "9501_1,9501_1,9501_1,9504_1,9501_1"},
      {"the day is over",
       {{"status", 5}, {"hold", kPoorHand}, {"pool", "9501_1,9502_1"}},
       Screen::BeastlordSkillForm_state_技能装备},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    // The record outlives a case, so the fields that an earlier one may have set are put back
    // first, and the case's own values then replace them.
    Record({{{"times", 3}, {"poolNum", 100}, {"pool", ""}, {"discard", ""}, {"HDLindex", ""}}, each.record});
    OpenAcademy();
    WaitForState(each.state);
    EXPECT_EQ(Table().item摸牌->Owner().IsActive(), each.state == Screen::BeastlordSkillForm_state_出牌);
    EXPECT_LE(Game().list我的碎片.Count(), Game()._HoldNum());
    const ListView& row = *Table().listView庄的碎片;
    String shown = "";
    for (int i = 0; i < row.dataSource.Count(); ++i)
      shown =
          Concat(shown, i ? "," : "", static_cast<BeastlordSkillFragmentData*>(row.dataSource[i])->GetID());
    // Closing cards not yet taken don't tell what they are: all four read 9501_1, though the pool
    // holds others, and only the taken 9504_1 is shown in its place.
    EXPECT_EQ(shown, each.row);
    Table().Btn_关闭();
    WaitForAnswer([] { return !Screen::instance; });
    Wait(0.5f);
    if (Node* box = TryFind("MessageBox")) box->Destroy();
  }
}

// --- skills for battle ---

TEST_F(CardsTest, LearntSkillsAreDraggedIntoSlots) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 20);
    BonDocument skills;
    for (int id : {9501, 9502, 9503}) {
      skills.Set(
          Concat(id),
          BonDocument{
              {"uId", player["uId"]}, {"rkId", id}, {"lv", 1}, {"exp", 20}, {"index", id == 9503 ? 2 : 0}});
    }
    player.Set("myRoleSkill", skills);
  });
  Reload();
  OpenAcademy(true);
  auto slot = [&](int place) { return Table().beastlordSkillFitForm->listViewFit->GetItem(place); };
  auto cell = [&](int place) { return Table().beastlordSkillFitForm->listViewAll->GetItem(place); };
  auto drag = [&](ListViewItem* from, ListViewItem* to) {
    DragAt(from->Owner().WorldRect().Centre(), to->Owner().WorldRect().Centre());
    WaitForServer();
  };
  // The slot number of each skill in a row, 0 for none. At first it reads 002, as 9503 is fitted;
  // the leftmost slot is number 1. After 9501 goes there it reads 102, after the exchange 201, and
  // 200 once the skill in slot 1, now 9503, is taken out.
  auto places = [&] {
    return Concat(Me().myRoleSkill[9501]->index, Me().myRoleSkill[9502]->index,
                  Me().myRoleSkill[9503]->index);
  };
  SavePicture("cards_fit");
  drag(cell(0), slot(0));
  EXPECT_EQ(places(), "102");
  drag(cell(0), slot(3));
  EXPECT_EQ(places(), "102") << "that slot is locked";
  drag(cell(4), slot(1));
  EXPECT_EQ(places(), "102") << "not learnt";
  drag(slot(0), slot(1));
  EXPECT_EQ(places(), "201") << "they change places";
  Tap(&slot(0)->Owner());
  Wait(0.3f);
  SavePicture("cards_skill_info");
  Tap("trsBtn卸载");
  WaitForServer();
  EXPECT_EQ(places(), "200");
  EXPECT_FALSE(Table().beastlordSkillInfoForm->Owner().IsActive());
  Reload();
  EXPECT_EQ(places(), "200") << "the server remembers";
}

TEST_F(CardsTest, ThePartsOfASkillAreShown) {
  Record({});
  OpenAcademy();
  WaitForState(Screen::BeastlordSkillForm_state_换牌);
  Tap("关于");
  Wait(0.9f);
  SavePicture("cards_parts");
  EXPECT_TRUE(Table().HasAnimation());
  Wait(1.2f);
  EXPECT_TRUE(Sees("trsSkillItem"));
  Tap("beastlordSkillShowForm/窗口/关");
  Wait(2);
  EXPECT_FALSE(Table().HasAnimation());
}

// --- widgets ---

TEST_F(CardsTest, PilesStandAsHighAsTheyAreLarge) {
  auto* pile = OpenText("pile: CardPile")->Get<CardPool>();
  pile->SetData(nullptr);
  pile->Set牌数量(96);
  Wait(0.1f);
  EXPECT_EQ(pile->rect厚度->Size().y, 35);
  EXPECT_EQ(pile->rect影子->Position().x, -60);
  EXPECT_EQ(pile->card->State(), Manager::BeastlordSkill_碎片状态_扣牌);
  // The count is held between 0 and 192: 96 and 500 more stop at 192, and 500 fewer stop at 0,
  // where the pile hides itself.
  pile->Add牌数量(500);
  EXPECT_EQ(pile->cardCount, 192);
  pile->Add牌数量(-500);
  EXPECT_EQ(pile->cardCount, 0);
  EXPECT_FALSE(pile->Owner().IsActive());
}

}  // namespace
}  // namespace game
