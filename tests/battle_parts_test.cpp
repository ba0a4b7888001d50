// The parts of the battle's screen, each on its own.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/figures/fixed_point.h"
#include "battle/figures/qv_sprite.h"
#include "battle/playback/fight_screen.h"
#include "battle/results/fight_result.h"
#include "battle/results/fight_role_info.h"
#include "battle/trainer/skill_icons.h"
#include "core/lng.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "kit/island.h"
#include "res/res2.h"
#include "ui/pets/pet_icon.h"

namespace game {
namespace {

// Tests the battle's screen in pieces: the fixed-point numbers, the figures, the playback of a
// report, the trainers' skills and the result. Reports are written as short texts with single
// quotes, which Json turns into double ones before parsing, so no value may contain an apostrophe.
// OpenBattle wraps such entries in a whole report and opens a window on it. From there a test
// either lets frames pass until the playback gets somewhere, or sets a state by hand and calls
// Logic tick by tick.
BonDocument Json(std::string text) {
  std::replace(text.begin(), text.end(), '\'', '"');
  return BonDocument::FromJsonString(text);
}

// --- numbers ---

TEST(BattleMaths, FixedPoint) {
  using M = QVMathFP;
  // A whole 1 is 64. The root of 4 is 2, thus 128, and the root of 2 is cut off to 90. With 0 as
  // second argument only a rough first guess of 1.5 comes back, 96 instead of 90. ToFPEX adds
  // thousandths: 3 and 500 make 3.5 * 64 = 224, and both parts carry the sign. A quotient that is
  // too large stops at the limits of int32 instead of wrapping round. ToInt rounds down, so the
  // smallest step below zero becomes -1.
  const std::pair<int, int> cases[] = {{M::sqrt(M::ToFP(4)), 128},
                                       {M::sqrt(M::ToFP(2)), 90},
                                       {M::sqrt(16), 32},
                                       {M::sqrt(128, 0), 96},
                                       {M::ToFPEX(3, 500), 224},
                                       {M::ToFPEX(-1, -500), -96},
                                       {M::ToFPEX(0, 999), 63},
                                       {M::div(192, 128), 96},
                                       {M::div(1073741824, 1), INT32_MAX},
                                       {M::div(-1073741824, 1), INT32_MIN},
                                       {M::ToInt(-1), -1}};
  for (auto& [is, expected] : cases) EXPECT_EQ(is, expected);
}

TEST(BattleMaths, ADodgeLeapsAwayAndComesBack) {
  for (int way : {1, -1}) {
    GuiJiTanHuang spring;
    // Place, speed and pull, the last two in 64ths. The start is cut off to 100; the first step is
    // 1600 / 64 = 25, and each later one is 8 smaller: 17, 9, 1, -7, -15, -23. That gives the
    // places listed below.
    spring.Init(float(way) * 100.7f, way * 1600, way * -512);
    for (int at : {125, 142, 151, 152, 145, 130, 107}) {
      EXPECT_FALSE(spring.Update());
      EXPECT_EQ(spring.GetPos(), way * at);
    }
    // The next step of -31 would lead to 76, past the start. The spring reports its end and stands
    // exactly where it began.
    EXPECT_TRUE(spring.Update());
    EXPECT_EQ(spring.GetPos(), way * 100);
  }
}

// --- figures ---

class BattlePartsTest : public kit::IslandTest {
 protected:
  // A battle that never begins: two pets on each side, in slots 0 and 4.
  FightUI& OpenBattle(const std::string& process = "", int win = 1, const char* skills = "") {
    // Some tests open several battles in a row; the player signs in only for the first.
    if (!MainData::role) SignIn();
    // Both sides get the same pets. The nulls keep slots 1 to 3 empty, so that 10104 stands in
    // slot 4.
    std::string side =
        "'Monsters': [{'ResId': 10101, 'Level': 3, 'HP': 90, 'HPMax': 100, 'HpRemain': 5}, null,"
        " null, null, {'ResId': 10104, 'Level': 8, 'HP': 200, 'HPMax': 200}]";
    // Side A carries the player's own id; side B has none and brings the trainer's skills.
    BonDocument report =
        Json(Concat("{'Init': {'A': {'uId': ", Me().uId, ", ", side, "}, 'B': {", side, ", 'RSkills': [",
                    skills, "]}}, 'Process': [", process, "], 'Result': {'Win': ", win, ", 'Score': 2}}"));
    // A copy, so that each battle has a window of its own which a test may destroy.
    Node* window = UIRoot()->Copy(ui);
    window->SetActive(true);
    auto* battle = window->Get<FightUI>();
    battle->SetData(FightConfig::Create切磋(report, nullptr, {}));
    return *battle;
  }
  static Node* UIRoot() { return Res2::Load<Template>("UI/Fight/FightUI.prefab")->Root(); }
};

TEST_F(BattlePartsTest, AFigureCountsLoopsAndStartsAgain) {
  Ref<Template> seed = Res2::Load<Template>("FightEffects/10003.prefab");
  QVSprite* sprite = QVSprite::Create(*seed);
  sprite->Owner().SetParent(ui);
  sprite->SetCurAnimate(0, false);
  int done = 0;
  sprite->AnimeDone.Add(Handler<>([&] { ++done; }));
  Frames();
  EXPECT_EQ(sprite->loopCount, 0);
  WaitUntil([&] { return sprite->loopCount == 1; });
  EXPECT_EQ(done, 1);
  // Choosing the animation that is already set must start it again, with the loops counted from 0.
  sprite->SetCurAnimate(0, false);
  EXPECT_EQ(sprite->loopCount, 0);
  sprite->SetFlipX(true);
  sprite->SetScale(2);
  // SetScale comes after SetFlipX and must keep the sign of the width, hence -2 and 2.
  EXPECT_EQ(sprite->Owner().Scale(), (Vec2{-2, 2})) << "it stays mirrored";
  QVSprite* empty = QVSprite::Create(*Res2::Load<Template>("UI/Fight/Dummy.prefab"));
  empty->SetCurAnimate("attack", false);
  // Without a picture no loop would ever end, and a wait for the count would hang. It is 1 at once
  // instead.
  EXPECT_EQ(empty->loopCount, 1) << "nobody waits for a figure that has no picture";
}

TEST_F(BattlePartsTest, IconsOfStatesComeAndGo) {
  FightUI& battle = OpenBattle();
  FightScreenMonster& pet = *battle.fs->FighterAt(0, 0);
  // The rows build on each other, since all go to the same pet. A state with 0 takes away its own
  // icon only: 'Shui' at 0 changes nothing here, and 'Yun' at 0 leaves 'HuDun' standing.
  struct {
    const char* state;
    std::vector<int> shown;
  } const cases[] = {{"{'Yun': 1, 'ZhongDu': 1}", {FightProcessState::buff_yun}},
                     {"{'HuiFu': 1, 'KongZhi': 1}", {FightProcessState::buff_yun}},
                     {"{'HuDun': 1}", {FightProcessState::buff_yun, FightProcessState::buff_huDun}},
                     {"{'Shui': 0}", {FightProcessState::buff_yun, FightProcessState::buff_huDun}},
                     {"{'Yun': 0}", {FightProcessState::buff_huDun}}};
  for (auto& each : cases) {
    FightTo to;
    to.Parse(Json(Concat("{'State': ", each.state, "}")));
    // Ended states are cleared before new ones are made, both from the same entry.
    pet.debuffManager.CheckAndClearDebuff(to);
    pet.debuffManager.CreatDebuff(to);
    std::vector<int> shown;
    for (const FightProcessState& buff : pet.debuffManager.buffs) shown.push_back(buff.type);
    EXPECT_EQ(shown, each.shown) << each.state;
  }
}

TEST_F(BattlePartsTest, PoisonTakesItsTime) {
  FightUI& battle = OpenBattle("{'Buff': 1, 'Id': 4, 'To': [{'Side': 'A', 'Index': 0, 'HP': 70}]}");
  FightScreen& screen = *battle.fs;
  // Goes straight to the fighting state, so that the ticks below count from the first entry.
  screen.nextState = FightScreen::FIGHT_STATE_FIGHTING;
  const FightScreenMonster& pet = *screen.FighterAt(0, 0);
  // Six ticks leave the 90 points as they are; the seventh brings them down to 70.
  for (int tick = 1; tick < 7; ++tick) screen.Logic();
  EXPECT_EQ(pet.curHp, 90);
  screen.Logic();
  EXPECT_EQ(pet.curHp, 70);
  while (!pet.isOver) screen.Logic();
  for (int tick = 0; tick < 4; ++tick) screen.Logic();
  EXPECT_TRUE(screen.isFightOver);
}

TEST_F(BattlePartsTest, EntriesThatNameNobodyAreLeftOut) {
  // Slot 7 doesn't exist or is empty, slot 8 likewise, and slot 3 of side B is null in the report.
  // The two rounds around them show how far the playback has come.
  FightUI& battle = OpenBattle(
      "{'Round': 1}, {'From': {'Side': 'A', 'Index': 7}, 'To': []}, {'Buff': 1, 'Id': 4, 'To': [{'Index': "
      "8}]},"
      "{'From': {'Side': 'A', 'Index': 0}, 'To': [{'Side': 'B', 'Index': 3}]}, {'Round': 2}");
  battle.fs->nextState = FightScreen::FIGHT_STATE_FIGHTING;
  // One tick is enough: entries without a fighter take no time, so the last one is read at once
  // and curRound is 2.
  battle.fs->Logic();
  EXPECT_EQ(battle.fs->nextState, FightScreen::FIGHT_STATE_等待结束);
  EXPECT_EQ(battle.fs->curRound, 2);
}

TEST_F(BattlePartsTest, NobodyIsWaitedForForEver) {
  // An entry without 'Index' means slot 0. Each process leads to a fighter who can't do, or can't
  // finish, what the report says of him, where the playback could wait without end.
  const char* const processes[] = {
      // A fighter who dodges doesn't strike back, nor does one who falls.
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'ShanBi': 1, 'FanJi': [{'Side': 'A', 'Index': 0, 'HP': "
      "9}]}]}",
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 0, 'FanJi': [{'Side': 'A', 'Index': 0, 'HP': "
      "9}]}]}",
      // A counter that hits somebody else.
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 50, 'FanJi': [{'Side': 'A', 'Index': 4, 'HP': "
      "9}]}]}",
      // States and a trainer's skill on a pet that is falling.
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 0}]}, {'Buff': 0, 'To': [{'Side': 'B'}]},"
      "{'Buff': 1, 'Id': 4, 'To': [{'Side': 'B', 'HP': 0}]},"
      "{'RSkill': 1, 'From': {'Side': 'A', 'RSId': 9504, 'CD': 3}, 'To': [{'Side': 'B', 'HP': 0}]}",
      // A fallen fighter acts.
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 0}]},"
      "{'From': {'Side': 'A', 'Index': 4, 'JueZhaoId': 10003}, 'To': [{'Side': 'B', 'Index': 4, 'HP': 9}]},"
      "{'From': {'Side': 'B', 'JueZhaoId': 10003}, 'To': [{'Side': 'A', 'HP': 9}]}",
      // A fallen fighter is hit, has life again, and acts.
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 0}]},"
      "{'From': {'Side': 'A', 'Index': 4, 'JueZhaoId': 10003}, 'To': [{'Side': 'B', 'Index': 4, 'HP': 9}]},"
      "{'From': {'Side': 'A'}, 'To': [{'Side': 'B', 'HP': 8}]},"
      "{'From': {'Side': 'B', 'JueZhaoId': 10003}, 'To': [{'Side': 'A', 'HP': 9}]}"};
  for (const char* process : processes) {
    FightUI& battle = OpenBattle(process);
    WaitUntil([&] { return battle.fs->isFightOver; }, 15);
    // The wait gives up after 15, so the end has to be checked once more.
    EXPECT_TRUE(battle.fs->isFightOver) << process;
    // Removed at once, so that the next process plays alone.
    battle.Owner().DestroyNow();
  }
}

