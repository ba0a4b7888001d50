// Where each of the day's targets is done.
#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/activity.h"
#include "data/player/building_manager.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "data/seeds/vip.h"
#include "data/seeds/worship.h"
#include "login/security/security_forms.h"
#include "pets/screen/pet_screen.h"
#include "shop/window/shop_ui.h"
#include "tasks/daily/daily_form.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

const GD_Role& Me() {
  return *MainData::role;
}

// --- why it is not possible now; none when it is ---

String NoVisitor() {
  return FarmWorldView::是否有商队来访() ? String() : Lng::GetText("DailyTarget.现在没有商队来访");
}

String NoStamina() {
  const Ref<SD_ManaSetting>& gifts = MainData::sd_allseeds2->manaSetting;
  if (gifts->Has体力奖励()) return {};
  // Never below 0, in case the time has already passed: a gift due at 1000 leaves 100 seconds at
  // 900 and 0 at 1010.
  int left = std::max(0, gifts->下次兑奖时间 - MainData::ServerTimeInt());
  return Replace(Lng::GetText("DailyTarget.下次体力赠送还有T"), "$0", TimeUtil::GetTimeText_HHMMSS(left));
}

bool HasWorship() {
  return bool(Me().myWorship);
}
bool HasStatue() {
  // The record can be there without a seed for its level, and then there is no statue yet.
  // HasWorship comes first because the seed is read through the record.
  return HasWorship() && Me().myWorship->LvSeed();
}

String NoWorship() {
  const Ref<TD_Worship>& worship = Me().myWorship;
  // Must come before the counts are read, as it also rules out a missing record.
  if (!HasStatue()) return Lng::GetText("DailyTarget.家里没神像");
  bool isDone = worship->wTimes >= MainData::sd_allseeds()->Worship()->worshipTimes;
  return isDone ? Lng::GetText("Worship.今日已参拜") : String();
}

String NoStatue() {
  const Ref<TD_Worship>& worship = Me().myWorship;
  if (!HasStatue()) return Lng::GetText("Worship.你没神像");
  // Visits to friends' statues have a count and a limit of their own, apart from the worship at
  // home.
  bool isDone = worship->get已瞻仰次数() >= MainData::sd_allseeds()->Worship()->friendWorshipNum;
  return isDone ? Lng::GetText("Worship.今日瞻仰已达上限2") : String();
}

String NoExchange() {
  Ref<SD_VipPrivilege> rights = Me().GetVipPrivilege();
  // Without privileges nothing is left. With 5 exchanges allowed, the fourth use still leaves one
  // and the fifth none.
  bool isLeft = rights && rights->GoldTTimes > Me().usedGoldTTimes;
  return isLeft ? String() : Lng::GetText("DailyTarget.今日兑换次数用完");
}

// GoTo also compares a link's refusal with this function to recognise the targets about pets.
String NoPets() {
  return Me().GetMyPetCount() < 1 ? Lng::GetText("Pet.空间里没有怪兽") : String();
}

// --- where it is ---

template <PetInfo::PageType kPage>
void OpenPet() {
  // The page is a template argument, so that each page yields a plain function without parameters,
  // as Link::open needs.
  PetInfo::ShowAsync(nullptr, nullptr, kPage);
}
// After sending a caravan, the player is shown the station.
void OpenTrade() {
  OpenScreenThen("TradeUI", [] {
    Ref<TD_Building> station = BuildingManager::GetGDBuildingFirstByBid(Building_贸易站);
    // Without a station or a village view the camera stays where it is.
    if (!station || !FarmWorldView::instance) return;
    Vec2 cell = station->GetGPos();
    FarmWorldView::instance->CameraSetCenter(int(cell.x), int(cell.y));
  });
}
void OpenStamina() {
  ShopUI::ShowAsync(ShopUI::ShopType::购买体力);
}

