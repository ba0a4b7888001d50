/*
 * Shows the map of areas and opens an area's screen beside it. Enabled scales the map to the
 * screen, marks the open areas and, the first time, scrolls to the newest. A click and a goal from
 * elsewhere both end in OpenArea, which lifts the area's icon and title above the veil, shows the
 * screen and zooms in. Closing that screen runs the steps backwards: the map zooms out, and then
 * the icon and title go down again.
 */
#include "dungeons/areas/world_map.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "hud/menu_view.h"
#include "shop/window/shop_ui.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(DunWorldMapUI, "DunWorldMapUI")

// --- opening ---

void DunWorldMapUI::Show() {
  FullWindowManager::Instence()->CreateAsync(UI_PATH);
}

void DunWorldMapUI::Show(const Goal& goal) {
  FullWindowManager::Instence()->CreateAsync(
      UI_PATH, [goal](Node* window) { window->Get<DunWorldMapUI>()->ShowDunId(goal); });
}

void DunWorldMapUI::ShowDunId(const Goal& goal) {
  // The area nodes are named by id, so dungeon 30103 is looked for under "301". If there is no
  // such node, the map just stays open.
  Node* area = areaRoot->FindDeep(Concat(goal.dunId / 100));
  auto* item = area ? area->Get<DunAreaItemUI>() : nullptr;
  DunAreaNewUI* screen = item ? OpenArea(item, goal) : nullptr;
  if (screen) screen->ShowDunDiff(goal.dunId, goal.diff);
}

void DunWorldMapUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}
void DunWorldMapUI::Button_购买体力_Clicked() {
  ShopUI::ShowAsync(ShopUI::ShopType::购买体力);
}

// --- the map ---

std::vector<int> DunWorldMapUI::FillOpen() {
  std::vector<int> areas;
  for (const Ref<SD_DunDungeon>& dungeon : MainData::sd_allseeds()->Dungeon()->dungeon) {
    bool isKnown = std::find(areas.begin(), areas.end(), dungeon->AreaId) != areas.end();
    // Each area goes in once, in the table's order, so the last entry is the newest one, which
    // ShowAreas lets breathe.
    if (!isKnown && IsOpenDungeon(dungeon->DunId)) areas.push_back(dungeon->AreaId);
  }
  return areas;
}

void DunWorldMapUI::Enabled() {
  constexpr float kDrawnFor = 964, kBeyond = 200;
  if (!MainData::role) return;
  bool isFirst = mapWidth == 0;
  // The full width is kept from the first time, because SetSize below may narrow the map. It also
  // tells later calls that the map has been placed, so the player's scrolling isn't undone.
  if (isFirst) mapWidth = mapRoot->Size().x;
  auto width = float(LogicScreen::width());
  float scale = float(LogicScreen::height()) / kDrawnFor;
  mapRoot->SetScale(scale);
  // Starts from one screen's width in map units, so few open areas don't shrink the map below the
  // screen, as far as the drawn map reaches.
  float reach = width / scale, centre = ShowAreas(&reach);
  mapRoot->SetSize({std::min(reach + kBeyond, mapWidth), mapRoot->Size().y});
  if (!isFirst) return;
  float most = std::max(0.f, scale * mapRoot->Size().x - width);
  // At scale 1, with a screen 1500 wide, the centre at 1800 and the map cut to 2000, it wants 1050
  // but may scroll 500 at most, so the map lies at -500.
  mapRoot->SetPosition({-std::clamp(scale * centre - width / 2, 0.f, most), mapRoot->Position().y});
}

// Returns where the newest area lies, or the first closed one beyond it.
float DunWorldMapUI::ShowAreas(float* reach) {
  std::vector<int> open = FillOpen();
  float centre = 0;
  bool hasClosed = false;
  for (Node* node : areaRoot->Children()) {
    auto* area = node->Get<DunAreaItemUI>();
    int id = std::atoi(node->Name().c_str());
    area->isOpen = std::find(open.begin(), open.end(), id) != open.end();
    area->breath = area->isOpen && id == open.back();
    // The exchange is reached for closed areas only and lets the first of them through. The last
    // node that passes sets the centre, so the result depends on the order of the children.
    if (area->isOpen || !std::exchange(hasClosed, true)) {
      centre = node->Position().x;
      *reach = std::max(*reach, centre);
    }
    area->SetData(MainData::sd_allseeds()->dunArea_map().Get(id));
  }
  return centre;
}

