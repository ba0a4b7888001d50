/*
 * Takes a new building from a choice in a list to its place on the island. Build sends a closure
 * through the money gate; it looks for room, checks the limits and calls Show, which adds the
 * component and sets up preview, menu and grid. FixedStep then watches the preview until
 * BuildingCreateOk sends the request, and HttpCallback_Create makes the real building from the
 * answer. Clear and BuildingCreateCancel destroy the component, so its members must not be used
 * after either.
 */
#include "village/editing/create.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "shop/money_gate.h"
#include "ui/boxes/info_box.h"
#include "ui/dialogue.h"
#include "ui/screens.h"
#include "village/buildings/influence.h"
#include "village/editing/bonus_labels.h"
#include "village/editing/drag.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/hud.h"
#include "village/island/render_queue.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(Effect_BuildingCreate, "Effect_BuildingCreate")

static constexpr int kScreen = -999;

// From lists of buildings: whatever is being placed now gives way.
SCREEN(Action_Build, [](const Argument& row) {
  // Noted before the cancels, as an edit they have ended can't be found any more.
  bool isPlacing = Effect_BuildingMove::GetMover() || Effect_BuildingCreate::GetCreator() ||
                   Effect_BuildingLvUp::GetLevelup();
  Effect_BuildingMove::MoveCancel(false);
  Effect_BuildingCreate::CreateCancel(false);
  Effect_BuildingLvUp::LevelupCancel(false);
  if (isPlacing) PopMenu::Hide(false);
  Action_Build::Build(row.To<Ref<SD_Building>>(), kScreen, kScreen);
})

void Action_Build::Build(const Ref<SD_Building>& seed, int gx, int gy) {
  auto place = [seed, gx, gy] {
    // A throwaway record, just to ask whether there is room; GotoBuildingCreate makes the one that
    // the preview uses.
    auto build = New<TD_Building>();
    build->bId = seed->bId;
    if (!FarmWorldView::就近查是否有放置空间Ex(*build, gx, gy)) {
      Dialogue::Show(Lng::GetText("UI.首次要求铲除障碍物提示"));
      return;
    }
    int refusal = BuildingManager::CheckBuildAdmission(*seed);
    if (refusal == 0) {
      Effect_BuildingCreate::Show(seed, gx, gy);
    } else {
      InfoBox::Notice(
          Lng::GetText(refusal == 1 ? "Building.指定建筑已达上限" : "Building.指定类型建筑已达上限"));
    }
  };
  // A building out of the store costs nothing, so both prices go in as 0.
  bool isFree = seed->isStore;
  Action_GiveMeMoney::NaQuHua(place, {}, isFree ? 0 : seed->FBPrice, isFree ? 0 : seed->price);
}

Effect_BuildingCreate* Effect_BuildingCreate::GetCreator() {
  FarmWorldView* view = FarmWorldView::instance.Get();
  return view && view->trsEffect ? view->trsEffect->Get<Effect_BuildingCreate>() : nullptr;
}

void Effect_BuildingCreate::CreateCancel(bool 斩立决) {
  auto* creator = GetCreator();
  // A placement that has been sent survives an unforced cancel, because its answer still needs the
  // component.
  if (creator && (斩立决 || !creator->isSent)) creator->BuildingCreateCancel(false);
}

Effect_BuildingCreate* Effect_BuildingCreate::Show(const Ref<SD_Building>& seed, int gx, int gy) {
  CreateCancel(false);
  auto* creator = View().trsEffect->Add<Effect_BuildingCreate>();
  creator->GotoBuildingCreate(seed, gx, gy);
  return creator;
}

void Effect_BuildingCreate::GotoBuildingCreate(const Ref<SD_Building>& row, int gx, int gy) {
  Input::Select(nullptr);  // the menu ends a placement once another widget is selected
  seed = row;
  auto build = New<TD_Building>();
  // This provisional id goes out with the request, and HttpCallback_Create finds the finished
  // building by the same number in tempbuilding.
  build->mybId = FarmWorldView::SuperBid;
  build->bId = row->bId;
  build->bType = row->bType;
  Vec2 cell = FarmWorldView::就近找一块可放置空间(*build, gx, gy);
  build->coordinate = Coordinate(cell);
  Node* preview = BuildingLogic::CreateSkin3D(build, true);
  activatedBuilding = preview->Get<BuildingLogic>();
  activatedBuilding->RefreshSkinWhenEditting();
  preview->Add<Bd_DragByRay>();
  // The occupied cells are gathered once, here; Fits tests against this copy for as long as the
  // placement lasts.
  gridState = FarmWorldView::MakeMapCrashArray(-1, {}, true);
  // Needed along with the menu opened below: if either is missing, IsForsaken holds and the next
  // step cancels the placement.
  FarmWorldView::clickBuilding = preview;
  View().Do镜头跟随(int(cell.x), int(cell.y));
  activatedBuilding->_OnMouseUp_PopMenu({PopMenuButton_QuXiaoXinJian(), PopMenuButton_QueDingXinJian()},
                                        false, true);
  if (row->bType == Building_Type_装饰物) action格坐标改变时执行 = ZengyiChangedUI::ShowAllZengyiUI();
  // Has to be set before Lift, since the frame made there reads it through IsAllowDown to choose
  // its first look.
  isDownAllow = Fits(*activatedBuilding);
  Lift(*activatedBuilding);
}