// Special moves clone, hide and shield a pet; what protects it stays until the report ends it.
TEST_F(BattlePartsTest, SpecialMovesForTheirOwner) {
  // Leaves the braces of 'State' and 'From' open. A state goes in between, and strike closes both
  // before it adds the target.
  const char* const move = "{'From': {'Side': 'A', 'QiShi': 0, 'JueZhaoId': 10003, 'State': {";
  const char* const strike = "}}, 'To': [{'Side': 'B', 'HP': 90}]}";
  // Seven entries: three pairs that switch a state on and off again, then the clone. The third
  // state begins together with a strike, the first two with no target.
  FightUI& battle = OpenBattle(
      Concat(move, "'YinShen': 1}}, 'To': []},", move, "'YinShen': 0", strike, ",", move,
             "'JueDuiFangYu': 1}}, 'To': []},", move, "'JueDuiFangYu': 0", strike, ",", move,
             "'WuZhiBaTi': 1", strike, ",", move, "'WuZhiBaTi': 0", strike, ",", move,
             "}}, 'To': [{'Side': 'A', 'FenShen': 1, 'IndexTo': 2, 'Name': 'X', 'Level': 3, 'ResId': 10101,"
             " 'QiShi': 0, 'HP': 40, 'HPMax': 100}]}"));
  FightScreen& screen = *battle.fs;
  const FightScreenMonster& pet = *screen.FighterAt(0, 0);
  auto isHidden = [&] { return pet.sprite->color().a < 0.5f; };
  auto isProtected = [&] { return bool(pet.spriteBuff); };
  // Waits for the state, notes the entry being played, and then waits until the state ends or the
  // playback is two entries further. A state seen in entry 0 must end in entry 1: index 0 at the
  // end would mean it broke off early, 2 that it stayed too long.
  auto lasts = [&](auto state, const char* picture) {
    EXPECT_TRUE(WaitUntil(state, 15)) << picture;
    int entry = screen.curProcessIndex;
    Frames(3);
    SavePicture(picture);
    WaitUntil([&] { return screen.curProcessIndex > entry + 1 || !state(); }, 15);
    EXPECT_EQ(screen.curProcessIndex, entry + 1) << "the next entry ends it";
    EXPECT_FALSE(state()) << picture;
  };
  lasts(isHidden, "battle_hidden");
  lasts(isProtected, "battle_shielded");
  lasts(isProtected, "battle_armoured");
  // Slot 2 must be empty before, or the wait that follows would prove nothing about the clone.
  EXPECT_FALSE(screen.FighterAt(0, 2));
  WaitUntil([&] { return screen.FighterAt(0, 2) != nullptr; }, 15);
  ASSERT_TRUE(screen.FighterAt(0, 2));
  EXPECT_EQ(screen.FighterAt(0, 2)->curHp, 40);
  Frames(3);
  SavePicture("battle_cloned");
}

