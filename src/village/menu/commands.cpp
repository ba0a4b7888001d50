#include "village/menu/commands.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "net/http_client.h"
#include "net/requests/manor.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"
#include "village/buildings/building_type.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/obstacle.h"
#include "village/buildings/payment.h"
#include "village/island/farm_world_view.h"
#include "village/island/render_queue.h"
#include "village/menu/pop_menu.h"

namespace game {

#define NAME(member) #member,
const char* TextOf(PopMenuButtonName name) {
  static const char* const texts[] = {POP_MENU_BUTTON_NAMES};
  return texts[int(name)];
}
#undef NAME

Ref<Sprite> PopMenuButton::GetSprite() const {
  return Res2::Load<Sprite>(Concat("UI/MainUI/", icon_, ".png.", icon_));
}

namespace {

using Name = PopMenuButtonName;

// The building whose menu is open.
BuildingLogic* Current() {
  Node* building = PopMenu::instance ? PopMenu::instance->activatedBuilding.Get() : nullptr;
  return building ? building->Get<BuildingLogic>() : nullptr;
}

// Does something with that building.
class Command : public PopMenuButton {
 public:
  using Run = void (*)(BuildingLogic& building);
  Command(Name name, const char* icon, const char* text, Run run, bool closes = true)
      : PopMenuButton(name, icon), text_(text), run_(run), closes_(closes) {}
  String getButtonText() const override { return Lng::GetText(text_); }
  void Callback_ButtonCliced() override {
    if (BuildingLogic* building = Current()) run_(*building);
    if (closes_) PopMenu::Hide(false);
  }

 private:
  const char* text_;
  Run run_;
  bool closes_;
};

// Opens a feature.
struct Door {
  int bId;
  Name name;
  const char* icon;
  const char* text;  // none is the building's own name
  const char* screen;
  const char* feature;  // that must be unlocked; none for no such condition
};

const Door kDoors[] = {
    {3001, Name::fb副本, "348", "UI.副本", "DunWorldMapUI", Enable::ID_黑暗传送门},
    {3001, Name::sjdt世界地图, "08", "Popmenu.地图", "SubScreen_Map", nullptr},
    {3002, Name::jjt进阶塔, "16", "UI.进阶", "PetEvolutionUI", Enable::ID_进阶塔},
    {3003, Name::tjp铁匠铺, "dzgf", "UI.锻造", "Forge", nullptr},
    {3004, Name::qzg全职馆, "346", nullptr, "Tech", nullptr},
    {3005, Name::sjd赏金殿, "tjl", nullptr, "ShangJinDian", nullptr},
    {3006, Name::bz布阵, "345", "Main.布阵", "Buzhen", nullptr},
    {3007, Name::ladder天梯, "09", "Popmenu.竞技", "Ladder", Enable::ID_竞技场},
    {3008, Name::ps跑商, "407", "Popmenu.贸易", "TradeUI", nullptr},
    {3009, Name::bsqu宝石奇遇, "14", "Main.寻宝", "FindGem", Enable::ID_寻宝},
    {3010, Name::lrw猎人屋, "433", "Main.狩猎", "Gacha", nullptr},
    {3011, Name::wk挖矿, "453", "Popmenu.挖矿", "MineWorldView", nullptr},
    {3012, Name::ssd首饰殿, "bshc", "Popmenu.合成", "GemCompose", nullptr},
    {3013, Name::fzzx繁殖中心, "egg", "Main.繁殖", "Breed", Enable::ID_繁殖},
    {3014, Name::smsd神秘商店, "11", nullptr, "ShenMiShangDian", nullptr},
    {3015, Name::mxd冥想殿, "444", "UI.契约殿", "Meditation", Enable::ID_冥想},
    {3016, Name::bj镖局, "432", "Main.押镖", "Escort", nullptr},
    {3017, Name::mlkj魔力空间, "435", nullptr, "MagicSpace", nullptr},
    {3018, Name::llt历练塔, "436", "Popmenu.历练", "FurnaceUI", nullptr},
    {3019, Name::mfxy魔法学院, "mfxy", nullptr, "RoleSkill", nullptr},
    {3020, Name::cbt藏宝图, "cbt", "Popmenu.探险", "TreasureMap", nullptr},
    {3021, Name::ccd传承殿, "16", "Main.传承", "SuccessionUI", nullptr},
    {3022, Name::ssd兽神殿, "431", "Main.拜神", "Worship", nullptr},
    {3023, Name::jys交易所, "jys", "UI.交易所", "MonsterShop", nullptr},
    {3024, Name::hb伙伴, "axd", "Menu.伴侣", "CoupleHouseUI", nullptr},
    {3025, Name::xssxt驯兽师学堂, "xssxt", "UI.师徒", "MentorUI", nullptr},
};

class DoorButton : public PopMenuButton {
 public:
  explicit DoorButton(const Door& door) : PopMenuButton(door.name, door.icon), door_(door) {}
  String getButtonText() const override {
    return door_.text ? Lng::GetText(door_.text) : MainData::GetIdentifyName(door_.bId);
  }
  void Callback_ButtonCliced() override {
    PopMenu::Hide(false);
    Ref<EnableInfo> feature =
        door_.feature ? MainData::role->Enable()->GetEnableInfoByName(door_.feature) : nullptr;
    if (feature && !feature->Enabled())
      InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
    else
      OpenScreen(door_.screen);
  }

