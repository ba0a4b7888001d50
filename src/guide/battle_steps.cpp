// Formations, dungeons and the ladder.
#include <algorithm>

#include "battle/fight_ui.h"
#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/ladder.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/pets.h"
#include "dungeons/areas/area_screen.h"
#include "dungeons/formation/buzhen.h"
#include "dungeons/runs/dungeon_run.h"
#include "engine/widgets/scroll_view.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "res/res2.h"

namespace game {
namespace {

constexpr int kFirstArea = 301;
constexpr const char *kAtFirstArea = "DunWorldMapUI/301", *kAttackDungeon = "Buzhen/副本/进攻/UI_按钮_绿l";

// Takes the first list by value and returns it with the second behind it, so a shared way in can
// be extended by each step.
GuideStates With(GuideStates states, const GuideStates& more) {
  states.insert(states.end(), more.begin(), more.end());
  return states;
}

// --- the way into the dungeons ---

// The first one that the player has not won; 0 when there is none. If that one is locked after a defeat, the
// one that was lost.
int GetCurDunId(const std::vector<int>& duns) {
  // A dungeon without a score counts as not won, the same as one with a score below 1. The order
  // of duns decides which is first.
  const auto& scores = MainData::role->MyDungeonScores_PT_EX();
  auto next = std::ranges::find_if(duns, [&](int id) {
    Ref<TD_DungeonScore> score = scores.Get(id);
    return !score || score->score < 1;
  });
  if (next == duns.end()) return 0;
  for (const auto& row : RowsOfArea(kFirstArea, 0)) {
    // The first open row without a win replaces the found one only if its id is lower. If 5 is
    // next but 4 is the first open one still to win, the answer is 4; if that row is 7, it stays
    // 5.
    if (!row->isLock && row->score < 1) return std::min(*next, row->dunSeed->DunId);
  }
  return *next;
}

// From wherever the player is, by the portal's menu and the map of all areas, to the first one: state 4.
GuideStates ToFirstArea(GuideWork begin = {}) {
  // A narrow screen shows the map further to the right.
  auto showIt = [](GuideTaskAction_Form&) {
    if (auto* map = TaskUtil::GetUIByNameInChild<ScrollView>("DunWorldMapUI")) map->SetScrolledPart({});
  };
  // The numbers are labels, not places in the list. State 0 joins in where the player is: the open
  // area leads to 4, the map to 3, the village to 5 and on through 1, 2 and 3. State 4 is not in
  // this list, so each caller has to add it.
  return {
      {0,
       "等待Shower消失",
       begin,
       {},
       {{Shown("DunAreaNewUI"), 4}, {Shown("DunWorldMapUI"), 3}, {VillageShown(), 5}}},
      {5, "寻找传送门", Focus(Building_黑暗传送门), {}, {{Opening(), 1}}},
      ChooseBuilding(1, Building_黑暗传送门, 2),
      {2, "选中副本按钮", {}, AtMenu("fb副本"), {{Shown("DunWorldMapUI"), 3}}},
      {3, "选区", showIt, At(kAtFirstArea), {{Shown("DunAreaNewUI"), 4}}},
  };
}

// --- who stands where ---

int Standing(int rare) {
  // Counts the places whose pet is at least this rare. Empty places count nothing, and a closed
  // window gives 0.
  auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
  int count = 0;
  for (int i = 0; window && i < window->buzhenItems.Count(); ++i) {
    const Ref<TD_Pet>& pet = window->buzhenItems[i]->pet;
    count += pet && pet->Seed() && pet->Seed()->rare >= rare;
  }
  return count;
}

// The first in the window's own order, not the rarest; an empty reference if none is rare enough.
Ref<TD_Pet> FirstIdle(const Buzhen& window, int rare) {
  for (const Ref<TD_Pet>& pet : window.idleMonsters) {
    if (pet->Seed() && pet->Seed()->rare >= rare) return pet;
  }
  return {};
}

Node* NodeOf(ListViewItem* row) {
  return row ? &row->Owner() : nullptr;
}

// What a lesson asks for. If the player has none that rare, two of any rarity will do.
struct Team {
  int rare, count;
};
// Pets already standing count as well as idle ones. Otherwise, placing the only rare pet would
// empty the idle side and turn the goal from {3, 1} into {0, 2} after it had been met.
Team Possible(const Team& wanted) {
  auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
  bool isThere = window && (Standing(wanted.rare) > 0 || FirstIdle(*window, wanted.rare));
  return isThere ? wanted : Team{0, 2};
}

// An idle pet that is rare enough is dragged to the place.
GuideDrag ToPlace(int place, const Team& wanted) {
  // The window and the pet are looked up at each call and not captured, since the window may close
  // and the idle pets change as the drag goes on.
  auto row = [=]() -> Node* {
    auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
    Ref<TD_Pet> pet = window ? FirstIdle(*window, Possible(wanted).rare) : nullptr;
    return pet ? NodeOf(window->gridPageView_Main->GetItemByData(pet.Get())) : nullptr;
  };
  auto at = [=]() -> Node* {
    auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
    // A place beyond the formation's list gives no node, the same as a closed window.
    if (!window || place >= window->buzhenItems.Count()) return nullptr;
    return NodeOf(window->customAreaView_Main->GetItemByData(window->buzhenItems[place].Get()));
  };
  // All are there, or no more could join.
  auto isThere = [=](GuideTaskAction_Form&) {
    Team team = Possible(wanted);
    auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
    int standing = Standing(team.rare);
    // With two wanted, one standing and nobody idle, this is done as well. A closed window gives a
    // count of 0, so the second half stops before it reaches the window.
    return standing >= team.count || (standing > 0 && !FirstIdle(*window, team.rare));
  };
  return {"Buzhen", row, at, at, isThere};
}

// --- fights ---

// The result's button, whoever has won.
GuideWork AtResult(const char* screen) {
  // Which button it is gets decided when the work runs, for the winner is not known when the step
  // is built. At only makes a work; the second pair of brackets runs it.
  return [=](GuideTaskAction_Form& form) {
    std::string won = Concat(screen, "/win/确定"), lost = Concat(screen, "/lose/确定");
    At(Shown(won)(form) ? won : lost)(form);
  };
}

}  // namespace

// Leads to the first dungeon of duns that is still to be won and ends when its formation opens.
// The id is asked for again in each work, so the step follows the scores as they change.
GuideStep GuideTaskAction_DarkPortalGo(std::vector<int> duns) {
  auto begin = [=](GuideTaskAction_Form& form) {
    // Nothing to lead to: the formation is open already, or all of duns are won.
    if (Shown("Buzhen")(form) || GetCurDunId(duns) == 0) form.Go(kEnd);
  };
  auto show = [=](GuideTaskAction_Form&) {
    if (auto* area = TaskUtil::GetUIByNameInChild<DunAreaNewUI>("DunAreaNewUI"))
      area->ShowDunDiff(GetCurDunId(duns), -1);
  };
  auto atFight = [=](GuideTaskAction_Form& form) {
    At(Concat("DunAreaNewUI/", GetCurDunId(duns), "/Btn战斗"))(form);
  };
  auto step = New<GuideTaskAction>(
      With(ToFirstArea(begin), {{4, "选副本", show, atFight, {{Shown("Buzhen"), kEnd}}}}));
  // Empty once all are won, as the id is then 0. Both tests below let that case pass, so the step
  // can start and be ended by begin.
  auto next = [=] { return MainData::sd_allseeds()->dunDungeon_map(0).Get(GetCurDunId(duns)); };
  step->isReady = [=] { return !next() || MainData::role->mana >= next()->ManaCost(0); };
  step->canFollow = [=] { return !next() || CanRunDungeon(*next(), 0); };  // a full bag is told there
  return step;
}

// The window is open already. Only from 2 on does the rarity matter.
GuideStep GuideTaskAction_BuZhenNew(int setIndex, int rarity) {
  // Rarities 0 and 1 both mean any pet. So (7, 1) becomes {0, 2}, two of any kind, (4, 0) becomes
  // {0, 1}, and (7, 3) becomes {3, 1}.
  Team wanted{rarity < 2 ? 0 : rarity, rarity < 2 && setIndex == 7 ? 2 : 1};
  auto turn = [=](GuideTaskAction_Form&) {
    auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
    if (!window) return;
    GridPageView& pages = *window->gridPageView_Main;
    int index = pages.GetDataSource().IndexOf(FirstIdle(*window, Possible(wanted).rare).Get());
    // The drag starts from a row in the list, so its page is opened first: index 13 with 6 to a
    // page is page 2, counted from 0. A pet that is not found, or a page size of 0, leaves the
    // page alone.
    if (index >= 0 && pages.gridCountPerPage > 0) pages.SetPage(index / pages.gridCountPerPage, false);
  };
  auto isReady = [](GuideTaskAction_Form& form) { return form.timer >= 3; };
  GuideStates states{{0, "等待Shower消失", {}, {}, {{isReady, 2}}},
                     {2, "选中设置", turn, {}, {{Shown("Buzhen"), 3}, {Always(), kEnd}}}};
  // The drag must lead to 5 and not to the end, because 5 is where the formation is saved.
  AddDrag(states, 3, ToPlace(setIndex, wanted), 5);
  // The window stays open, and would save the formation only when it closes.
  auto keep = [](GuideTaskAction_Form&) {
    if (auto* window = TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen")) window->保存当前阵形数据({});
  };
  states.push_back({5, "保存阵形", keep, {}, {{Always(), kEnd}}});
  return New<GuideTaskAction>(std::move(states));
}

// Goes on from an open formation and ends at once without one. The way is 0, 3, 2, 4, and a defeat
// finishes the step just as a win does.
GuideStep GuideTaskAction_Dungeon() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{Shown("Buzhen"), 3}, {Always(), kEnd}}},
      {3, "布阵进攻", {}, At(kAttackDungeon), {{Shown("FightUI"), 2}}},
      {2, "战斗中", {}, Everywhere("FightUI"), {{Shown("DunFightResultUI"), 4}}},
      {4, "战斗结束", {}, AtResult("DunFightResultUI"), {{Gone("DunFightResultUI"), kEnd}}},
  });
}