void DunWorldMapUI::Frame() {
  constexpr int kShort = 5;
  if (!MainData::role) return;
  MenuView::GrowStamina();
  const GD_Role& me = *MainData::role;
  text_Mana->SetText(Concat(me.mana));
  // The countdown runs from the last time mana was given and stops at 0. It is shown only while
  // mana is below 5.
  int next = MainData::sd_allseeds2->manaSetting->spaceTime + me.manaLastGetDate;
  text_ManaTime->SetText(me.mana >= kShort
                             ? String("")
                             : TimeUtil::GetTimeText_HHMMSS(std::max(0, next - MainData::ServerTimeInt())));
}

// --- an area ---

void DunWorldMapUI::On区域ItemClick(Node* area) {
  // c1 and c2 are set while an area is lifted, up to the end of the zoom back. They must be tested
  // before the exchange: otherwise an ignored click would clear tCanClicked with no delay started
  // to set it again.
  if (c1 || c2 || !std::exchange(tCanClicked, false)) return;
  GameUtil::RunDelay(1, [self = Ptr<DunWorldMapUI>(this)] {
    if (self) self->tCanClicked = true;
  });
  OpenArea(area->GetAbove<DunAreaItemUI>(), {});
}

DunAreaNewUI* DunWorldMapUI::OpenArea(DunAreaItemUI* item, const Goal& goal) {
  Lift(item);
  auto closed = [self = Ptr<DunWorldMapUI>(this)] {
    if (!self) return;
    // The icon and title stay above the veil until the zoom back has ended; only then does
    // Lift(nullptr) free the map for clicks.
    self->ShowDun(false, nullptr, [self] {
      if (self) self->Lift(nullptr);
    });
  };
  DunAreaNewUI* screen =
      DunAreaNewUI::Show(goal.done, item->Data()->AreaId, goal.targetDunId, goal.preCalcTimes, closed);
  ShowDun(true, &item->Owner(), {});
  return screen;
}

void DunWorldMapUI::Lift(const DunAreaItemUI* item) {
  constexpr int kAboveVeil = 1000;
  // The parts lifted before go back first, so no more than one area stands above the veil. Null
  // lifts nothing.
  for (const Ptr<Node>& part : {c1, c2}) {
    if (part) part->SetOrder(0);
  }
  c1 = item ? item->Owner().Find("Icon") : nullptr;
  c2 = item ? item->Owner().Find("title") : nullptr;
  for (const Ptr<Node>& part : {c1, c2}) {
    if (part) part->SetOrder(kAboveVeil);
  }
}

void DunWorldMapUI::ShowDun(bool show, const Node* trs, std::function<void()> onComplete) {
  constexpr float kSeconds = 0.4f, kZoom = 1.3f, kAside = -270;
  // Stops a move still under way, so that two tweens don't pull at the map together.
  Tween::Stop(go);
  Vec2 target;
  if (show) {
    Vec2 place = trs->WorldPosition();
    float height = scrollRect->Size().y;
    // An area at x = 200 gives -1.3 * 200 - 270 = -530, which brings it 270 to the left of the
    // origin and leaves room for the screen at the side.
    if (place.x != 0) target.x = -kZoom * place.x + kAside;
    // The shift grows up to 15% of the height, reached a quarter of the height from the middle:
    // with a height of 1000, y = 125 moves the map by -75, and 250 or more by -150.
    target.y = -height * 0.15f * std::clamp(place.y / (height * 0.25f), -1.f, 1.f);
  }
  go = Tween(scrollRect.Get(), kSeconds)
           .WorldPosition(target)
           .Scale(show ? kZoom : 1)
           .Easing(Ease::QuadInOut)
           .Then([onComplete] {
             if (onComplete) onComplete();
           })
           .Start();
  constexpr auto kFade = UIManager::PopHideViewType::Alpha变换;
  if (show)
    UIManager::PopView(obj_Black.Get(), kFade, {}, kSeconds);
  else
    UIManager::HideView(obj_Black.Get(), kFade, {}, kSeconds);
}

}  // namespace game