void Effect_BuildingCreate::FixedStep() {
  if (isSent) return;
  // This comes before the lines below because it also catches a preview that is gone, which they
  // would dereference.
  if (IsForsaken()) return BuildingCreateCancel(false);
  FollowCell();
  isDownAllow = Fits(*activatedBuilding);
  ShowWhetherItFits();
}

bool Effect_BuildingCreate::BuildingCreateOk(std::function<void()> callback) {
  callback_CreateOk = std::move(callback);
  if (!isDownAllow || !activatedBuilding) return false;
  // The preview is put exactly on the cell that the request names, so what the player sees and
  // what is sent agree.
  createGrid = CellOf(*activatedBuilding);
  PutOn(*activatedBuilding, createGrid);
  RenderQueueSetting::RefreshrRenderQueue(false);
  const TD_Building& build = *activatedBuilding->buildingInfo;
  constexpr int kLand = 11;
  // From here on FixedStep leaves the preview alone, even when its menu closes.
  isSent = true;
  Ask(this,
      New<UL_manorcp_layout_create>(
          Influmybuilding::getBuidMoveParam(build, int(createGrid.x), int(createGrid.y)), seed->bId,
          build.mybId, seed->bType, MainData::ServerTimeInt(), 0, kLand, Coordinate(createGrid),
          seed->isStore ? 1 : 0),
      [this](GameCmdContext& ctx) { HttpCallback_Create(ctx); }, {.on = On::AnyReply});
  return true;
}

void Effect_BuildingCreate::HttpCallback_Create(GameCmdContext& ctx) {
  // A refusal takes the preview away without running callback_CreateOk.
  if (ctx.code != 0) return BuildingCreateCancel(false);
  isSent = false;
  Ref<TD_Building> made;
  for (auto [id, build] : FarmWorldView::curRole()->mybuildings) {
    if (!made && build->tempbuilding == FarmWorldView::SuperBid) made = build;
  }
  if (!made) return LogWarning("没有找到新建筑信息～");
  // Once cleared, the mark can't match again when the next building of a chain is looked for.
  made->tempbuilding = 0;
  BuildingLogic::CreateSkin3D(made, false);
  if (seed->isStore) {
    auto& store = MainData::role->mybuildingsStore;
    for (int i = 0; i < store.Count(); ++i) {
      // Several of the same kind may be in store, so the loop stops after taking out one.
      if (store[i]->bId != seed->bId) continue;
      store.RemoveAt(i);
      break;
    }
  }
  bool isChained = (seed->bType == Building_Type_障碍物 || seed->bType == Building_Type_装饰物);
  const auto& souvenirs =
      MainData::sd_allseeds2->openingTime ? MainData::sd_allseeds2->openingTime->Souvenir : nullptr;
  // The chain goes on for obstacles and decorations that were bought; those from the store and
  // souvenirs end after one.
  if (isChained && !seed->isStore && !(souvenirs && souvenirs->Is纪念品(seed->bId))) return OfferNext(ctx);
  if (isChained) PopMenu::Hide(false);
  Clear();
}

void Effect_BuildingCreate::OfferNext(GameCmdContext& ctx) {
  // The effect needs the preview's node, so it is made before Clear destroys that.
  if (int gained = ctx.response["user"]["expDelta"].AsInt())
    Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &activatedBuilding->Owner(), gained);
  PopMenu::Hide(false);
  // The history is static because every link of the chain is a new component.
  auto& history = _list装饰物修建历史;
  history.push_back(createGrid);
  if (history.size() > 2) history.erase(history.begin());
  // The next place lies one cell further the same way: after 10,10 and 12,10 the way is 2,0, its
  // unit is 1,0, and 13,10 is tried. With a single entry the way is zero and the search starts
  // from the cell just used.
  Vec2 next = createGrid, way = history.back() - history.front();
  if (way != Vec2()) next += way / way.Length();
  // Copied to a local because Clear destroys this component and its seed with it; the same goes
  // for next.
  Ref<SD_Building> row = seed;
  Clear();
  Action_Build::Build(row, int(next.x), int(next.y));
}

void Effect_BuildingCreate::Clear() {
  // The callback and the type are taken out first, as DestroyNow below ends the members. The
  // callback runs last, when preview, labels and component are gone, so it may begin another
  // placement.
  auto done = std::move(callback_CreateOk);
  bool isOrnament = seed->bType == Building_Type_装饰物;
  if (activatedBuilding) activatedBuilding->Owner().DestroyNow();
  ZengyiChangedUI::ClearAll();
  DestroyNow();
  RenderQueueSetting::RefreshrRenderQueue(true);
  Influmybuilding::refreshAllDenRate(false);
  if (isOrnament) FarmWorldView::Set显示隐藏装饰物(MainData::gameSave()->renderOrnamental);
  if (View().menuView) View().menuView->UpdateShopTips();
  if (done) done();
}

void Effect_BuildingCreate::BuildingCreateCancel(bool) {
  ZengyiChangedUI::ClearAll();
  if (activatedBuilding) activatedBuilding->Owner().DestroyNow();
  DestroyNow();
}

}  // namespace game
