/*
 * Runs the convoy screen, the ships on its strip and the reward box. Started fetches the player's
 * own record and then the convoys near the map position; TakeConvoys filters and places them, and
 * Refresh merges in the player's own ship and feeds the list. From then on Frame works from the
 * server's clock: it updates texts and buttons and takes arrived ships off the strip. Actions ask
 * the server first and redraw or close in the answer, reading the shared record in
 * MainData::role->myEscort.
 */
#include "competition/escort/escort.h"

#include <algorithm>
#include <vector>

#include "competition/escort/info_box.h"
#include "competition/escort/select_box.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/root/logic_screen.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/time_price.h"
#include "engine/template/template.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "res/res2.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "worldmap/map_screen.h"

namespace game {

REGISTER(Escort, "Escort")
REGISTER(EscortListItem, "EscortListItem")
REGISTER(EscorterShower, "EscorterShower")
REGISTER(EscortRewardBox, "EscortRewardBox")
SCREEN(Escort, [](const Argument&) { Escort::ShowAsync(); })
SCREEN(EscortRewardBox, [](const Argument&) { EscortRewardBox::Show({}); })

static TD_Escort& Mine() {
  // Both the role and its record must be there; Frame checks them before it calls what uses this.
  return *MainData::role->myEscort;
}
static const SD_Escort& Rules() {
  return *MainData::sd_allseeds()->escort();
}
static String Duration(const char* key, int seconds) {
  return Replace(Lng::GetText(key), "$0", TimeUtil::GetTimeText_HHMMSS(seconds));
}

// --- opening ---

void Escort::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Escort/Escort");
}
void Escort::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void Escort::Started() {
  // The second question waits for the first answer, because TakeConvoys ends in Refresh, which
  // reads the player's own record.
  Ask(this, New<UL_villagecp_escort_getMyEscort>(), [this](GameCmdContext&) {
    int lng = SubScreen_Map::上行坐标lng(), lat = SubScreen_Map::上行坐标lat();
    Ask(this, New<UL_villagecp_escort_getProcession>(lng, lat),
        [this](GameCmdContext& ctx) { TakeConvoys(ctx.response["escortProcession"].AsBonArray()); });
  });
}

// The higher the level, the further the coast has moved by. The sea fills the window, which may be resized.
void Escort::PlaceMap() {
  constexpr float kDrawnFor = 964;
  auto width = float(LogicScreen::width());
  // The larger of the two ratios, so that the map covers the window in both directions and
  // overhangs in one at most.
  float scale = std::max(float(LogicScreen::height()) / kDrawnFor, width / mapRoot->Size().x);
  // Level 40 and below give 0, level 90 gives 0.5, level 140 and above give 1. With a window 1000
  // wide and a scaled map of 1600, level 90 puts the map at -300.
  float part = float(std::clamp(MainData::role->level - 40, 0, 100)) / 100;
  mapRoot->SetScale(scale);
  mapRoot->SetPosition({part * (width - scale * mapRoot->Size().x), 0});
}

// In the order of their start, so that neighbours on the strip sail in bands of their own.
void Escort::TakeConvoys(const BonArray& convoys) {
  constexpr int kBands = 8;
  escortInfos.Clear();
  for (const BonValue& document : convoys) {
    Ref<EscortInfo> convoy = EscortInfo::Read(document);
    // Convoys without money or with an unknown ship are dropped here, and the sort below depends
    // on it: it reads each ship's duration without a check.
    if (convoy->money >= 1 && convoy->EscortNPC()) escortInfos.Add(convoy);
  }
  escortInfos.Sort([](const auto& a, const auto& b) {
    return b->escortDateline - b->EscortNPC()->duration < a->escortDateline - a->EscortNPC()->duration;
  });
  std::vector<int> bands;
  for (const auto& convoy : escortInfos) {
    // The bands are dealt like cards and refilled when all are gone, so each run of eight convoys
    // in the sorted list has eight different bands. A ninth may share one with the eighth.
    if (bands.empty()) bands = {0, 1, 2, 3, 4, 5, 6, 7};
    convoy->pri = EscortInfo::AnywhereIn(Random::Take(bands), kBands);
  }
  Refresh();
}

