/*
 * Builds the menu buttons for a building's everyday actions and holds the helpers that other
 * commands share. Most factories wrap a function without captures in a Command, which at the press
 * fetches the building from the open menu, runs the function on it and then leaves the menu unless
 * told to stay. Tearing down takes longer: Dismantle checks and asks, the server answers, and
 * OnDismantled then clears the building away. What runs after such a wait holds ids or checked
 * pointers, since the building may be gone by then.
 */
#include "village/menu/commands.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/time_price.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/obstacle.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/forms/building_info.h"
#include "village/forms/habitat_options.h"
#include "village/hud.h"
#include "village/island/farm_world_view.h"
#include "village/island/render_queue.h"
#include "village/menu/command.h"
#include "village/menu/pop_menu.h"

namespace game {

// Turns the list of names into strings. TextOf indexes them by the enum's value, so both must keep
// one order. The menu also names its button nodes this way and finds them again by it.
#define NAME(member) #member,
const char* TextOf(PopMenuButtonName name) {
  static const char* const texts[] = {POP_MENU_BUTTON_NAMES};
  return texts[int(name)];
}
#undef NAME

Ref<Sprite> PopMenuButton::GetSprite() const {
  // Icon "130" gives "UI/MainUI/130.png.130".
  return Res2::Load<Sprite>(Concat("UI/MainUI/", icon_, ".png.", icon_));
}

// Null when no menu is open or its building has gone; Command then skips its function.
BuildingLogic* MenuBuilding() {
  Node* building = PopMenu::instance ? PopMenu::instance->activatedBuilding.Get() : nullptr;
  return building ? building->Get<BuildingLogic>() : nullptr;
}

void LeaveMenu() {
  Effect_BuildingMove::MoveCancel(false);
  PopMenu::Hide(false);
}

namespace {

using Name = PopMenuButtonName;

// --- tearing down ---

void OnDismantled(int id, bool isOrnament) {
  FarmWorldView& view = *FarmWorldView::instance;
  // Looked up again by id, because the building may have vanished while the question or the
  // request was pending. The bookkeeping below runs either way.
  if (BuildingLogic* building = view.getBuildingItembyMybid(id)) {
    // The gold effect starts from the building's node, so it has to come before BuildingGoDie.
    if (int gold = building->buildingInfo->GetBuildMoney();
        building->Kind() == Building_Type_巢穴 && gold > 0)
      Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_钱, &building->Owner(), gold);
    BuildingLogic::BuildingGoDie(&building->Owner());
  }
  FarmWorldView::RemoveSkin(id, true);
  MainData::role->TaskManager()->Progress_NewHabitat();
  if (view.menuView) view.menuView->UpdateShopTips();
  // Only an ornament can leave a fence with an open joint, so only then are the joints and depths
  // worked out anew.
  if (isOrnament) {
    RenderQueueSetting::RefreshrRenderQueue(true);
    Influmybuilding::refreshAllDenRate(false);
  }
}

void Dismantle(BuildingLogic& building) {
  const TD_Building& build = *building.buildingInfo;
  int kind = building.Kind(), id = build.mybId;
  if (kind == Building_Type_巢穴) {
    // A habitat stays as long as one pet is registered to it. The first one found is enough to
    // refuse, before any question is asked.
    for (auto [mypId, pet] : MainData::role->mypets) {
      if (pet->mybId != id) continue;
      InfoBox::Notice(Lng::GetText("Popmenu.拆迁公告"));
      return;
    }
  }
  bool isOrnament = kind == Building_Type_装饰物;
  Vec2 place = build.GetGPos();
  auto around = isOrnament ? Influmybuilding::getBuidMoveParam(build, int(place.x), int(place.y)) : nullptr;
  // The callbacks copy the ids and the prepared `around`, not the building: it may no longer exist
  // when the player answers.
  MessageBox::Show(
      Lng::GetText("Building.拆除建筑"), Lng::GetText("Building.拆除询问"),
      [=] {
        Ask(New<UL_manorcp_layout_dismantle>(around, MainData::ServerTimeInt(), kind, 0, id),
            [=](GameCmdContext& ctx) {
              // The reply can arrive after the village has been left. Otherwise any reply ends the
              // move and closes the menu, but only code 0 removes the building.
              if (!FarmWorldView::instance) return;
              Effect_BuildingMove::MoveCancel(false);
              if (ctx.code == 0) OnDismantled(id, isOrnament);
              PopMenu::Hide(false);
              FarmWorldView::clickBuilding = nullptr;
            },
            {.on = On::AnyReply});
      },
      [] {});
}

int Left(int date) {
  // Negative once the date has passed: date 100 at server time 130 gives -30.
  return date - MainData::ServerTimeInt();
}

void Open(const char* screen, BuildingLogic& building) {
  OpenScreen(screen, Argument(&building));
}

// Sows what was sown or harvested last, as it says.
class SowAgain : public PopMenuButton {
 public:
  explicit SowAgain(bool all)
      : PopMenuButton(all ? Name::bzsy播种所有 : Name::ksbz快束播种, "130"), all_(all) {}
  Ref<Sprite> GetSprite() const override {
    return Res2::Load<Sprite>(Concat("Village/Crop/", crop_, ".png"));
  }
  String getButtonText() const override {
    return all_ ? Lng::GetText("Farm.全种") : MainData::GetIdentifyName(crop_);
  }
  void Callback_ButtonCliced() override {
    auto* field = As<BuildingLogic_Farm>(MenuBuilding());
    FarmWorldView::instance->lastCropId = crop_;
    all_ ? BuildingLogic_Farm::Callback_BoZhongAll() : field->Callback_BoZhongFast();
    LeaveMenu();
  }