GuideStep GuideTaskAction_DungeonReward() {
  using Reward = DunAreaNewUI::StarReward;
  auto reward = [] { return DunAreaNewUI::GetStarReward(kFirstArea, 0); };
  auto begin = [=](GuideTaskAction_Form& form) {
    // Taken already: there is nothing left to fetch, so the way to the area is skipped.
    if (reward() == Reward::Taken) return form.Go(kEnd);
    bool isThere = Shown("DunAreaNewUI")(form) || Shown("DunWorldMapUI")(form);
    // With neither the area nor the map open, state 0 is entered again for as long as
    // RemoveDistrustUI returns false.
    if (!isThere && !TaskUtil::RemoveDistrustUI()) form.Go(0);
  };
  auto step = New<GuideTaskAction>(
      With(ToFirstArea(begin),
           {{4, "点击领取体力", {}, At("DunAreaNewUI/领体力可以领"), {{Shown("InfoBox"), kEnd}}}}));
  // Ready also when the reward is taken, so that begin gets the chance to end the step.
  step->isReady = [=] { return reward() != Reward::NotYet; };
  return step;
}

// Brings the player home from the area or the map. The area is closed first, by 3, and then the
// map, by 2. There is no state 0 here, hence the 1 handed over after the list.
GuideStep GuideTaskAction_GotoIslandDungeon() {
  const char *area = "DunAreaNewUI/UI_按钮_关闭2", *map = "DunWorldMapUI/UI_按钮_关闭2";
  auto isReady = [](std::string control) {
    return [=](GuideTaskAction_Form& form) { return form.timer >= 3 && Shown(control)(form); };
  };
  return New<GuideTaskAction>(
      GuideStates{
          {1, "等待Shower消失", {}, {}, {{VillageShown(), kEnd}, {isReady(area), 3}, {isReady(map), 2}}},
          {2, "点击回家按钮A", {}, At(map), {{VillageShown(), kEnd}}},
          {3, "点击回家按钮B", {}, At(area), {{Gone("DunAreaNewUI"), 2}}},
      },
      1);
}