// Also called after the player's record may have changed, so the own convoy is written over from
// that record even when the server's list had it. If the list lacks it and the journey still
// lasts, it is added with a random height from anywhere on the strip.
void Escort::Refresh() {
  const GD_Role& me = *MainData::role;
  Ref<EscortInfo> own;
  for (const auto& convoy : escortInfos) {
    if (convoy->uId == me.uId) own = convoy;
  }
  if (!own && Mine().escortDateline > MainData::ServerTime()) {
    own = New<EscortInfo>();
    escortInfos.Add(own);
  }
  if (own) {
    own->name = me.uName;
    own->uAvatar = me.uAvatar;
    own->uId = me.uId;
    own->level = me.level;
    own->escortDateline = Mine().escortDateline;
    own->NPCIndex = Mine().NPCId;
    own->food = Mine().foodRemnant;
    own->money = Mine().moneyRemnant;
  }
  护送列表->SetDataSource(escortInfos);
  护送列表->Refresh();
}

// --- from frame to frame ---

void Escort::Frame() {
  // The map needs just the role's level and is placed even while the convoy record is not there
  // yet; the rest reads that record.
  if (!MainData::role) return;
  PlaceMap();
  if (!MainData::role->myEscort) return;
  ShowOwnConvoy();
  ShowRobbery();
  LandArrived();
}

void Escort::ShowOwnConvoy() {
  double now = MainData::ServerTime();
  bool isUnderWay = Mine().escortDateline > now;
  // Under way, the time left and the button to hurry replace the count of journeys. The button to
  // set out needs both a ship in port and a journey left today.
  int left = Rules().escortTimes - Mine().escortTimes;
  护送加速->SetActive(isUnderWay);
  押镖剩余次数->Owner().SetActive(!isUnderWay);
  护送->SetActive(!isUnderWay && left > 0);
  if (isUnderWay)
    押镖剩余时间->SetText(Duration("Escort.护送剩余时间", Mine().GetEscortRemainTime(now)));
  else
    押镖剩余次数->SetText(Replace(Lng::GetText("Escort.今日还可护送"), "$0", left));
}

void Escort::ShowRobbery() {
  int left = Rules().rob->Times - Mine().robTimes, rest = Mine().GetRobRemainTime(MainData::ServerTime());
  // The rest between robberies is shown only while robberies are left today; after the last one
  // the count of 0 is shown instead.
  bool isResting = rest > 0 && left > 0;
  劫镖加速->SetActive(isResting);
  劫镖剩余次数->Owner().SetActive(!isResting);
  if (isResting)
    劫镖剩余时间->SetText(Duration("Escort.拦截剩余时间", rest));
  else
    劫镖剩余次数->SetText(Replace(Lng::GetText("Escort.今日还可拦截"), "$0", left));
}

void Escort::LandArrived() {
  double now = MainData::ServerTime();
  // From the end to the start, so that removing one does not shift those still to be looked at.
  // The removal also keeps the reward box from opening again in the next frame.
  for (int i = escortInfos.Count() - 1; i >= 0; --i) {
    if (now < escortInfos[i]->escortDateline) continue;
    if (escortInfos[i]->uId == MainData::role->uId) EscortRewardBox::Show({});
    escortInfos.RemoveAt(i);
  }
}

// --- what the player does ---

// Diamonds in place of the time that is left.
template <class Clear>
static void AskToHurry(Escort* screen, int (*left)(), int (*price)(int), Clear clear) {
  // The player may take a while to answer, so time and price are worked out again on confirmation.
  // If the screen has gone or less than one second is left, nothing is asked of the server and
  // nothing is paid.
  auto hurry = [self = Ptr<Escort>(screen), left, price, clear] {
    if (!self || left() < 1 || !MessageBox::Show满足钻石(price(left()))) return;
    Ask(self.Get(), clear(), [self](GameCmdContext&) { self->Refresh(); });
  };
  String question = Replace(Lng::GetText("Map.清除冷却询问"), "$0", price(left()));
  MessageBox::Show(Lng::GetText("Pet.清除冷却时间"), question, hurry, [] {});
}

