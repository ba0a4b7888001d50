// What the screens of guilds share: ranks, members in their order, records of other guilds.
#pragma once

#include "core/bon/bon.h"
#include "core/lng.h"
#include "data/player/guild.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"

namespace game {

String RankText(GuildMemPosEnum pos);
String GuildLine(const TD_Guild& guild);                // level, leader, members
Ref<TD_GuildMem> PlayerIn(const Ref<TD_Guild>& guild);  // the player's own entry; none for a stranger
List<Ref<TD_GuildMem>> MembersByRank(const TD_Guild& guild);

// A guild as replies show it to strangers, with a list of members; without one the record has none.
void MergeGuild(TD_Guild& guild, const BonDocument& shown);

template <class Widget>
void ApplyToGuild(Widget* widget, int gId) {
  Ask(widget, New<UL_villagecp_guild_join>(gId),
      [](GameCmdContext&) { InfoBox::Notice(Lng::GetText("Guild.申请成功")); });
}

}  // namespace game