TEST_F(BattlePartsTest, ATapTellsAboutAPet) {
  FightUI& battle = OpenBattle();
  Frames(2);
  // The tap goes to the node of the picture inside the figure, not to the fighter's own node.
  Tap(&battle.fs->FighterAt(0, 0)->sprite->sa->Owner());
  Wait(0.3f);
  std::string said = TextOf("Tooltip");
  EXPECT_NE(said.find("90/100"), said.npos) << said;
  SavePicture("battle_tooltip");
}

TEST_F(BattlePartsTest, HitsAreMarked) {
  FightUI& battle = OpenBattle();
  Frames(2);
  struct {
    int side, slot;
    const char* mark;
    int hp;
  } const cases[] = {{0, 0, "'GeDang': 1, 'BaoJi': 1", 30},
                     {0, 4, "'BaoJi': 1, 'ShanBi': 1", 30},
                     {1, 0, "'ShanBi': 1", 90},
                     {1, 4, "'QiShi': 100", 30}};
  for (auto& each : cases) {
    FightScreenMonster& pet = *battle.fs->FighterAt(each.side, each.slot);
    pet.fightTo = New<FightTo>();
    pet.fightTo->Parse(Json(Concat("{'HP': 30, ", each.mark, "}")));
    // Puts the pet into the hurt state by hand, so that no attacker and no report entry is needed.
    pet.isRealHurt = true;
    pet.nextState = FightScreenMonster::STATE_HURT;
  }
  Wait(0.25f);
  SavePicture("battle_marks");
  int marks = 0;
  for (QVSprite* figure : battle.Owner().GetAllBelow<QVSprite>()) marks += figure->HasAnimation("baoji");
  // The first pet has both marks and shows one figure, the second adds another; dodging and
  // 'QiShi' add none.
  EXPECT_EQ(marks, 2) << "one for what was parried, one for the critical hit";
  for (auto& each : cases) EXPECT_EQ(battle.fs->FighterAt(each.side, each.slot)->curHp, each.hp) << each.mark;
  EXPECT_TRUE(battle.fs->FighterAt(1, 4)->qishiEffect);
}

