// Dungeons, the formation, and the arena.
#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "dungeons/area/area_screen.h"
#include "dungeons/formation/buzhen.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"

namespace game {
namespace {

constexpr int kPortal = 3001, kLadder = 3007, kFormation = 3006;
constexpr const char *kFirstArea = "DunWorldMapUI/AreaRoot/301", *kAttack = "Buzhen/副本/进攻/UI_按钮_绿l";

// Null while the window is closed, so the works below test it on each call.
Buzhen* Formation() {
  return TaskUtil::GetUIByNameInChild<Buzhen>("Buzhen");
}

// From the village to the first area's dungeons, joining in wherever the player is.
GuideStates ToArea(GuideWork begin, int next) {
  // Joins in at the area, the map or the village. The caller has to add the state numbered next,
  // and must not reuse 0, 1, 2, 3 or 5. State 5 has no conditions of its own, since FocusThen is
  // given the state to go on to.
  return {
      {0,
       "等待Shower消失",
       begin,
       AtBuilding(kPortal),
       {{Shown("DunAreaNewUI"), next}, {Shown("DunWorldMapUI"), 3}, {VillageShown(), 5}}},
      {5, "前往传送门", FocusThen(kPortal, 1), AtBuilding(kPortal), {}},
      ChooseBuilding(1, kPortal, 2, 5),
      {2, "选中副本按钮", {}, AtMenu("fb副本"), {{Shown("DunWorldMapUI"), 3}}},
      {3, "选区", {}, At(kFirstArea), {{Shown("DunAreaNewUI"), next}}},
  };
}

GuideStates Joined(GuideStates states, const GuideStates& more) {
  states.insert(states.end(), more.begin(), more.end());
  return states;
}

// The fight itself is the player's.
GuideStates FightFrom(int number, const char* button, const char* result, int next) {
  // Takes four numbers in a row, so the caller must keep them free: from 6 it uses 6 to 9. A win
  // and a defeat have their own pages and buttons, but both lead to next, so a lost fight does not
  // hold the guide up.
  std::string page = Concat(result, "/GameObject/");
  return {
      {number, "进攻", {}, At(button), {{Shown("FightUI"), number + 1}}},
      {number + 1, "战斗中", {}, Everywhere(), {{Shown(page + "win"), number + 2}, {Shown(page + "lose"), number + 3}}},
      {number + 2, "战斗结束win", {}, At(page + "win/确定"), {{Gone(result), next}}},
      {number + 3, "战斗结束lose", {}, At(page + "lose/确定"), {{Gone(result), next}}},
  };
}

}  // namespace

GuideStep GuideTaskAction_DarkPortalGo(std::vector<int> duns) {
  // The first one that is not won yet; 0 when all are.
  auto current = [=] {
    // The order of duns decides, and a dungeon without a score counts as not won. The scores are
    // read at each call, so a win moves the step on to the next one.
    for (int dungeon : duns) {
      Ref<TD_DungeonScore> score = MainData::role->MyDungeonScores_PT_EX().Get(dungeon);
      if (!score || score->score < 1) return dungeon;
    }
    return 0;
  };
  auto begin = [=](GuideTaskAction_Form& form) {
    // Ends at once if the formation is open already or nothing is left to win.
    if (Shown("Buzhen")(form) || current() == 0) form.Go(kEnd);
  };
  auto show = [=](GuideTaskAction_Form&) {
    auto* area = TaskUtil::GetUIByNameInChild<DunAreaNewUI>("DunAreaNewUI");
    if (area && current()) area->ShowDunDiff(current(), -1);
  };
  auto atFight = [=](GuideTaskAction_Form& form) { At(Concat("DunAreaNewUI/Content/", current(), "/Btn战斗"))(form); };
  return New<GuideTaskAction>(Joined(ToArea(begin, 4), {{4, "选副本", show, atFight, {{Shown("Buzhen"), kEnd}}}}));
}

// rare: of the pets that count. (7, 1) asks for a second pet, all others for one.
GuideStep GuideTaskAction_BuZhenNew(int setIndex, int rare) {
  int needed = rare < 2 && setIndex == 7 ? 2 : 1;
  auto isRare = [=](const Ref<TD_Pet>& pet) { return pet && pet->Seed() && pet->Seed()->rare >= rare; };
  // Counts pets on all places, not only on setIndex, so one that was put elsewhere is enough. A
  // closed window is not full.
  auto isFull = [=](GuideTaskAction_Form&) {
    int count = 0;
    if (!Formation()) return false;
    for (const Ref<BuzhenItem>& place : Formation()->buzhenItems) count += isRare(place->pet);
    return count >= needed;
  };
  auto row = [=]() -> Node* {
    GridPageView* list = Formation() ? Formation()->gridPageView_Main.Get() : nullptr;
    // Searches the data and not the rows, since the pet may be on a page that is not shown.
    for (int i = 0; list && i < list->GetDataSource().Count(); ++i) {
      if (!isRare(As<TD_Pet>(list->GetDataSource()[i]))) continue;
      // With 6 to a page, index 13 is on page 2, counted from 0. The page is turned only if
      // another one is open, so repeated calls leave it in peace.
      if (list->curPageIndex != i / list->gridCountPerPage) list->SetPage(i / list->gridCountPerPage, false);
      ListViewItem* item = list->GetItem(i);
      return item ? &item->Owner() : nullptr;
    }
    return nullptr;
  };
  auto place = [=]() -> Node* {
    Buzhen* screen = Formation();
    // Index 7 needs at least eight places in the list.
    bool isReady = screen && screen->buzhenItems.Count() > setIndex;
    ListViewItem* item = isReady ? screen->customAreaView_Main->GetItemByData(screen->buzhenItems[setIndex].Get()) : nullptr;
    return item ? &item->Owner() : nullptr;
  };
  // State 2 decides: with the formation open the drag begins at 3, otherwise the step ends without
  // it.
  GuideStates states{{0, "等待Shower消失", {}, {}, {{Opening(false), 2}}},
                     {2, "选中设置", {}, {}, {{Shown("Buzhen"), 3}, {Always(), kEnd}}}};
  AddDrag(states, 3, {row, place, place, isFull}, kEnd);
  return New<GuideTaskAction>(std::move(states));
}

// The fight takes 3 to 6, and state 0 enters it only from an open formation.
GuideStep GuideTaskAction_Dungeon() {
  return New<GuideTaskAction>(
      Joined({{0, "等待Shower消失", {}, {}, {{Shown("Buzhen"), 3}, {Always(), kEnd}}}},
             FightFrom(3, kAttack, "DunFightResultUI", kEnd)));
}

GuideStep GuideTaskAction_DungeonReward() {
  return New<GuideTaskAction>(
      Joined(ToArea({}, 4), {{4, "点击领取体力", {}, At("DunAreaNewUI/领体力可以领"), {{Shown("InfoBox"), kEnd}}}}));
}

GuideStep GuideTaskAction_GotoIslandDungeon() {
  const char *area = "DunAreaNewUI/UI_按钮_关闭2", *map = "DunWorldMapUI/UI_按钮_关闭2";
  // Keeps only the pointer to the name, which is enough because both names are literals and live
  // as long as the program.
  auto isReady = [](const char* button) {
    return [=](GuideTaskAction_Form& form) { return Opening(false)(form) && Shown(button)(form); };
  };
  // From the area the way is 3 and then 2, since the map is still to be closed behind it; from the
  // map it is 2 alone.
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{VillageShown(), kEnd}, {isReady(area), 3}, {isReady(map), 2}}},
      {2, "点击回家按钮A", {}, At(map), {{VillageShown(), kEnd}}},
      {3, "点击回家按钮B", {}, At(area), {{Gone("DunAreaNewUI"), 2}}},
  });
}