// Ends as soon as the formation opens from the ladder; placing pets is not part of it.
GuideStep GuideTaskAction_Ladder() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", Focus(Building_竞技场), {}, {{Opening(), 1}}},
      ChooseBuilding(1, Building_竞技场, 3),
      {3, "选中设置", {}, AtMenu("ladder天梯"), {{Shown("Ladder"), 4}}},
      {4, "点击设置防御阵型", {}, At("Ladder/竞技场/UI_按钮_蓝l"), {{Shown("Buzhen"), kEnd}}},
  });
}

GuideStep GuideTaskAction_LadderFight() {
  auto begin = [](GuideTaskAction_Form& form) {
    const Ref<TD_Ladder>& ladder = MainData::role->myLadder;
    // Ends only if the village is shown. A player who has fought but still has the ladder open is
    // not dropped there.
    if (VillageShown()(form) && ladder && ladder->AttacksToday() >= 1) form.Go(kEnd);
  };
  const char* back = "Buzhen/布阵/UI_按钮_关闭2";
  // From the village the way is 2, 4, 3, 5, 8, 10, 6, 14, 11, 7. A formation that is open at the
  // start is closed by 1 first, so that the fight is always begun from the ladder in 5.
  GuideStates states{
      {0, "等待Shower消失", begin, {}, {{Shown("Buzhen"), 1}, {Shown("Ladder"), 5}, {VillageShown(), 2}}},
      {2, "寻找竞技场", Focus(Building_竞技场), {}, {{Opening(false), 4}}},
      ChooseBuilding(4, Building_竞技场, 3),
      {3, "选中设置", {}, AtMenu("ladder天梯"), {{Shown("Ladder"), 5}}},
      {1, "关闭布阵", {}, At(back), {{Gone("Buzhen"), 5}}},
      {5, "点击天梯战斗", {}, At("Ladder/竞技场/挑战/UI_按钮_竞技场_黄"), {{Shown("Buzhen"), 8}}},
      {10, "点击布阵战斗", {}, At("Buzhen/布阵/Buzhen进攻/UI_按钮_绿l"), {{Shown("FightUI"), 6}}},
      {6, "战斗中", {}, Everywhere("FightUI"), {{Shown("LadderFightResultUI"), 14}}},
      {14, "战斗结束", {}, AtResult("LadderFightResultUI"), {{Gone("LadderFightResultUI"), 11}}},
      {11, "战斗结束回天梯", {}, At(back), {{Shown("Ladder"), 7}}},
      {7, "战斗结束回岛", {}, At("Ladder/UI_按钮_关闭2"), {{Gone("Ladder"), kEnd}}},
  };
  AddDrag(states, 8, ToPlace(4, {0, 1}), 10);  // without a pet there is no attack
  return New<GuideTaskAction>(std::move(states));
}

