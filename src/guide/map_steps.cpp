// The real-world map, its radar, the sky, and the way home.
#include <utility>

#include "core/main_data.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "village/island/farm_world_view.h"
#include "worldmap/place/location_service.h"
#include "worldmap/radar/radar.h"
#include "worldmap/radar/radar_level.h"
#include "worldmap/radar/search_cd.h"

namespace game {

// By the switch of an open map, if any, so that it follows.
static void SetGps(bool on) {
  // Nothing is switched or saved when the setting is right already, so repeated calls cost
  // nothing.
  if (MainData::gameSave()->开启GPS == on) return;
  if (auto buttons = TaskUtil::GetAll<ButtonGPS>(); !buttons.empty())
    return on ? buttons[0]->Callback_Btn_开启() : buttons[0]->Callback_Btn_关闭();
  MainData::gameSave()->开启GPS = on;
  MainData::gameSave()->Save();
}

// The lesson turns positioning off so that the player can turn it on. For a player who leaves before that, it
// is turned on again.
static bool wasGpsOn = false;
static void GiveGpsBack() {
  // The flag is cleared as it is read, so the setting is given back once at most. Without a role
  // the flag is still cleared but nothing is switched.
  if (std::exchange(wasGpsOn, false) && MainData::role) SetGps(true);
}

GuideStep GuideTaskAction_GotoMap(bool closeGps) {
  auto begin = [=](GuideTaskAction_Form& form) {
    if (closeGps) {
      // Must be read before the switch below, or it would remember the setting as off in every
      // case.
      wasGpsOn = MainData::gameSave()->开启GPS;
      SetGps(false);
    }
    Shown("MapUI_New")(form) ? form.Go(kEnd) : Focus(Building_黑暗传送门)(form);
  };
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      ChooseBuilding(1, Building_黑暗传送门, 2),
      {2, "点击地图按钮", {}, AtMenu("sjdt世界地图"), {{Shown("MapUI_New"), kEnd}}},
  });
  // Once the map is open, the flag is kept for the step that follows, which teaches the switch. If
  // the player has left before that, the setting is restored here.
  step->removed = [] {
    if (!TaskUtil::GetUIActive("MapUI_New")) GiveGpsBack();
  };
  return step;
}

// Monsters found in an earlier search open the radar above everything; the player deals with them first.
static GuideState RadarFirst(int number, int next) {
  // Waits until the radar is closed and then goes to `next`, the state in which the player was
  // interrupted.
  return {number, "未完成的扫描", {}, Everywhere(), {{Gone("RadarForm"), next}}};
}

// A box that offers another try leads back to the switch; one that only tells ends the lesson.
GuideStep GuideTaskAction_MapGps() {
  // Without an open map there is nothing to switch. The step then ends, and its removal also gives
  // the setting back.
  auto begin = [](GuideTaskAction_Form& form) {
    if (!Shown("MapUI_New")(form)) return form.Go(kEnd);
    if (CustomLocationService::instance) CustomLocationService::instance->is教学 = true;
  };
  auto isOn = [](GuideTaskAction_Form&) { return MainData::gameSave()->开启GPS; };
  auto wait = [](GuideTaskAction_Form& form) { form.Point(nullptr); };  // the switch would turn it off
  auto hasTried = [](GuideTaskAction_Form&) { wasGpsOn = false; };      // the player's choice now stands
  // A box with b_y also passes the test for a plain box, so the narrower test is listed first. In
  // state 3 the order is the other way round: when the whole box has gone its button has gone too,
  // and that must lead to another try and not to state 2.
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Always(), 1}}},
      {1,
       "开启GPS",
       {},
       At("MapUI_New/But_OpenLS"),
       {{Shown("RadarForm"), 5}, {Shown("MessageBox/b_y"), 3}, {Shown("MessageBox"), 2}, {isOn, 4}}},
      {4, "等待定位", hasTried, wait, {{Shown("MessageBox/b_y"), 3}, {Shown("MessageBox"), 2}}},
      {2, "确认提示", hasTried, Everywhere(), {{Gone("MessageBox"), kEnd}}},
      {3, "重试定位", hasTried, Everywhere(), {{Gone("MessageBox"), 1}, {Gone("MessageBox/b_y"), 2}}},
      RadarFirst(5, 1),
  });
  // By now wasGpsOn is false if the player has got past state 1 by his own try. If he left
  // earlier, this turns positioning on again, provided it was on at the start.
  step->removed = [] {
    if (CustomLocationService::instance) CustomLocationService::instance->is教学 = false;
    GiveGpsBack();
  };
  return step;
}

GuideStep GuideTaskAction_MapGpsSuccess() {
  auto hasRisen = [] { return MainData::role->radarLevel >= 2; };
  // Covers a player who has raised the radar already, one who can't raise it, and one without the
  // map. State 0 tests this before it goes on to the button.
  auto isOver = [=](GuideTaskAction_Form& form) {
    return Gone("MapUI_New")(form) || hasRisen() || !RadarInfoView::CanBeRaised();
  };
  auto isRaised = [=](GuideTaskAction_Form&) { return hasRisen(); };
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{isOver, kEnd}, {Always(), 1}}},
      {1,
       "点击升级",
       {},
       At("MapUI_New/But_UpGrade"),
       {{Shown("RadarForm"), 6}, {Shown("MessageBox"), 5}, {Shown("MapUI_New/雷达升级"), 2}}},
      {2, "升级界面", {}, At("MapUI_New/雷达升级/升级/UI_按钮_绿l"), {{isRaised, 3}}},
      {3,
       "关闭升级界面",
       {},
       At("MapUI_New/雷达升级/关闭/UI_按钮_关闭1"),
       {{Gone("MapUI_New/雷达升级"), kEnd}}},
      {5, "提示确定", {}, Everywhere(), {{Gone("MessageBox"), 1}}},
      RadarFirst(6, 1),
  });
  // A radar that has risen already lets the step follow too, since the step then ends in its first
  // state.
  step->canFollow = [=] { return hasRisen() || RadarInfoView::CanBeRaised(); };
  return step;
}

