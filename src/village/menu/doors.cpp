// The function buildings' doors to the features of the game.
#include "core/main_data.h"
#include "data/player/couple.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/pet_hunt.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"
#include "village/menu/command.h"
#include "village/menu/commands.h"

namespace game {
namespace {

// Opens a feature.
struct Door {
  // Several rows may name the same building, and each gives a button of its own.
  int bId;
  // The menu finds a button by this name, so two doors of one building must not share it.
  PopMenuButtonName name;
  const char* icon;
  const char* text;  // none is the building's own name
  const char* screen;
  const char* feature;            // that must be unlocked; none for no such condition
  // Asked while the buttons are being made: false leaves the button out. isOpen is asked at the
  // press instead, where false brings up a notice.
  bool (*isOffered)() = nullptr;  // none: always, like the next one
  bool (*isOpen)() = nullptr;
};

bool IsPortalOpen() {
  // Serves as isOffered, so a portal that is not enabled shows no button rather than a notice.
  return MainData::role->Enable()->黑暗传送门()->Enabled();
}

bool HasCouplePets() {
  const GD_Role& me = *MainData::role;
  // The order matters: myCouple may be null, and a cId of 0 or less counts as having no partner.
  return me.myCouple && me.myCouple->cId > 0 && me.myCouplePets.Count() > 0;
}

bool IsExchangeOpen() {
  const Ref<SD_PetExchange>& rules = MainData::sd_allseeds()->petExchange();
  // Without rules the exchange counts as closed. Its button is still shown, since this serves as
  // isOpen.
  return rules && rules->isOpen == 1;
}

// Some stay closed while their building is being upgraded.
bool StaysOpen(const Door& door) {
  // The first two conditions shut all doors of a building, the last a single one: while 进阶塔 is
  // upgraded, its 进阶 button remains and 合成中心 goes.
  return door.bId != Building_黑暗传送门 && door.bId != Building_鹊桥 &&
         door.name != PopMenuButtonName::hczx合成中心;
}

// Buttons appear in the order of these rows. Pointers left out at the end of a row are null, which
// means no condition. The table is never destroyed while the program runs normally, which
// DoorButton relies on.
const Door kDoors[] = {
    {Building_黑暗传送门, PopMenuButtonName::fb副本, "348", "UI.副本", "DunWorldMapUI", nullptr,
     IsPortalOpen},
    {Building_黑暗传送门, PopMenuButtonName::sjdt世界地图, "08", "Popmenu.地图", "SubScreen_Map", nullptr},
    {Building_进阶塔, PopMenuButtonName::jjt进阶塔, "16", "UI.进阶", "PetEvolutionUI", Enable::ID_进阶塔},
    {Building_进阶塔, PopMenuButtonName::hczx合成中心, "hczx", "UI.升星", "PetUpStarUI", nullptr},
    {Building_铁匠铺, PopMenuButtonName::tjp铁匠铺, "dzgf", "UI.锻造", "Forge", nullptr},
    {Building_全知馆, PopMenuButtonName::qzg全职馆, "346", nullptr, "Tech", nullptr},
    {Building_赏金殿, PopMenuButtonName::sjd赏金殿, "tjl", nullptr, "ShangJinDian", nullptr},
    {Building_布阵台, PopMenuButtonName::bz布阵, "345", "Main.布阵", "Buzhen", nullptr},
    {Building_竞技场, PopMenuButtonName::ladder天梯, "09", "Popmenu.竞技", "Ladder", Enable::ID_竞技场},
    {Building_贸易站, PopMenuButtonName::ps跑商, "407", "Popmenu.贸易", "TradeUI", nullptr},
    {Building_宝石奇遇, PopMenuButtonName::bsqu宝石奇遇, "14", "Main.寻宝", "FindGem", Enable::ID_寻宝},
    {Building_猎人屋, PopMenuButtonName::lrw猎人屋, "433", "Main.狩猎", "Gacha", nullptr},
    {Building_矿井, PopMenuButtonName::wk挖矿, "453", "Popmenu.挖矿", "MineWorldView", nullptr},
    {Building_首饰殿, PopMenuButtonName::ssd首饰殿, "bshc", "Popmenu.合成", "GemCompose", nullptr},
    {Building_繁殖中心, PopMenuButtonName::fzzx繁殖中心, "egg", "Main.繁殖", "Breed", Enable::ID_繁殖},
    {Building_神秘商店, PopMenuButtonName::smsd神秘商店, "11", nullptr, "ShenMiShangDian", nullptr},
    {Building_冥想殿, PopMenuButtonName::mxd冥想殿, "444", "UI.契约殿", "Meditation", Enable::ID_冥想},
    {Building_镖局, PopMenuButtonName::bj镖局, "432", "Main.押镖", "Escort", nullptr},
    {Building_魔力空间, PopMenuButtonName::mlkj魔力空间, "435", nullptr, "MagicSpace", nullptr},
    {Building_历练塔, PopMenuButtonName::llt历练塔, "436", "Popmenu.历练", "FurnaceUI", nullptr},
    {Building_魔法学院, PopMenuButtonName::mfxy魔法学院, "mfxy", nullptr, "RoleSkill", nullptr},
    {Building_藏宝阁, PopMenuButtonName::cbt藏宝图, "cbt", "Popmenu.探险", "TreasureMap", nullptr},
    {Building_传承殿, PopMenuButtonName::ccd传承殿, "16", "Main.传承", "SuccessionUI", nullptr},
    {Building_兽神殿, PopMenuButtonName::ssd兽神殿, "431", "Main.拜神", "Worship", nullptr},
    {Building_交易所, PopMenuButtonName::jys交易所, "jys", "UI.交易所", "MonsterShop", nullptr, nullptr,
     IsExchangeOpen},
    {Building_鹊桥, PopMenuButtonName::hb伙伴, "axd", "Menu.伴侣", "CoupleHouseUI", nullptr},
    {Building_鹊桥, PopMenuButtonName::bb宝宝, "zgbb", "NewHouse.宝宝", "CouplePetFeedUI", nullptr,
     HasCouplePets},
    {Building_驯兽师学堂, PopMenuButtonName::xssxt驯兽师学堂, "xssxt", "UI.师徒", "MentorUI", nullptr},
};

class DoorButton : public PopMenuButton {
 public:
  // Keeps a reference, so the door must outlive the button. A row of kDoors does; a temporary
  // would not.
  explicit DoorButton(const Door& door) : PopMenuButton(door.name, door.icon), door_(door) {}
  String getButtonText() const override {
    return door_.text ? Lng::GetText(door_.text) : MainData::GetIdentifyName(door_.bId);
  }
  void Callback_ButtonCliced() override {
    // From here on MenuBuilding() finds nothing, but the door needs only its own row. The button
    // itself is still there, as LeaveMenu lets the buttons drop away before they are destroyed.
    LeaveMenu();
    Ref<EnableInfo> feature =
        door_.feature ? MainData::role->Enable()->GetEnableInfoByName(door_.feature) : nullptr;
    // Both conditions must hold when both are set: the named feature has to be enabled, and isOpen
    // has to agree. A door with neither opens at once.
    if ((feature && !feature->Enabled()) || (door_.isOpen && !door_.isOpen()))
      InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
    else
      OpenScreen(door_.screen);
  }

 private:
  const Door& door_;
};

}  // namespace

std::vector<Ref<PopMenuButton>> FunctionButtons(int bId, bool isUpgrading) {
  std::vector<Ref<PopMenuButton>> buttons;
  for (const Door& door : kDoors) {
    // For 鹊桥 under upgrade this fails on each row, so the result is empty, as it is for a building
    // without doors.
    bool isThere = door.bId == bId && (!isUpgrading || StaysOpen(door));
    if (isThere && (!door.isOffered || door.isOffered())) buttons.push_back(New<DoorButton>(door));
  }
  return buttons;
}

}  // namespace game