GuideStep GuideTaskAction_DarkPortal(int /*buildingType*/) {
  auto begin = [](GuideTaskAction_Form& form) {
    if (Shown("SubScreen_RoleSkill")(form)) form.Go(kEnd);
  };
  // Points at the first row's button, whichever dungeon that is. While the list has no row there
  // is no node to point at.
  auto atFight = In(Shown("DunAreaNewUI"), []() -> Node* {
    Node* row = FirstRow("DunAreaNewUI")();
    return row ? row->FindDeep("Btn战斗") : nullptr;
  });
  const char *area = "DunAreaNewUI/UI_按钮_关闭2", *map = "DunWorldMapUI/UI_按钮_关闭2";
  // After the shared way in: 4, the drag from 13, then 15, 7, 8 and 9. The area is closed before
  // the map, and the step ends with both gone.
  GuideStates states =
      With(ToFirstArea(begin), {
                                   {4, "选副本", {}, atFight, {{Shown("Buzhen"), 13}}},
                                   {15, "布阵后进攻", {}, At(kAttackDungeon), {{Shown("FightUI"), 7}}},
                                   {7, "打副本", {}, Everywhere(), {{Gone("FightUI"), 8}}},
                                   {8, "关闭区", {}, At(area), {{Gone("DunAreaNewUI"), 9}}},
                                   {9, "关闭副本大地图", {}, At(map), {{Gone("DunWorldMapUI"), kEnd}}},
                               });
  // State 4 leads to 13, which is added only here; it asks for one pet of any rarity on place 4.
  AddDrag(states, 13, ToPlace(4, {0, 1}), 15);
  return New<GuideTaskAction>(std::move(states));
}

// Plays a fight from a report stored as a text asset, so the player's own pets and scores are not
// read here. The step ends when the village is shown again.
GuideStep GuideTaskAction_AttackBack() {
  auto fight = [](GuideTaskAction_Form&) {
    BonDocument report = BonDocument::FromJsonString(Res2::Load<TextAsset>("Other/fightanimate.txt")->text);
    Ref<FightConfig> config = FightConfig::Create天梯(report, nullptr, New<TD_Reward>(), true, {});
    // Set before Show, so that the window gets a fight which cannot be skipped.
    config->canSkipFight = false;
    FightUI::Show(config);
  };
  return New<GuideTaskAction>(GuideStates{
      {0, "进入战斗", fight, Everywhere("FightUI"), {{Shown("FightUI"), 1}}},
      {1, "战斗中", {}, Everywhere(), {{VillageShown(), kEnd}}},
  });
}

// The fortress, and one pet into its middle.
GuideStep GuideTaskAction_BuZhen() {
  GuideStates states{{0, "等待Shower消失", Focus(Building_布阵台), {}, {{Opening(), 1}}},
                     ChooseBuilding(1, Building_布阵台, 2),
                     {2, "选中设置", {}, AtMenu("bz布阵"), {{Shown("Buzhen"), 3}}}};
  AddDrag(states, 3, ToPlace(4, {0, 1}), kEnd);
  return New<GuideTaskAction>(std::move(states));
}

}  // namespace game
