/*
 * Answers what screens ask about two tournaments: whether to show them, what the qualifying fights
 * have brought, when something next changes and whether the player merely watches. What both share
 * is a template; Source picks the player's record and the table for each, and Self() leads to the
 * answers that differ, such as Is围观者. The answers are worked out anew from server time, level,
 * records and tables, so no order of calls has to be kept.
 */
#include "data/player/tournament.h"

#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/rules/newcomers_cup.h"
#include "data/seeds/competition.h"
#include "data/seeds/rewards.h"

namespace game {

REGISTER(TD_MasterFight_Group, "kestrin.palu.data.gs.TD_MasterFight_Group")
REGISTER(TD_MasterFight_MFTime, "kestrin.palu.data.gs.TD_MasterFight_MFTime")
REGISTER(TD_MasterFight_MF, "kestrin.palu.data.gs.TD_MasterFight_MF")
REGISTER(TD_MasterFight_MassReport_Init, "kestrin.palu.data.gs.TD_MasterFight_MassReport_Init")
REGISTER(TD_MasterFight_MassReport_Result, "kestrin.palu.data.gs.TD_MasterFight_MassReport_Result")
REGISTER(TD_MasterFight_MassReport, "kestrin.palu.data.gs.TD_MasterFight_MassReport")
REGISTER(TD_MasterFight_Mass, "kestrin.palu.data.gs.TD_MasterFight_Mass")
REGISTER(TD_MasterFight_FinalReport, "kestrin.palu.data.gs.TD_MasterFight_FinalReport")
REGISTER(TD_MasterFight_Finals, "kestrin.palu.data.gs.TD_MasterFight_Finals")
REGISTER(TD_MasterFight, "kestrin.palu.data.gs.TD_MasterFight")
REGISTER(TD_NewFight_NFTime, "kestrin.palu.data.gs.TD_NewFight_NFTime")
REGISTER(TD_NewFight_NF, "kestrin.palu.data.gs.TD_NewFight_NF")
REGISTER(TD_NewFight_MassReport_Init, "kestrin.palu.data.gs.TD_NewFight_MassReport_Init")
REGISTER(TD_NewFight_MassReport_Result, "kestrin.palu.data.gs.TD_NewFight_MassReport_Result")
REGISTER(TD_NewFight_MassReport, "kestrin.palu.data.gs.TD_NewFight_MassReport")
REGISTER(TD_NewFight_Mass, "kestrin.palu.data.gs.TD_NewFight_Mass")
REGISTER(TD_NewFight_FinalReport, "kestrin.palu.data.gs.TD_NewFight_FinalReport")
REGISTER(TD_NewFight_Finals, "kestrin.palu.data.gs.TD_NewFight_Finals")
REGISTER(TD_NewFight, "kestrin.palu.data.gs.TD_NewFight")

namespace {

template <class Mass>
String OpponentOf(const Mass& fight) {
  // A bye has no opponent, so its report is not looked into.
  return fight.is轮空() ? String("") : fight.report->Init->B->uName;
}

// The player's own record, and the table of its tournament.
template <class Fight>
struct Source;
// Source has no general form, so a third tournament fails to compile until it gets a
// specialisation like these.
template <>
struct Source<TD_MasterFight> {
  static const Ref<TD_MasterFight>& Mine() { return MainData::role->MasterFight; }
  static const Ref<SD_MasterFight>& Table() { return MainData::sd_allseeds()->MasterFight(); }
};
template <>
struct Source<TD_NewFight> {
  static const Ref<TD_NewFight>& Mine() { return MainData::role->NewFight; }
  static const Ref<SD_NewFight>& Table() { return MainData::sd_allseeds()->NewFight(); }
};

}  // namespace

String TD_MasterFight_Mass::uName() const {
  return OpponentOf(*this);
}
String TD_NewFight_Mass::uName() const {
  return OpponentOf(*this);
}

// Sorted by round because Get累计奖励 pays by the place in this list.
template <class Fight, class Mass>
List<Ref<Mass>> Tournament<Fight, Mass>::d_MassLogbuchList() const {
  const Ref<Fight>& mine = Source<Fight>::Mine();
  List<Ref<Mass>> fights = mine ? mine->Mass : List<Ref<Mass>>();
  fights.Sort([](const auto& a, const auto& b) { return a->roundNo < b->roundNo; });
  return fights;
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::s_isOpen() const {
  const auto& table = Source<Fight>::Table();
  return table && table->isOpen;
}

template <class Fight, class Mass>
int Tournament<Fight, Mass>::s_Mass_Step() const {
  const auto& table = Source<Fight>::Table();
  return table && table->Mass ? table->Mass->step : 0;
}

template <class Fight, class Mass>
int Tournament<Fight, Mass>::Time海选下次刷战报时间() const {
  int now = MainData::ServerTimeInt(), first = Times().MassShow, step = s_Mass_Step() * 60;
  if (first >= now) return first;
  if (step <= 0) return Times().MassEnd;  // the table names no step: all at the end
  // The step after now, never now itself: from 1000 in steps of 300, 1299 gives 1300 and 1300
  // gives 1600.
  return first + ((now - first) / step + 1) * step;
}

template <class Fight, class Mass>
List<int> Tournament<Fight, Mass>::Get累计奖励() const {
  const auto& table = Source<Fight>::Table();
  int gold = 0, reputation = 0, place = 0;
  for (const auto& fight : d_MassLogbuchList()) {
    // Lost rounds count as places too: win, loss, win at 10 gold pays 10 + 30 = 40.
    ++place;
    if (!fight->win() || !table || !table->NoN) continue;
    gold += place * table->NoN->Gold;
    reputation += place * table->NoN->reputation;
  }
  return {gold, reputation};
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::Is海选被淘汰() const {
  int lost = 0;
  for (const auto& fight : d_MassLogbuchList()) lost += !fight->win();
  // The third loss puts the player out.
  return lost > 2;
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::Is海选进级() const {
  constexpr int kStillIn = 2;
  // The round must be the one after the last fight listed: with four fights, roundNo 5.
  return Period().status == kStillIn && Period().roundNo == d_MassLogbuchList().Count() + 1 &&
         !Is海选被淘汰();
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::NeedShow小助手图标() const {
  if (!s_isOpen() || Self().Is绝对不显示图标时间()) return false;
  // Those who take part see the icon as soon as the tournament is open, spectators from
  // Times()._16 on.
  return !Self().Is围观者() || MainData::ServerTimeInt() >= Times()._16;
}

template <class Fight, class Mass>
int Tournament<Fight, Mass>::Get决赛下一轮时间() const {
  const auto& t = Times();
  int now = MainData::ServerTimeInt();
  // In order of time, so the first round that is not over decides; after the last one 0 is left.
  for (auto [start, end] : {std::pair{t._16, t._16End}, {t._8, t._8End}, {t._4, t._4End}, {t._1, t._1End}}) {
    if (now < start) return start;
    if (now < end) return end - now;
  }
  return 0;
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::IsNeed决赛刷新() const {
  const auto& t = Times();
  int now = MainData::ServerTimeInt();
  // True only in the second in which a round ends, so whoever asks must do so every second.
  return now == t._16End || now == t._8End || now == t._4End || now == t._1End;
}

template <class Fight, class Mass>
bool Tournament<Fight, Mass>::Is决赛时间段() const {
  int now = MainData::ServerTimeInt();
  // From the start of the day on which _16 begins, not from its hour; end itself is outside.
  return MainData::StartOfDateInt(Times()._16) <= now && now < Times().end;
}

// The bodies above stand in this file alone, so other files can link only to what is instantiated
// here.
template class Tournament<TD_MasterFight, TD_MasterFight_Mass>;
template class Tournament<TD_NewFight, TD_NewFight_Mass>;

bool TD_MasterFight::Is绝对不显示图标时间() const {
  int now = MainData::ServerTimeInt();
  // Hidden before enrolment opens, and again from the end of this tournament until enrolment for
  // the next.
  return now < time_enroll_报名开始() || (time_finals_本届结束() <= now && now < time_下一届报名开始());
}

// Asks about the group in the player's own record, while Get我的组 searches the table.
bool TD_MasterFight::Is我的组() const {
  if (!mfTime || !mfTime->group) return false;
  int level = MainData::role->level;
  return mfTime->group->MinLv <= level && level <= mfTime->group->MaxLv;
}

Ref<SD_MasterFightGroup> TD_MasterFight::Get我的组() const {
  const Ref<SD_MasterFight>& table = MainData::sd_allseeds()->MasterFight();
  int level = MainData::role->level;
  if (table) {
    for (const Ref<SD_MasterFightGroup>& group : table->Group) {
      // Both bounds belong to the group; if groups overlap, the first in the table wins.
      if (group->MinLv <= level && level <= group->MaxLv) return group;
    }
  }
  return nullptr;
}

bool TD_MasterFight::Is围观者() const {
  const Ref<SD_MasterFight>& table = MainData::sd_allseeds()->MasterFight();
  if (!table || table->Group.Count() == 0 || !Is我的组()) return true;
  int level = MainData::role->level;
  // Takes the groups to be in ascending order of level: the first gives the lowest bound, the last
  // the highest.
  if (level < table->Group[0]->MinLv || level > table->Group[table->Group.Count() - 1]->MaxLv) return true;
  // A player who has not enrolled becomes a spectator only after enrolment closes; the closing
  // second itself does not count yet.
  return !Enrolled && MainData::ServerTimeInt() > time_enroll_报名结束();
}

bool TD_NewFight::Is绝对不显示图标时间() const {
  int now = MainData::ServerTimeInt();
  // Only one span is hidden here, from the report of the final to the next enrolment.
  return time_finals_总决赛公布战报() <= now && now < time_下一届报名开始();
}

bool TD_NewFight::Is围观者() const {
  if (!NewcomersCup::IsFor(MainData::role->level)) return true;
  // An EligibilityTime equal to either end of the span still qualifies.
  if (EligibilityTime < d_Last_eligibilityTime() || EligibilityTime > d_Last_eligibilityTimeEnd())
    return true;
  return !Enrolled && MainData::ServerTimeInt() > time_enroll_报名结束();
}

}  // namespace game