GuideStep GuideTaskAction_DarkPortal() {
  // The numbers fit together: the way in uses 0 to 3 and 5, the choice of a dungeon 4, the fight 6
  // to 9, and closing the area and the map 10 and 11. Moving one part means moving the numbers
  // that lead to it.
  GuideStates states = Joined(ToArea({}, 4), FightFrom(6, kAttack, "DunFightResultUI", 10));
  auto atFirst = [](GuideTaskAction_Form& form) { form.Point(Control("DunAreaNewUI/Btn战斗")()); };
  states.push_back({4, "选副本", {}, atFirst, {{Shown("Buzhen"), 6}}});
  states.push_back({10, "关闭区", {}, At("DunAreaNewUI/UI_按钮_关闭2"), {{Gone("DunAreaNewUI"), 11}}});
  states.push_back({11, "关闭副本大地图", {}, At("DunWorldMapUI/UI_按钮_关闭2"), {{Gone("DunWorldMapUI"), kEnd}}});
  return New<GuideTaskAction>(std::move(states));
}

// Only shows the way to the formation, and ends when it opens.
GuideStep GuideTaskAction_BuZhen() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", Focus(kFormation), {}, {{Opening(), 1}}},
      ChooseBuilding(1, kFormation, 2),
      {2, "选中设置", {}, AtMenu("bz布阵"), {{Shown("Buzhen"), kEnd}}},
  });
}

// --- the arena ---

GuideStep GuideTaskAction_Ladder() {
  // State 0 has no conditions, as FocusThen is given 1 to go on to. The step ends when the defence
  // formation opens.
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", FocusThen(kLadder, 1), {}, {}},
      ChooseBuilding(1, kLadder, 3),
      {3, "选中设置", {}, AtMenu("ladder天梯"), {{Shown("Ladder"), 4}}},
      {4, "点击设置防御阵型", {}, At("Ladder/防"), {{Shown("Buzhen"), kEnd}}},
  });
}

GuideStep GuideTaskAction_LadderFight() {
  // A player without a ladder record counts as not having fought.
  auto hasFought = [](GuideTaskAction_Form&) { return MainData::role->myLadder && MainData::role->myLadder->times >= 1; };
  // From the village the way is 2, 4, 3, 5, the fight, 14 and 15. An open formation is closed by 1
  // first, and the ladder then goes on from 5 as usual.
  GuideStates states{
      {0, "等待Shower消失", {}, {}, {{Shown("Buzhen"), 1}, {Shown("Ladder"), 5}, {hasFought, kEnd}, {Always(), 2}}},
      {1, "关闭布阵", {}, At("Buzhen/布阵/UI_按钮_关闭2"), {{Gone("Buzhen"), 5}}},
      {2, "前往竞技场", FocusThen(kLadder, 4), {}, {}},
      ChooseBuilding(4, kLadder, 3, 2),
      {3, "选中设置", {}, AtMenu("ladder天梯"), {{Shown("Ladder"), 5}}},
      {5, "点击天梯战斗", {}, At("Ladder/挑战与冷却/挑/战"), {{Shown("Buzhen"), 10}}},
      {14, "战斗结束回天梯", {}, At("Buzhen/布阵/UI_按钮_关闭2"), {{Shown("Ladder"), 15}}},
      {15, "战斗结束回岛", {}, At("Ladder/回"), {{Gone("Ladder"), kEnd}}},
  };
  // The fight takes 10 to 13, so 14 is the first number free for the way back.
  return New<GuideTaskAction>(
      Joined(states, FightFrom(10, "Buzhen/布阵/Buzhen进攻/UI_按钮_绿l", "LadderFightResultUI", 14)));
}

}  // namespace game
