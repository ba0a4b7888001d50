// What tells the two tournaments apart. Their screens are the same: templates over one of these.
#pragma once

#include "battle/fight_config.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/tournament.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"

namespace game {

struct MasterFight {
  using Fight = TD_MasterFight;
  using Round = TD_MasterFight_Mass;
  using Final = TD_MasterFight_FinalReport;
  static constexpr const char *kName = "MasterFight", *kTitle = "武道大会";
  static constexpr const char* kLog = "切换UI 海选";

  static const Ref<Fight>& Mine() { return MainData::role->MasterFight; }
  static const Ref<SD_MasterFight>& Table() { return MainData::sd_allseeds()->MasterFight(); }
  static auto AskState() { return New<UL_villagecp_mfight_getmfInfo>(); }
  static auto AskTimes() { return New<UL_villagecp_mfight_getmfTime>(); }
  static auto Enrol() { return New<UL_villagecp_mfight_enroll>(); }
  static auto AskReport(int id) { return New<UL_villagecp_mfight_reviewReport>(id); }
  static constexpr auto Replay = &FightConfig::Create武道大会;
  static Ref<SD_MasterFightGroup> PlayersGroup() { return Mine()->Get我的组(); }
  static Ref<TD_MasterFight_Group> ScheduledGroup() {
    return Mine()->mfTime ? Mine()->mfTime->group : nullptr;
  }
};

struct NewFight {
  using Fight = TD_NewFight;
  using Round = TD_NewFight_Mass;
  using Final = TD_NewFight_FinalReport;
  static constexpr const char *kName = "NewFight", *kTitle = "新人王大赛";
  static constexpr const char* kLog = "切换UI 新人王海选";

  static const Ref<Fight>& Mine() { return MainData::role->NewFight; }
  static const Ref<SD_NewFight>& Table() { return MainData::sd_allseeds()->NewFight(); }
  static auto AskState() { return New<UL_villagecp_newfight_getnfInfo>(1); }
  static auto AskTimes() { return New<UL_villagecp_newfight_getnfTime>(); }
  static auto Enrol() { return New<UL_villagecp_newfight_enroll>(); }
  static auto AskReport(int id) { return New<UL_villagecp_newfight_reviewReport>(id); }
  static constexpr auto Replay = &FightConfig::Create新人王;
  static Ref<SD_MasterFightGroup> PlayersGroup() { return nullptr; }  // one for all
  static Ref<SD_MasterFightGroup> ScheduledGroup() { return nullptr; }
};

// A text of the tournament's own section.
template <class Kind>
String TextOf(std::string_view key) {
  return Lng::GetText(Concat(Kind::kName, ".", key));
}

// The same with the period and, where there are groups, with the levels of this one.
template <class Kind, class Group>
String WithPeriod(std::string_view key, const Ref<Group>& group) {
  String text = Replace(TextOf<Kind>(key), "$0", Kind::Mine()->d_Last_periodNo());
  if (!group) return String(text.view().substr(0, text.view().find("（")));  // for all who only watch
  return Replace(Replace(text, "$1", group->MinLv), "$2", group->MaxLv);
}
template <class Kind>
String PhaseTitle(std::string_view phase) {  // "第3届武道大会决赛（10-29级）"
  return WithPeriod<Kind>(Concat("第N届", Kind::kTitle, phase), Kind::ScheduledGroup());
}

// Asks for the newest results. The player waits for a screen's first results; later ones are asked for by the
// clock, again if they were lost.
template <class Kind, class Screen, class Then>
void AskForResults(Screen* screen, Then then) {
  constexpr int kPause = 150;  // frames
  bool isFirst = !screen->hasResults;
  auto answered = [screen, then](GameCmdContext& ctx) {
    if (ctx.code < 0) screen->timer = -kPause;
    if (ctx.code != 0) return;
    screen->hasResults = true;
    then();
  };
  Ask(screen, Kind::AskState(), answered, {.on = On::AnyReply, .modal = isFirst, .isPoll = !isFirst});
}

// Opens one of the tournament's screens, "Enroll"; its question mark shows the rules.
template <class Kind>
void OpenTournament(std::string_view phase);

}  // namespace game