 private:
  bool all_;
  // Fixed when the button is made, so picture, label and sowing agree even if lastCropId changes
  // while the menu is open.
  int crop_ = FarmWorldView::instance->lastCropId;
};

}  // namespace

Ref<PopMenuButton> PopMenuButton_JiasuBuilding() {
  return New<Command>(Name::jsxj加速修建, "139", "Main.加速", [](BuildingLogic& building) {
    // The price is worked out at the press, from the time left then, not when the menu opens.
    building.TryJiasu(SD_TimeFBPrice::getBuildTimeCost(Left(building.buildingInfo->finishDate)), false);
  });
}

Ref<PopMenuButton> PopMenuButton_JiasuPlant() {
  return New<Command>(Name::jszz加速种植, "139", "Main.加速", [](BuildingLogic& building) {
    building.TryJiasu(SD_TimeFBPrice::getBuildTimeCost(Left(building.buildingInfo->settlementDate)), true);
  });
}

Ref<PopMenuButton> PopMenuButton_ChaoXueShouQian() {
  return New<Command>(Name::cxsq巢穴收钱, "128", "Popmenu.收钱", [](BuildingLogic& building) {
    if (auto* habitat = As<BuildingLogic_Habitat>(&building)) habitat->DoOnClick_ShouQian();
  });
}

Ref<PopMenuButton> PopMenuButton_ChaoXueSheZhi() {
  return New<Command>(Name::cxsz巢穴设置, "16", "UI.设置", [](BuildingLogic& building) {
    // The form can outlast the building, so its callback holds a pointer it can check instead of
    // the reference.
    Ptr<BuildingLogic_Habitat> habitat = As<BuildingLogic_Habitat>(&building);
    HabitatOptionForm::ShowAsync(
        [habitat] {
          if (habitat) habitat->Callback_巢穴设置界面返回();
        },
        building.buildingInfo);
  });
}

Ref<PopMenuButton> PopMenuButton_BuildingInfo() {
  return New<Command>(Name::msg建筑信息, "jzxx", "UI.信息",
                      [](BuildingLogic& building) { BuildingInfoUI::Show(building.buildingInfo, true, {}); });
}

Ref<PopMenuButton> PopMenuButton_ChanChu() {
  // Stays, because the question still has to be answered; the reply closes the menu.
  return New<Command>(Name::cc铲除, "141", "Building.拆除建筑", &Dismantle, Command::After::Stay);
}

Ref<PopMenuButton> PopMenuButton_ChanChuQiTaJianZhu() {
  return New<Command>(
      Name::ccqtjz铲除其他建筑, "141", "Building.拆除建筑",
      [](BuildingLogic& building) {
        if (auto* obstacle = As<BuildingLogic_Obstacle>(&building)) obstacle->Clear();
      },
      Command::After::Stay);
}

Ref<PopMenuButton> PopMenuButton_Bozhong() {
  return New<Command>(Name::bz播种, "130", "UI.播种",
                      [](BuildingLogic& building) { Open("CropListView", building); });
}

Ref<PopMenuButton> PopMenuButton_BozhongFast() {
  return New<SowAgain>(false);
}

Ref<PopMenuButton> PopMenuButton_BozhongAll() {
  return New<SowAgain>(true);
}

}  // namespace game
