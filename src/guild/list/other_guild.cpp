/*
 * Asks the server for another guild's record, merges the answer into the guild object the panel
 * was opened with, and fills the texts and the member list from it. Show hands that object over
 * before Started reads it. Frame then keeps the two buttons in step with the player's membership,
 * and the row classes paint one member or one building each.
 */
#include "guild/list/other_guild.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "guild/guilds.h"
#include "guild/world/guild_world.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(OtherGuildUI, "OtherGuildUI")
REGISTER(OtherGuildMemListItemUI, "OtherGuildMemListItemUI")
REGISTER(OtherGuildBuildListItemUI, "OtherGuildBuildListItemUI")

OtherGuildUI* OtherGuildUI::Show(Template& panel, const Ref<TD_Guild>& guild) {
  auto* shown = UIManager::AddUI(panel, UIManager::PopHideViewType::Alpha变换)->Get<OtherGuildUI>();
  shown->data = guild;
  return shown;
}

void OtherGuildUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void OtherGuildUI::Started() {
  if (!MainData::role) return;
  Ask(this, New<UL_villagecp_guild_getGuildOther>(data->gId), [this](GameCmdContext& ctx) {
    // The merge writes into the caller's own object, so a GuildWorldUI that opened this panel
    // holds the fresh values too.
    MergeGuild(*data, ctx.response["otherGuild"].AsBonDocument());
    // An answer that leaves either list missing closes the panel.
    data->mems && data->builds ? Refresh() : OnClose();
  });
}

void OtherGuildUI::Refresh() {
  tx标题->SetText(data->gName);
  txName->SetText(data->gName);
  tx公告->SetText(data->notice);
  tx属性->SetText(GuildLine(*data));
  ls会员->SetDataSource(MembersByRank(*data));
}

// The player may be admitted or expelled meanwhile.
void OtherGuildUI::Frame() {
  if (!MainData::role || ls会员->dataSource.IsNone()) return;  // the guild's record is on its way
  bool hasGuild = MainData::role->HavaGuild();
  // A member of guild 7 who looks at guild 7 gets no way to visit it from here.
  go参观->SetActive(show参观 && !(hasGuild && data->gId == MainData::role->myGuild->gId));
  go申请->SetActive(!hasGuild);
}

void OtherGuildMemListItemUI::Refresh() {
  head->SetUrl(data->uAvatar);
  txName->SetText(ShownName(data->uName));
  txLv->SetText(Concat(data->uLv));
  txPos->SetText(RankText(data->pos));
  txPVP->SetText(Concat(data->cup));
}

void OtherGuildBuildListItemUI::Refresh() {
  txName->SetText(Concat(data->bName, GameUtil::多语言替换X级(Concat(data->lv))));
  // Rows 0, 2, 4 take the first background and rows 1, 3, 5 the second.
  bgs->SetIdx(Owner().SiblingIndex() % 2);
}

void OtherGuildUI::On参观() {
  OnClose();
  GuildWorldUI::Show(data->gId);
}
void OtherGuildUI::On申请() {
  ApplyToGuild(this, data->gId);
}

}  // namespace game