 private:
  const Door& door_;
};

// --- tearing down ---

void OnDismantled(int id, bool isOrnament) {
  FarmWorldView& view = *FarmWorldView::instance;
  if (BuildingLogic* building = view.getBuildingItembyMybid(id))
    BuildingLogic::BuildingGoDie(&building->Owner());
  FarmWorldView::RemoveSkin(id, true);
  if (isOrnament) {
    RenderQueueSetting::RefreshrRenderQueue(true);
    Influmybuilding::refreshAllDenRate(false);
  }
}

void Dismantle(BuildingLogic& building) {
  const TD_Building& build = *building.buildingInfo;
  int kind = building.Kind(), id = build.mybId;
  if (kind == Building_Type_巢穴) {
    for (auto [mypId, pet] : MainData::role->mypets) {
      if (pet->mybId != id) continue;
      InfoBox::Notice(Lng::GetText("Popmenu.拆迁公告"));
      return;
    }
  }
  bool isOrnament = kind == Building_Type_装饰物;
  Vec2 place = build.GetGPos();
  auto around = isOrnament ? Influmybuilding::getBuidMoveParam(build, int(place.x), int(place.y)) : nullptr;
  MessageBox::Show(
      Lng::GetText("Building.拆除建筑"), Lng::GetText("Building.拆除询问"),
      [=] {
        GSHttp::Instance()->Send(
            New<UL_manorcp_layout_dismantle>(around, MainData::ServerTimeInt(), kind, 0, id),
            [=](GameCmdContext& ctx) {
              if (ctx.code == 0 && FarmWorldView::instance) OnDismantled(id, isOrnament);
              PopMenu::Hide(false);
            },
            true);
      },
      [] {});
}

int Left(int date) {
  return date - MainData::ServerTimeInt();
}

void Open(const char* screen, BuildingLogic& building) {
  OpenScreen(screen, Argument(&building));
}

// Sows what was sown last.
class SowAgain : public PopMenuButton {
 public:
  explicit SowAgain(bool all)
      : PopMenuButton(all ? Name::bzsy播种所有 : Name::ksbz快束播种, "130"), all_(all) {}
  static int Crop() { return FarmWorldView::instance->lastCropId; }
  Ref<Sprite> GetSprite() const override {
    return Res2::Load<Sprite>(Concat("Village/Crop/", Crop(), ".png"));
  }
  String getButtonText() const override {
    return all_ ? Lng::GetText("Farm.全种") : MainData::GetIdentifyName(Crop());
  }
  void Callback_ButtonCliced() override {
    auto* field = As<BuildingLogic_Farm>(Current());
    all_ ? BuildingLogic_Farm::Callback_BoZhongAll() : field->Callback_BoZhongFast();
    PopMenu::Hide(false);
  }

 private:
  bool all_;
};

}  // namespace

std::vector<Ref<PopMenuButton>> FunctionButtons(int bId) {
  std::vector<Ref<PopMenuButton>> buttons;
  for (const Door& door : kDoors) {
    if (door.bId == bId) buttons.push_back(New<DoorButton>(door));
  }
  return buttons;
}

Ref<PopMenuButton> PopMenuButton_JiasuBuilding() {
  return New<Command>(Name::jsxj加速修建, "139", "Main.加速", [](BuildingLogic& building) {
    building.TryJiasu(BuildTimeCost(Left(building.buildingInfo->finishDate)), false);
  });
}

Ref<PopMenuButton> PopMenuButton_JiasuPlant() {
  return New<Command>(Name::jszz加速种植, "139", "Main.加速", [](BuildingLogic& building) {
    building.TryJiasu(BuildTimeCost(Left(building.buildingInfo->settlementDate)), true);
  });
}

Ref<PopMenuButton> PopMenuButton_ChaoXueShouQian() {
  return New<Command>(Name::cxsq巢穴收钱, "128", "Popmenu.收钱", [](BuildingLogic& building) {
    if (auto* habitat = As<BuildingLogic_Habitat>(&building)) habitat->DoOnClick_ShouQian();
  });
}

Ref<PopMenuButton> PopMenuButton_ChaoXueSheZhi() {
  return New<Command>(Name::cxsz巢穴设置, "16", "UI.设置",
                      [](BuildingLogic& building) { Open("HabitatOptionForm", building); });
}

Ref<PopMenuButton> PopMenuButton_BuildingInfo() {
  return New<Command>(Name::msg建筑信息, "jzxx", "UI.信息",
                      [](BuildingLogic& building) { Open("BuildingInfoUI", building); });
}

Ref<PopMenuButton> PopMenuButton_ShengJi() {
  return New<Command>(Name::sj升级, "jzsj", "Farm.升级",
                      [](BuildingLogic& building) { Open("BuildingUpgrade", building); });
}

Ref<PopMenuButton> PopMenuButton_ChanChu() {
  return New<Command>(Name::cc铲除, "141", "Building.拆除建筑", &Dismantle, false);
}

Ref<PopMenuButton> PopMenuButton_ChanChuQiTaJianZhu() {
  return New<Command>(
      Name::ccqtjz铲除其他建筑, "141", "Building.拆除建筑",
      [](BuildingLogic& building) {
        if (auto* obstacle = As<BuildingLogic_Obstacle>(&building)) obstacle->Clear();
      },
      false);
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

Ref<PopMenuButton> PopMenuButton_CatchLine() {
  return New<Command>(Name::xzzh选择整行, "132", "Popmenu.选择整排",
                      [](BuildingLogic& building) { Open("BuildingRow", building); });
}

}  // namespace game