void Escort::Button_护送加速_Clicked() {
  // On a change of day the counts and times at hand are out of date, so the data is refreshed and
  // the press does nothing else. The other buttons that ask the server begin in the same way.
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  auto left = [] { return Mine().GetEscortRemainTime(MainData::ServerTime()); };
  AskToHurry(this, left, SD_TimeFBPrice::getEscortTimeCost, New<UL_villagecp_escort_clearcdEscort>);
}

void Escort::Button_劫镖加速_Clicked() {
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  auto left = [] { return Mine().GetRobLeftCDSecond(MainData::ServerTime()); };
  AskToHurry(this, left, SD_TimeFBPrice::getRobTimeCost, New<UL_villagecp_escort_clearcdRob>);
}

void Escort::Button_护送_Clicked() {
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  if (Mine().money > 0) return EscortRewardBox::Show({});  // the last convoy has arrived, and is paid first
  // Refresh is handed over as the closing callback, which is how a ship that has just set out gets
  // onto the strip.
  EscortSelectBox::Show(Handler<>(this, &Escort::Refresh));
}

// --- a ship on the strip ---

void EscortListItem::Refresh() {
  bool isOwn = data->uId == MainData::role->uId;
  if (Ref<SD_EscortNPC> ship = data->EscortNPC()) escorterShower->SetEscorterId(ship->Id);
  switcher->SetIdx(isOwn ? 1 : 0);
  if (isOwn)
    roleHeadUI->SetRole(MainData::role);
  else
    text_Name->SetText(GameUtil::多语言替换X级(Concat(data->level)));
}

// From the left edge to the right one; those further up lie behind.
void EscortListItem::Frame() {
  if (!data || !data->EscortNPC()) return;
  Vec2 sea = Owner().Parent()->Size();
  // Positions count from the middle of the sea, hence the half taken off. On a sea 800 wide and
  // 400 high, a ship a quarter of the way along with pri 0.75 stands at -200, 100 and gets a depth
  // of 150.
  float x = data->Travelled(MainData::ServerTime()) - 0.5f;
  Owner().SetLocalPosition({sea.x * x, sea.y * (data->pri - 0.5f)});
  Owner().SetZ(sea.y * data->pri / 2);
}

void EscortListItem::Clicked() {
  EscortInfoBox::Show(data);
}

// The old picture must go at once, as the loop waits for the child count to reach 0. When no
// picture can be loaded for the id, the node stays empty.
void EscorterShower::SetEscorterId(int id) {
  while (Owner().ChildCount() > 0) Owner().Child(0)->DestroyNow();
  if (Ref<Template> ship = Res2::Load<Template>(Concat("UI/Trade/", id, "b.prefab"))) ship->Copy(&Owner());
}

// --- the end of the journey ---

static constexpr auto kGrow = UIManager::PopHideViewType::缩放变换小变大;

void EscortRewardBox::Show(std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/Escort/EscortRewardBox", kGrow, 0.2f);
  if (panel) panel->Get<EscortRewardBox>()->onClosed = std::move(closed);
}

void EscortRewardBox::Started() {
  // The amounts are asked for anew, since robbers may have taken some on the way; what is shown is
  // what remains. The texts stay as they were until the answer comes.
  Ask(this, New<UL_villagecp_escort_getMyEscort>(), [this](GameCmdContext&) {
    String text = Replace(Lng::GetText("Escort.押镖奖励描述2"), "$1", Mine().moneyRemnant);
    信息->SetText(Replace(text, "$2", Mine().foodRemnant));
    if (auto ship = MainData::sd_allseeds()->EscortNPC_map().Get(Mine().NPCId)) 船->SetEscorterId(ship->Id);
  });
}

void EscortRewardBox::Button_领取奖励_Clicked() {
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  // The box closes only in the answer, so the reward is not left behind by a request that was
  // never answered.
  Ask(this, New<UL_villagecp_escort_finishEscort>(), [this](GameCmdContext&) { Close(); });
}

void EscortRewardBox::Close() {
  // The callback is moved out before it runs, so a second Close, even one from inside the
  // callback, can't run it twice.
  if (auto closed = std::exchange(onClosed, {})) closed();
  UIManager::RemoveUI(&Owner(), kGrow, 0.2f);
}

}  // namespace game