GuideStep GuideTaskAction_Radar(bool onlyShow) {
  // For a mere look the lesson is over as soon as the radar opens; otherwise it goes on to the
  // marks.
  int open = onlyShow ? kEnd : 2;
  // Asked anew at each use, because the radar may not exist yet when the steps are built.
  auto marks = []() -> Node* {
    RadarLogic* radar = RadarLogic::instance.Get();
    return radar ? radar->trsPets.Get() : nullptr;
  };
  auto atPet = In(Shown("RadarForm"),
                  [=] { return marks() && marks()->ChildCount() > 0 ? marks()->Child(0) : nullptr; });
  // Listed ahead of the plain test for the same panel, so that a player with no ball is led to
  // catch by hand, in state 6 instead of 5.
  auto hasNoBall = [](GuideTaskAction_Form& form) {
    return Shown("RadarForm/petInfoView")(form) && MainData::role->monBallNum < 1;
  };
  auto isEmpty = [=](GuideTaskAction_Form&) { return !marks() || marks()->ChildCount() == 0; };
  // Begins at state 3, to get rid of a message that may still be open. Each catch, won or lost,
  // passes through 7, which returns to 2 until no mark is left: with two marks and balls at hand,
  // one course is 3, 1, 2, 5, 8, 7, 2, 5, 8, 7 and the end.
  auto step = New<GuideTaskAction>(
      GuideStates{
          {3, "提示确定", {}, Everywhere(), {{Shown("RadarForm"), open}, {Gone("MessageBox"), 1}}},
          {1,
           "点击雷达按钮",
           {},
           At("MapUI_New/But_Radar"),
           {{Shown("RadarForm"), open}, {Shown("MapUI_MessageBox"), 4}}},
          {4, "雷达冷却卷", {}, At("MapUI_MessageBox/是"), {{Gone("MapUI_MessageBox"), 1}}},
          {2,
           "点击扫描点",
           {},
           atPet,
           {{hasNoBall, 6}, {Shown("RadarForm/petInfoView"), 5}, {Gone("RadarForm"), 1}}},
          {5,
           "点击精灵球按钮",
           {},
           At("RadarForm/But_CatchBall"),
           {{Shown("GachaPet"), 8}, {Gone("RadarForm/petInfoView"), 7}}},
          {6,
           "点击手动抓取按钮",
           {},
           At("RadarForm/But_BareHanded"),
           {{Shown("GachaPet"), 8}, {Shown("InfoBox"), 7}}},
          {8, "捕捉结果确认Gacha", {}, At("GachaPet/关闭按钮"), {{Gone("GachaPet"), 7}}},
          {7, "捕捉结果确认", {}, {}, {{isEmpty, kEnd}, {Always(), 2}}},
      },
      3);
  step->progress = [] { return RadarLogic::instance ? RadarLogic::instance->count : 0; };
  // Finds from an earlier search will do even while the next search has to wait.
  step->isReady = [] { return RadarLogic::HasFinds() || SearchCDTime::CanSearch(); };
  return step;
}

GuideStep GuideTaskAction_GotoIsland() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{Opening(false), 2}}},
      {2, "点击回家按钮", {}, At("MapUI_New/UI_按钮_关闭2"), {{VillageShown(), kEnd}}},
  });
}

// --- the sky ---

constexpr const char* kSkyGate = "天门教学点击";

static GuideState FocusSkyGate(bool closesPanels) {
  auto focus = [=](GuideTaskAction_Form& form) {
    // If the panels couldn't all be removed, the state starts over and tries again.
    if (closesPanels && !TaskUtil::RemoveDistrustUI()) return form.Go(0);
    Vec2 cell = FarmWorldView::Get天界之门格座标();
    // The state has no exits of its own; the camera's arrival moves it to 1. The form may be gone
    // by then, so the callback holds a Ptr and tests it.
    FarmWorldView::instance->CameraSetCenter(int(cell.x), int(cell.y), [form = Ptr(&form)] {
      if (form) form->Go(1);
    });
  };
  return {0, "等待Shower消失", focus, {}, {}};
}

static GuideStep LeavingVillage(GuideStates states) {
  auto step = New<GuideTaskAction>(std::move(states));
  step->endsWithMask = true;
  return step;
}

// The gate may open either of two screens, and both end the lesson.
GuideStep GuideTaskAction_GotoSky() {
  return LeavingVillage({
      FocusSkyGate(false),
      {1, "选中建筑", {}, At(kSkyGate), {{Shown("DoorWorld"), kEnd}, {Shown("SkyWorld"), kEnd}}},
  });
}

// Here the screen of doors is needed, so SkyWorld doesn't count. If that screen closes in state 2,
// the player has gone in without the button and state 3 is skipped.
GuideStep GuideTaskAction_SkyDoor() {
  return LeavingVillage({
      FocusSkyGate(true),
      {1, "选中建筑", {}, At(kSkyGate), {{Shown("DoorWorld"), 2}}},
      {2,
       "选中第一岛",
       {},
       At("DoorWorld/position/1"),
       {{Gone("DoorWorld"), kEnd}, {Shown("DoorWorld/position/1/selected"), 3}}},
      {3, "点击进入按钮", {}, At("DoorWorld/position/1/selected/enter"), {{Gone("DoorWorld"), kEnd}}},
  });
}

}  // namespace game