TEST_F(BattlePartsTest, AMagicianWhoDrinksLifeIsNotHit) {
  FightUI& battle = OpenBattle(
      "{'From': {'Side': 'A', 'Index': 4},"
      " 'To': [{'Side': 'B', 'HP': 60}, {'Side': 'A', 'Index': 4, 'HP': 190}]}, {'Round': 2}");
  FightScreenMonster& magician = *battle.fs->FighterAt(0, 4);
  EXPECT_TRUE(WaitUntil([&] { return magician.curHp == 190; }, 15));
  EXPECT_FALSE(magician.isRealHurt);
  EXPECT_TRUE(battle.fs->FighterAt(1, 0)->isRealHurt);
}

// --- trainers ---

TEST_F(BattlePartsTest, SkillsCountDown) {
  FightUI& battle = OpenBattle("{'Round': 1}", 1,
                               "{'RSId': 9504, 'CD': 4}, {'RSId': 9501, 'CD': 2}, {'RSId': 9506, 'CD': 2}");
  RSIconGroup& icons = *battle.rsIconGroupB;
  EXPECT_FALSE(battle.rsIconGroupA->items[0]->Owner().IsActive());
  EXPECT_FALSE(icons.items[3]->Owner().IsActive());
  RSIconItem& heal = *icons.items[0];
  heal.Frame();
  // The cooldown of 4 already stands at 3 in the first round, while the mask is still full.
  EXPECT_EQ(heal.cdNum->GetText(), "3");
  EXPECT_EQ(heal.cdMask->fillAmount, 1);
  // The heal needs 3 more rounds, the other two skills are equal and sooner; the first of them in
  // the list wins.
  EXPECT_EQ(icons.GetNextRSIconItem(), icons.items[1].Get());
  RoleSkillData& skills = battle.fs->rskillB;
  // Four rounds for the 3 that are left: 2, 1, 0, and one beyond zero, which must not bring the
  // number back.
  for (int round = 2; round <= 5; ++round) skills.NextRound();
  heal.Frame();
  EXPECT_FALSE(heal.cdNum->Owner().IsActiveSelf());
  // A skill that has just been used shows its whole cooldown of 4, without the step taken off at
  // the start.
  skills.Update(9504, 4);
  heal.Frame();
  EXPECT_EQ(heal.cdNum->GetText(), "4");
  EXPECT_EQ(heal.cdMask->fillAmount, 1);
  heal.isSilence = true;
  // A replay has to undo what the fight has changed: the silence goes, and the cooldown is again
  // the 3 of the first round.
  battle.fs->Replay();
  EXPECT_FALSE(heal.isSilence);
  EXPECT_EQ(heal.data->CD, 3);
}

