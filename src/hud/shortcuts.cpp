/*
 * Keeps the list of shortcuts on the main screen: what the player can do or collect just now. One
 * table gives each its text, the feature it needs, the test that says whether it is due, and the
 * screen it opens. Shortcuts::Refresh runs the tests, compares the results with the set `shown`,
 * which outlives the screen, and gives the list new rows only when something has changed. A row
 * carries just its type; AssistantListItem finds text and screen by it and fades near the ends of
 * the list.
 */
#include "hud/shortcuts.h"

#include <map>
#include <set>

#include "core/calendar.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "data/player/activity.h"
#include "data/player/breed.h"
#include "data/player/catching.h"
#include "data/player/enable.h"
#include "data/player/gem.h"
#include "data/player/ladder.h"
#include "data/player/reward_info.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/tournament.h"
#include "data/rules/newcomers_cup.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"
#include "data/seeds/player_level.h"
#include "data/seeds/rewards.h"
#include "data/seeds/server_config.h"
#include "data/seeds/vip.h"
#include "data/seeds/worship.h"
#include "hud/activity_list.h"
#include "hud/menu_view.h"
#include "res/res2.h"
#include "ui/screens.h"
#include "village/village_ui.h"

namespace game {

REGISTER(MenuView_Helper, "MenuView_Helper")
REGISTER(AssistantListItem, "AssistantListItem")

namespace {

using Type = AssistantType;

bool Runs(const ActivityTimeInfo& window) {
  int now = MainData::ServerTimeInt();
  // The end is outside: a window from 100 to 200 runs at 199 and no longer at 200.
  return window.startTime <= now && now < window.endTime;
}

// --- when a shortcut is due ---

bool HasArrived(const GD_Role& me) {
  const Ref<TD_Escort>& escort = me.myEscort;
  // Both are needed: the time must be over and there must be money in the record. Money without
  // the time over means that the escort is still on its way.
  return escort && MainData::ServerTimeInt() >= escort->escortDateline && escort->money >= 1;
}

bool MayEscort(const GD_Role& me) {
  const Ref<TD_Escort>& escort = me.myEscort;
  Ref<SD_Escort> rule = MainData::sd_allseeds()->escort();
  // Money below 1 tells this from an arrived escort, so the two shortcuts can't be due together.
  return escort && rule && !HasArrived(me) && escort->escortTimes < rule->escortTimes &&
         MainData::ServerTimeInt() >= escort->escortDateline && escort->money < 1;
}

bool MayRob(const GD_Role& me) {
  Ref<SD_Escort> rule = MainData::sd_allseeds()->escort();
  // Robbing comes last of the three: it is offered only while nothing has arrived and no new
  // escort can be sent. So at most one of the escort shortcuts is due at a time.
  if (!me.myEscort || !rule || !rule->rob || HasArrived(me) || MayEscort(me)) return false;
  return me.myEscort->robTimes < rule->rob->Times &&
         me.myEscort->GetRobLeftCDSecond(MainData::ServerTime()) < 1;
}

bool HasMonthCardNews(const GD_Role&) {
  const Ref<TD_MoonCard>& card = MainData::role->mymcard_EX();
  if (!card->Is今日已领取()) return true;
  int now = MainData::ServerTimeInt();
  // Once today's share is taken, the card is news again only in its last day. With an end at
  // 200000 and a day of 86400, that is from 113600 up to 199999.
  return now < card->endTime && now + kDay >= card->endTime;
}

bool HasLadderNews(const GD_Role& me) {
  const Ref<TD_Ladder>& ladder = me.myLadder;
  Ref<SD_LadderOther> rule = MainData::sd_allseeds()->ladderOther();
  // Either is enough: fights left, or stars that have reached the number in the rule. Without the
  // rule only the fights count.
  return ladder && (ladder->times > 0 ||
                    (rule && ladder->ladderStar && ladder->ladderStar->fStar >= rule->finishStarNum));
}

// From noon until the player looks or midnight passes, the schedule is still that of the last cup. The next
// one can be entered for as long as that one could, at the levels that it is for.
bool HasNewcomersCup(const GD_Role& me) {
  const Ref<TD_NewFight>& cup = me.NewFight;
  if (!cup || !cup->NeedShow小助手图标()) return false;
  int since = MainData::ServerTimeInt() - cup->time_下一届报名开始(),
      lasts = cup->time_enroll_报名结束() - cup->time_enroll_报名开始();
  // If the next entry starts at 1000 and the last one was open for 300, then at 900 `since` is
  // -100 and every level sees the cup. At 1200 only fitting levels do, and at 1400 nobody does.
  return since < 0 || (since <= lasts && NewcomersCup::IsFor(me.level));
}

bool HasLoginReward(const GD_Role& me) {
  Ref<LoginRewardItem> today = me.GetCurLoginRewardItem();
  // No reward for today means no shortcut, just like one already taken.
  return today && !today->已领;
}

bool HasLevelRush(const GD_Role&) {
  for (auto [key, row] : MainData::sd_allseeds()->LevelRush()) {
    if (row->type() == 1 || row->type() == 3) return true;
  }
  return false;
}

// The merchant comes as soon as the feature is open; the server's record may follow later.
TD_GemMachine& GemMachineOf(GD_Role& me) {
  // A record made here stays in the role, so later calls return the same one. It starts from the
  // present level and time.
  if (!me.myGemMachine) {
    me.myGemMachine = New<TD_GemMachine>();
    me.myGemMachine->uId = me.uId;
    me.myGemMachine->createLevel = me.level;
    me.myGemMachine->createDateline = me.myGemMachine->resetDateline = MainData::ServerTimeInt();
    me.myGemMachine->gems = "";
  }
  return *me.myGemMachine;
}

// One line of the table. The tests are plain function pointers, so their lambdas can't capture
// anything: they work from `me`, MainData and the other functions here.
struct Shortcut {
  Type type;
  const char* text;
  const char* feature;  // that must be open; none for no such condition
  bool (*isDue)(const GD_Role& me);
  const char* screen;
};

// In the order of the list.
const Shortcut kShortcuts[] = {
    {Type::vip权益, "Assistant.vip权益", nullptr,
     [](const GD_Role& me) { return me.Vip权益时间提醒(MainData::ServerTimeInt()); }, "VipPrivilegeDescUI"},
    {Type::月卡, "Assistant.月卡", Enable::ID_月卡, HasMonthCardNews, "MonthCardNews"},
    {Type::竞技场, "Assistant.竞技场", Enable::ID_竞技场, HasLadderNews, "Ladder"},
    {Type::有人送花, "Assistant.有人送花", nullptr, [](const GD_Role&) { return HasNews("FlowerLogForm"); },
     "FlowerLogForm"},
    {Type::被求婚, "Assistant.被求婚", nullptr, [](const GD_Role&) { return HasNews("MarryNews"); },
     "MarryNews"},
    {Type::婚礼列表, "Assistant.婚礼列表", nullptr, [](const GD_Role&) { return HasNews("WeddingListUI"); },
     "WeddingListUI"},
    {Type::伙伴, "Assistant.伙伴", Enable::ID_结婚, [](const GD_Role&) { return HasNews("LoveHouse"); },
     "LoveHouse"},
    {Type::喂养宝宝, "Assistant.喂养宝宝", Enable::ID_结婚,
     [](const GD_Role&) { return HasNews("CouplePetFeedUI"); }, "LoveHousePets"},
    {Type::签到, "Assistant.签到", nullptr,
     [](const GD_Role& me) { return !me.mywreward || !me.mywreward->is今日已签(); }, "CheckIn"},
    {Type::登录奖励, "Assistant.登录奖励", nullptr, HasLoginReward, "LoginReward"},
    {Type::奖励, "Assistant.奖励", nullptr,
     [](const GD_Role& me) { return me.reward > 0 || me.MyReward_EX().Count() > 0 || me.NeedShow奖励(); },
     "RewardBox"},
    {Type::冲级, "Assistant.冲级", nullptr, HasLevelRush, "LevelRush"},
    {Type::返利, "Assistant.返利", nullptr,
     [](const GD_Role&) {
       // Needs the activity to be running, its seed to be there and the rebate not to be taken
       // yet.
       const auto& seed = MainData::sd_allseeds2->ShoppingRewardSeed;
       return Runs(MainData::sd_allseeds2->activityTimeInfo_返利()) && seed && !seed->已领取();
     },
     "Rebate"},
    {Type::宝石商人, "Assistant.宝石商人", Enable::ID_宝石商人,
     [](const GD_Role&) { return GemMachineOf(*MainData::role).IsShow(); }, "GemMachine"},
    {Type::每日翻牌, "Assistant.每日翻牌", nullptr,
     [](const GD_Role& me) {
       // Without a VIP privilege there are no draws, so no shortcut.
       return me.GetVipPrivilege() && me.GetVipPrivilege()->DayLTimes > me.usedDayLTimes;
     },
     "FlopUI"},
    {Type::拜神, "Assistant.拜神", Enable::ID_拜神,
     [](const GD_Role& me) {
       // Each part guards against something that may be missing; the last compares the times used
       // with the times allowed.
       Ref<SD_Worship> rule = MainData::sd_allseeds()->Worship();
       return me.myWorship && me.myWorship->LvSeed() && rule && me.myWorship->wTimes < rule->worshipTimes;
     },
     "Worship"},
    {Type::体力奖励, "Assistant.体力奖励", nullptr,
     [](const GD_Role&) {
       const auto& rule = MainData::sd_allseeds2->manaSetting;
       return rule && rule->Has体力奖励();
     },
     "ChargeMana"},
    {Type::小助手雷达, "Assistant.小助手雷达", nullptr,
     [](const GD_Role& me) {
       // Hidden only while the cooldown is red and still running. A player without a record sees
       // it.
       return !me.myCatch || !me.myCatch->cdIsRed || MainData::ServerTimeInt() >= me.myCatch->cdEndTime;
     },
     "SubScreen_Map"},
    {Type::冥想, "Assistant.冥想", Enable::ID_冥想, [](const GD_Role&) { return HasNews("Meditation"); },
     "Meditation"},
    {Type::挖矿, "Assistant.挖矿", Enable::ID_矿井, [](const GD_Role&) { return HasNews("MineWorldView"); },
     "MineWorldView"},
    {Type::魔力空间, "Assistant.魔力空间", Enable::ID_魔力空间,
     [](const GD_Role& me) { return me.myMagicSpace && me.myMagicSpace->GetSpace(); }, "MagicSpace"},
    {Type::橙怪进化, "Assistant.橙怪进化", Enable::ID_进阶塔,
     [](const GD_Role&) { return HasNews("PetEvolutionUI"); }, "PetEvolutionUI"},
    {Type::孵化, "Assistant.孵化", Enable::ID_繁殖,
     [](const GD_Role& me) { return me.myBreed && me.myBreed->NeedShowIcon(MainData::ServerTime()); },
     "Breed"},
    {Type::跑商, "Assistant.跑商", Enable::ID_跑商, [](const GD_Role&) { return HasNews("TradeUI"); },
     "TradeUI"},
    {Type::押镖到达, "Assistant.押镖到达", Enable::ID_押镖, HasArrived, "EscortRewardBox"},
    {Type::押镖, "Assistant.押镖", Enable::ID_押镖, MayEscort, "Escort"},
    {Type::劫镖, "Assistant.劫镖", Enable::ID_押镖, MayRob, "Escort"},
    {Type::武道大会, "Assistant.武道大会", nullptr,
     [](const GD_Role& me) { return me.MasterFight && me.MasterFight->NeedShow小助手图标(); }, "MasterFight"},
    {Type::新人王, "Assistant.新人王", nullptr, HasNewcomersCup, "NewFight"},
    {Type::历练塔, "Assistant.历练塔", Enable::ID_历练塔,
     [](const GD_Role& me) { return me.myFurnace && me.myFurnace->doorId >= 0; }, "FurnaceUI"},
    {Type::每日宝藏, "Assistant.每日宝藏", Enable::ID_金币商人,
     [](const GD_Role& me) {
       // The privilege can lower the limit but not raise it above 5: with 8 allowed the shortcut
       // goes after the fifth time, with 3 after the third.
       constexpr int kMost = 5;
       return me.usedGoldTTimes < kMost && me.GetVipPrivilege() &&
              me.usedGoldTTimes < me.GetVipPrivilege()->GoldTTimes;
     },
     "DailyTreasury"},
    {Type::驯兽师技能, "Assistant.驯兽师技能", nullptr, [](const GD_Role&) { return HasNews("RoleSkill"); },
     "RoleSkill"},
    {Type::奇术, "Assistant.奇术", Enable::ID_奇术,
     [](const GD_Role& me) { return me.奇书每日目标次数() == 0; }, "Tech"},
    {Type::交易所, "Assistant.交易所", Enable::ID_交易所,
     [](const GD_Role&) { return IsDue(MainData::gameSave()->交易所显示时间, kDay); }, "MonsterShop"},
    {Type::成就, "Assistant.成就", nullptr, [](const GD_Role&) { return HasNews("AchievementBoxNew"); },
     "AchievementBoxNew"},
    {Type::公会, "Assistant.公会", nullptr, [](const GD_Role&) { return HasNews("Guild"); }, "Guild"},
    {Type::公会寄养, "Assistant.公会寄养", nullptr, [](const GD_Role&) { return HasNews("GuildActPetUI"); },
     "GuildActPetUI"},
    {Type::师徒, "Assistant.师徒", nullptr, [](const GD_Role&) { return HasNews("MentorUI"); }, "MentorUI"},
};

// The type must be in the table, since the result is used without a check. Rows made by Refresh
// take their type from there.
const Shortcut& Of(Type type) {
  return *std::find_if(std::begin(kShortcuts), std::end(kShortcuts),
                       [&](auto& each) { return each.type == type; });
}

// Shown now, or when this player was last at home.
std::set<Type> shown;
// The player to whom `shown` belongs. A different role object makes Refresh start with an empty
// set.
Ptr<GD_Role> player;

}  // namespace

void Shortcuts::Refresh(ListView* list) {
  // Leaves before `player` is set, so a new login is still noticed on the first pass with a
  // visible list.
  if (!list || !list->Owner().IsActive()) return;
  GD_Role& me = *MainData::role;
  // A list without data belongs to a screen just made. It has to be filled even when nothing has
  // become due or ceased to be, so that counts as a change.
  bool isNewPlayer = player != &me, isNewScreen = list->dataSource.IsNone(), changed = isNewScreen;
  if (isNewPlayer) shown.clear();
  player = &me;
  // Right after midnight the server still counts yesterday, and would refuse what a new shortcut offers. A
  // player who has just logged in sees them anyway.
  bool isBetweenDays = !isNewPlayer && MainData::ServerTimeInt() > VillageUI::EndOfDay(MainData::LoginDay);
  for (const Shortcut& each : kShortcuts) {
    Ref<EnableInfo> feature = each.feature ? me.Enable()->GetEnableInfoByName(each.feature) : nullptr;
    // Taking it away at once would move the others while the player looks at them. If it was
    // shown, it stays until a new screen is built, and its test isn't run meanwhile.
    if ((feature && !feature->Enabled()) || !HasScreen(each.screen)) {  // it keeps its place on this screen
      if (isNewScreen) shown.erase(each.type);
      continue;
    }
    bool isDue = each.isDue(me);
    // Nothing to do when the set already agrees with the test. Between days only additions wait: a
    // shortcut that is no longer due is still removed, and one newly due is tried again on the
    // next pass.
    if (isDue == shown.contains(each.type) || (isDue && isBetweenDays)) continue;
    isDue ? void(shown.insert(each.type)) : void(shown.erase(each.type));
    changed = true;
  }
  // The rows are left alone on most passes, as setting the data again would rebuild the list for
  // nothing.
  if (!changed) return;
  auto rows = List<Ref<MenuView_Helper>>::NewEmpty();
  // Built from the table and not from the set, because the set is sorted by the number of the type
  // and the list must keep the order of the table.
  for (const Shortcut& each : kShortcuts) {
    if (!shown.contains(each.type)) continue;
    auto row = New<MenuView_Helper>();
    row->type = each.type;
    rows.Add(row);
  }
  list->SetDataSource(rows);
}

void AssistantListItem::Refresh() {
  // The number of the type is the name of its picture, so renumbering AssistantType would mix up
  // the pictures.
  图标->SetPicture(Res2::Load<Sprite>(Concat("UI/Assistant/", int(data->type), ".png")));
  名称->SetText(Lng::GetText(Of(data->type).text));
}

void AssistantListItem::LateFrame() {
  constexpr int kFew = 4;
  constexpr float kNear = 1.5f, kBeyond = 9;
  if (!uiFadeLeft) return;
  float left = fadeLeftTrs->WorldPosition().x, right = fadeRightTrs->WorldPosition().x;
  // A row fades within one and a half of its widths from either edge. With edges at 100 and 600
  // and rows 60 wide, those left of 190 or right of 510 do.
  float x = Owner().WorldPosition().x, near = Owner().Size().x * kNear;
  // With four rows or fewer nothing fades, wherever the rows stand.
  bool isAtAnEnd = Owner().Parent()->ChildCount() > kFew && (x < left + near || x > right - near);
  // Set anew each frame, because the edges are world positions and may move with the screen. The
  // fade reaches 9 beyond them on both sides.
  uiFadeLeft->left = left - kBeyond;
  uiFadeLeft->right = right + kBeyond;
  uiFadeLeft->SetEnabled(isAtAnEnd);
}

void AssistantListItem::Clicked() {
  // Refresh lists only shortcuts whose screen was registered when they were added, so the name
  // leads somewhere.
  OpenScreen(Of(data->type).screen);
}

}  // namespace game
