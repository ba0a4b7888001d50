/*
 * Turns guild records into what the screens show: texts, the player's own entry, a sorted member
 * list. It also loads a guild from a reply, where the members need separate treatment because they
 * arrive as an array but are kept by uId. Nothing is cached, so every call reads the record as it
 * stands.
 */
#include "guild/guilds.h"

#include <tuple>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "ui/players/shown_name.h"

namespace game {

String RankText(GuildMemPosEnum pos) {
  return pos == GuildMemPosEnum::会长     ? Lng::GetText("UI.会长")
         : pos == GuildMemPosEnum::管理员 ? Lng::GetText("Guild.副会长")
                                          : Lng::GetText("Guild.会员");
}

String GuildLine(const TD_Guild& guild) {
  String line = Replace(Lng::GetText("Guild.议事堂_属性"), "$0", guild.gLv);
  line = Replace(Replace(line, "$1", ShownName(guild.uName)), "$4", guild.memCount);
  return Replace(line, "$5", guild.memMax);
}

// Also null without a guild or a role, so callers need to test only the result.
Ref<TD_GuildMem> PlayerIn(const Ref<TD_Guild>& guild) {
  return guild && MainData::role ? guild->mems.Get(MainData::role->uId) : nullptr;
}

List<Ref<TD_GuildMem>> MembersByRank(const TD_Guild& guild) {
  auto members = List<Ref<TD_GuildMem>>::NewEmpty();
  for (auto [uId, member] : guild.mems) members.Add(member);
  members.Sort([](const auto& a, const auto& b) {
    // With b on the left the first three keys descend: at equal pos, exp 50 comes before 20. uId
    // ascends and settles ties.
    return std::tuple(b->pos, b->exp, b->lastActivity, a->uId) <
           std::tuple(a->pos, a->exp, a->lastActivity, b->uId);
  });
  return members;
}

void MergeGuild(TD_Guild& guild, const BonDocument& shown) {
  BonDocument plain;
  for (const BonElement& element : shown) {
    if (element.name != "mems") plain.Add(element);
  }
  guild.FromBon(plain);
  // Cleared before the test for an array, or a reply without members would leave the earlier ones
  // in place.
  guild.mems = nullptr;
  if (!shown["mems"].IsBonArray()) return;
  guild.mems.Ensure();
  for (const auto& member : BonUtil::ToObj<List<Ref<TD_GuildMem>>>(shown["mems"])) {
    guild.mems.Set(member->uId, member);
  }
}

}  // namespace game