// One row of the table below, filled in by position, so a new field belongs at the end with a
// default. The functions are plain pointers, and a lambda in a row must not capture anything.
struct Link {
  const char* op;
  const char* feature;  // none: always open
  const char* screen;   // or
  void (*open)();       // neither: the village itself
  String (*refusal)() = nullptr;
  bool (*isInUse)() = nullptr;  // which opens the feature, too
  bool closesFirst = false;     // the form is left even for a closed feature
};
// The op must match the target's own, and the first match wins. A row names a screen or a
// function, not both, as GoTo would run the two; acceptTrade has neither, so the form just closes
// and the village is seen.
const Link kLinks[] = {
    {"feedPet", nullptr, nullptr, OpenPet<PetInfo::PageType::信息>, NoPets},
    {"upPetGift", Enable::ID_天赋, nullptr, OpenPet<PetInfo::PageType::天赋>, NoPets},
    {"gem", Enable::ID_寻宝, "FindGem", nullptr},
    {"train", Enable::ID_培养, nullptr, OpenPet<PetInfo::PageType::培养>, NoPets},
    {"dungeon", Enable::ID_黑暗传送门, "DunWorldMapUI", nullptr},
    {"dungeonHigh", Enable::ID_黑暗传送门, "DunWorldMapUI", nullptr},
    {"dungeonLegend", Enable::ID_黑暗传送门, "DunWorldMapUI", nullptr},
    {"arena", Enable::ID_竞技场, "Ladder", nullptr},
    {"catchPet", nullptr, "SubScreen_Map", nullptr},
    {"sendTrade", Enable::ID_跑商, nullptr, OpenTrade},
    {"acceptTrade", nullptr, nullptr, nullptr, NoVisitor},
    {"manaFree", Enable::ID_体力奖励, "ChargeMana", nullptr, NoStamina},
    {"upTech", Enable::ID_奇术, "Tech", nullptr, nullptr, [] { return Me().myTech.Count() > 0; }},
    {"worship", Enable::ID_拜神, "Worship", nullptr, NoWorship, HasWorship},
    {"lookup", Enable::ID_拜神, "Worship", nullptr, NoStatue, HasWorship},
    {"magicspace", Enable::ID_魔力空间, "MagicSpace", nullptr, nullptr,
     [] { return bool(Me().myMagicSpace); }},
    {"escort", Enable::ID_押镖, "Escort", nullptr},
    {"intercept", Enable::ID_押镖, "Escort", nullptr},
    {"furnace", Enable::ID_历练塔, "FurnaceUI", nullptr, nullptr, [] { return bool(Me().myFurnace); }},
    {"mine", Enable::ID_矿井, "MineWorldView", nullptr, nullptr, [] { return bool(Me().myMine); }, true},
    {"goldTrade", Enable::ID_金币商人, "DailyTreasury", nullptr, NoExchange},
    {"manaTrade", nullptr, nullptr, OpenStamina},
    {"mcard", nullptr, "MoonCardBuyNewUI", nullptr},
    {"breedPet", Enable::ID_繁殖, "Breed", nullptr, nullptr, nullptr, true},
};

// Null for a target without a row. Both callers allow for that: it counts as open, and GoTo only
// closes the form.
const Link* LinkOf(const SD_DailyTargetItem& target) {
  auto found =
      std::find_if(std::begin(kLinks), std::end(kLinks), [&](auto& link) { return target.op() == link.op; });
  return found == std::end(kLinks) ? nullptr : found;
}

}  // namespace

// A feature already in use counts as open even if it is not enabled, so a player with a mine can
// still go there. A feature named in the table must be known to Enable, because its entry is read
// directly.
bool IsOpenForPlayer(const SD_DailyTargetItem& target) {
  const Link* link = LinkOf(target);
  return !link || !link->feature || (link->isInUse && link->isInUse()) ||
         MainData::role->Enable()->GetEnableInfoByName(link->feature)->Enabled();
}

// Looks for a reason to refuse, then for the security code, and only then leaves the form and
// opens the place. A refusal normally keeps the form open under the notice; the rows with
// closesFirst have left it by then.
void GoTo(const SD_DailyTargetItem& target, const std::function<void()>& close) {
  const Link* link = LinkOf(target);
  bool closesFirst = link && link->closesFirst;
  if (closesFirst) close();
  // The link's own reason is asked for only when the feature is open, so a closed feature gets the
  // general notice and not, say, that a statue is missing.
  String refusal = !IsOpenForPlayer(target) ? Lng::GetText("Main.功能尚未开启")
                   : link && link->refusal  ? link->refusal()
                                            : String();
  if (!refusal.IsNone()) return void(InfoBox::Notice(refusal));
  // A new link about pets must use NoPets as its refusal, or the security code is not asked for.
  bool isAboutPets = link && link->refusal == NoPets;
  // The form stays open when the check does not pass, since it has not been closed yet for these
  // rows.
  if (isAboutPets && !InputSecurityCodeForm::TryCheck()) return;
  // Skipped when the form was closed above, so that close runs once. It comes before the opening,
  // so the new screen is not opened with this form still in place.
  if (!closesFirst) close();
  if (link && link->open) link->open();
  if (link && link->screen) OpenScreen(link->screen);
}

}  // namespace game