// --- who fought, and what came of it ---

TEST_F(BattlePartsTest, MonstersAreShownByTheirRarest) {
  FightUI& battle = OpenBattle();
  EXPECT_TRUE(battle.infoRootB->petIconUI->Owner().IsActive());
  // The name comes from 10104 in slot 4, not from the pet that stands first.
  EXPECT_EQ(battle.infoRootB->rName->GetText(), MainData::GetIdentifyName(10104));
  battle.infoRootB->SetData(battle.cfg->report->b, true);
  EXPECT_FALSE(battle.infoRootB->Owner().IsActive()) << "monsters have no first strike";
}

TEST_F(BattlePartsTest, TellsWhatTheFightBrought) {
  SignIn();
  auto reward = New<TD_Reward>(), nothing = New<TD_Reward>();
  reward->cup = 5;
  reward->exStone = -2;
  // The reward counts only for the one who attacked. A reward with nothing in it differs from none
  // at all: after a victory the first gives the text for trying again, the second the one for
  // winning. A defender reads the plain outcome even if a reward is passed.
  struct {
    int win;
    bool attacked;
    Ref<TD_Reward> reward;
    String text;
  } const cases[] = {{1, true, reward, "奖杯+5 扩容石-2"},
                     {1, true, nothing, Lng::GetText("UI.再接再厉")},
                     {1, true, nullptr, Lng::GetText("UI.你获得了胜利")},
                     {0, true, nullptr, Lng::GetText("UI.再接再厉")},
                     {1, false, reward, Lng::GetText("Fight.你获得了胜利")},
                     {0, false, reward, Lng::GetText("Fight.你被打败了")}};
  for (auto& each : cases) {
    BonDocument report = Json(
        Concat("{'Init': {'A': {}, 'B': {}}, 'Process': [], 'Result': {'Win': ", each.win, ", 'Score': 2}}"));
    auto config = FightConfig::Create劫镖(report, nullptr, each.reward);
    // Has to be set before SetData, which makes the text from it.
    config->is主动 = each.attacked;
    auto* result = Open<FriendFightResultUI>("UI/Fight/FriendFightResultUI.prefab");
    result->SetData(config, {}, {});
    // Victory and defeat have separate text fields, so the right one must be chosen, and it must
    // also be visible.
    EXPECT_EQ((each.win ? result->winDrops : result->loseDrops)->GetText(), each.text);
    EXPECT_TRUE((each.win ? result->winDrops : result->loseDrops)->Owner().IsActive());
    if (!each.win) Frames(), SavePicture("battle_lost");
    result->Owner().DestroyNow();
  }
}

}  // namespace
}  // namespace game
