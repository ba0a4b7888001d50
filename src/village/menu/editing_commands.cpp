// The commands around moving, placing and upgrading.
#include <cmath>

#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/forms/building_info.h"
#include "village/island/render_queue.h"
#include "village/menu/command.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

using Name = PopMenuButtonName;
// These commands close the menu themselves. With Leave, LeaveMenu would run after them, and so
// cancel the move that Edit or CatchLine has just begun and close the menu it opened.
constexpr auto kStay = Command::After::Stay;

void StartLevelUp(const TD_Building& build) {
  Ref<SD_Building> seed = build.GetSeed();
  int kind = seed->bType;
  // Function buildings and fields may go on at any time, habitats only with level-up data,
  // ornaments only when upLevel2 names something. For other kinds the menu just closes.
  bool grows = kind == Building_Type_功能建筑 || kind == Building_Type_农田 ||
               (kind == Building_Type_巢穴 && build.GetLeveupParm()) ||
               (kind == Building_Type_装饰物 && !seed->upLevel2.IsEmpty());
  if (grows) Effect_BuildingLvUp::Begin();
  PopMenu::Hide(false);
}

// A quarter turn of the whole row around the tapped piece.
void RotateLine(BuildingLogic&) {
  FarmWorldView& view = *FarmWorldView::instance;
  auto row = EditedBuildings();
  // Taken before the loop, since the front piece is moved as well. The row must not be empty.
  Vec2 centre = view.WorldCenterToGridEx(row.front()->WorldPosition());
  for (const Ptr<Node>& node : row) {
    Effect_BuildingMove::拖动起始规范装饰物造型(*node->Get<BuildingLogic>());
    Vec2 way = view.CellInRow(*node) - centre;
    // The offset x,y becomes -y,x: around 10,10 a piece at 12,10 has the offset 2,0 and lands on
    // 10,12. Four turns bring it back.
    Vec2 place = FarmWorldView::GridToWorld(int(centre.x - way.y), int(centre.y + way.x));
    node->SetPosition(place);
    // Lower on the screen means a smaller z and so further in front: y 200 gives -449.8, y -200
    // gives -450.2.
    node->SetZ(place.y / 1000 - 450);
  }
  // Joints are judged by where the nodes stand, so all of them must have been moved first.
  RenderQueueSetting::链接给定栅栏(row);
  view.NextDirect();
}

void CatchLine(BuildingLogic& building) {
  PopMenu::Hide(false);
  auto* mover = Effect_BuildingMove::GetMover();
  // A move already under way has to be settled before a row can be caught. If that fails it is
  // cancelled, and no row is selected.
  if (mover && !mover->BuildingMoveOk()) return Effect_BuildingMove::MoveCancel(false);
  FarmWorldView::instance->activatedLine = FarmWorldView::instance->Get我的排长(&building.Owner());
  building._OnMouseUp_PopMenu({PopMenuButton_RotateLine()}, false, false);
  Effect_BuildingMove::Begin();
}

void ConfirmMove(BuildingLogic&) {
  auto* mover = Effect_BuildingMove::GetMover();
  // When the place is refused, the menu stays open and the player can go on moving.
  if (!mover || !mover->BuildingMoveOk()) return;
  PopMenu::Hide(false);
  FarmWorldView::CreateAllHeadIcon();
  // Depths and joints follow the positions on screen here, not the records.
  RenderQueueSetting::RefreshrRenderQueue(false);
}

void Edit(BuildingLogic& building) {
  PopMenu::Hide(false);
  BuildingLogic::Buttons buttons = {PopMenuButton_QuXiaoYiDong()};
  // Function buildings get no button for tearing down. For the others it stands between cancel and
  // confirm.
  if (building.Kind() != Building_Type_功能建筑) buttons.push_back(PopMenuButton_ChanChu());
  buttons.push_back(PopMenuButton_QueDingYiDong());
  building._OnMouseUp_PopMenu(std::move(buttons), false, true);
  Effect_BuildingMove::Begin();
}

}  // namespace

Ref<PopMenuButton> PopMenuButton_ShengJi() {
  return New<Command>(
      Name::sj升级, "jzsj", "Farm.升级",
      [](BuildingLogic& building) {
        // The window can outlast the building, so the callback holds a pointer that it checks
        // before use.
        BuildingInfoUI::Show(building.buildingInfo, false, [tapped = Ptr<BuildingLogic>(&building)] {
          if (!tapped) return;
          // Another one can be tapped before the window is there.
          FarmWorldView::clickBuilding = &tapped->Owner();
          StartLevelUp(*tapped->buildingInfo);
        });
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_QueDingShengji() {
  return New<Command>(
      Name::qdsj确定升级, "127", "UI.确定",
      [](BuildingLogic&) {
        if (auto* upgrade = Effect_BuildingLvUp::GetLevelup())
          upgrade->BuildingLvUpOk([] { PopMenu::Hide(false); });
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_QuXiaoShengji() {
  return New<Command>(
      Name::qxsj取消升级, "126", "UI.取消",
      [](BuildingLogic&) {
        PopMenu::Hide(false);
        Effect_BuildingLvUp::LevelupCancel(false);
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_QueDingXinJian() {
  return New<Command>(
      Name::qdxj确定新建, "127", "UI.确定",
      [](BuildingLogic&) {
        // Without a creator there is nothing to confirm, and the menu stays as it is.
        if (auto* creator = Effect_BuildingCreate::GetCreator())
          creator->BuildingCreateOk([] { PopMenu::Hide(false); });
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_QuXiaoXinJian() {
  return New<Command>(
      Name::qxxj取消新建, "126", "UI.取消",
      [](BuildingLogic&) {
        PopMenu::Hide(false);
        Effect_BuildingCreate::CreateCancel(false);
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_QueDingYiDong() {
  return New<Command>(Name::qdyd确定移动, "127", "UI.确定", &ConfirmMove, kStay);
}

Ref<PopMenuButton> PopMenuButton_QuXiaoYiDong() {
  return New<Command>(
      Name::qxyd取消移动, "126", "UI.取消",
      [](BuildingLogic&) {
        PopMenu::Hide(false);
        Effect_BuildingMove::MoveCancel(false);
      },
      kStay);
}

Ref<PopMenuButton> PopMenuButton_BianJi() {
  return New<Command>(Name::bj编辑, "125", "UI.编辑", &Edit, kStay);
}

Ref<PopMenuButton> PopMenuButton_RotateLine() {
  return New<Command>(Name::zhxz整行旋转, "131", "Popmenu.整排旋转", &RotateLine, kStay);
}

Ref<PopMenuButton> PopMenuButton_CatchLine() {
  return New<Command>(Name::xzzh选择整行, "132", "Popmenu.选择整排", &CatchLine, kStay);
}

}  // namespace game
