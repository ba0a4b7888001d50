/*
 * Draws the rows for members and applicants, and runs the menu that a tap on a member opens. The
 * tap moves the menu to the row's height, and Show keeps the row's record in member, where
 * GuildMainUI finds it for its actions. What the player may do is looked up in myGuild at each
 * drawing. Frame and taps may come before a row has its data, so they test for null.
 */
#include "guild/hall/rows.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "guild/guilds.h"
#include "guild/hall/guild_hall.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(GuildMemListItemUI, "GuildMemListItemUI")
REGISTER(GuildPopMenu, "GuildPopMenu")
REGISTER(GuildApplyListItemUI, "GuildApplyListItemUI")

using Rank = GuildMemPosEnum;

static bool IsPlayer(int uId) {
  return uId == MainData::role->uId;
}

// --- a member ---

int GuildMemListItemUI::ContributionToday(const TD_GuildMem& member) {
  constexpr int kEach = 3;
  // Counts from before today no longer matter.
  if (member.expDataline < MainData::StartOfTodayInt()) return 0;
  // Four times give 12. Without expTimes, a negative leftExpTimes counts by its size: -2 gives 6.
  if (member.expTimes > 0) return kEach * member.expTimes;
  return member.leftExpTimes < 0 ? kEach * -member.leftExpTimes : member.exp;
}

void GuildMemListItemUI::Refresh() {
  自己->SetActive(IsPlayer(data->uId));
  if (!PlayerIn(MainData::role->myGuild)) return;
  head->SetUrl(data->uAvatar);
  txName->SetText(ShownName(data->uName));
  txLv->SetText(Concat(data->uLv));
  txPos->SetText(RankText(data->pos));
  tx总贡献值->SetText(Concat(data->exp));
  tx今日贡献值->SetText(Concat(ContributionToday(*data)));
  tx天梯杯数->SetText(Concat(data->cup));
}

void GuildMemListItemUI::Frame() {
  if (data) tx最后上线时间->SetText(MainData::TimeToStr(data->lastActivity));
}

void GuildMemListItemUI::On点击() {
  if (!data || IsPlayer(data->uId)) return;
  Node& menu = guildMainUI->obj按钮弹窗->Owner();
  // Only the height follows the row.
  menu.SetWorldPosition({menu.WorldPosition().x, content->WorldPosition().y});
  guildMainUI->obj按钮弹窗->Show(this);
}

// --- what can be done with one ---

void GuildPopMenu::Show(GuildMemListItemUI* row) {
  constexpr int kFramesOfLayout = 2;
  下帧修正 = kFramesOfLayout;
  member = row->Member();
  Ref<TD_GuildMem> me = PlayerIn(MainData::role->myGuild);
  if (!me) return;
  bool isLeader = me->pos == Rank::会长, isPlain = member->pos == Rank::成员;
  // A deputy may remove plain members only, the leader anyone whose menu opens.
  go踢->SetActive(isLeader || (me->pos == Rank::管理员 && isPlain));
  go公会转让->SetActive(isLeader);
  go提升->SetActive(isLeader && isPlain);
  go降职->SetActive(isLeader && member->pos == Rank::管理员);
  cg->alpha = 0;
  UIManager::PopView(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void GuildPopMenu::Hide() {
  UIManager::HideView(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void GuildPopMenu::Frame() {
  // From 2, the first frame leaves 1 and waits; the second reaches 0 and goes on, when the grid
  // has had time to measure the buttons just switched. Later frames stop at the first test.
  if (下帧修正 <= 0 || --下帧修正 > 0) return;
  cg->alpha = 1;
  rect按钮组->SetSize({rect按钮组->Size().x, grid->Preferred(1)});
  // Undoes the shift of an earlier opening, which would falsify the measurement below.
  rect按钮组->SetPosition({});
  float below = 边缘坐标->WorldPosition().y - 底点坐标->WorldPosition().y;
  // With the edge at 100 and the bottom at 80 the buttons move up by 20; at or above the edge they
  // stay.
  if (below > 0) rect按钮组->SetWorldPosition(rect按钮组->WorldPosition() + Vec2{0, below});
}

// --- somebody who wants to join ---

void GuildApplyListItemUI::Started() {
  // The folded height, taken before any tap can change it.
  oldH = Owner().Size().y;
}

void GuildApplyListItemUI::Refresh() {
  // A row given another applicant folds up; redrawing the same one leaves it as it was.
  if (shown != data->uId) toggle->SetOn(false);
  shown = data->uId;
  Ref<TD_GuildMem> me = PlayerIn(MainData::role->myGuild);
  if (!me) return;
  head->SetUrl(data->uAvatar);
  txName->SetText(ShownName(data->uName));
  txLv->SetText(Concat(data->uLv));
  go通过->SetActive(me->pos != Rank::成员);
  go拒绝->SetActive(me->pos != Rank::成员);
}

void GuildApplyListItemUI::Frame() {
  if (data) tx申请时间->SetText(MainData::TimeToStr(data->cTime));
}

void GuildApplyListItemUI::On点击(bool on) {
  constexpr float kUnfolded = 60;
  if (!data || IsPlayer(data->uId)) return;
  go箭头->SetActive(on);
  // Otherwise two quick taps would have two tweens setting the height.
  Tween::Stop(tween);
  Vec2 size = Owner().Size();
  Ptr<Node> row = &Owner();
  // The target comes from oldH and not from the current height, so a tap halfway through cannot
  // add up: 100 goes to 160 and back to 100.
  tween = Tween(&Owner(), 0.2f)
              .Value([row] { return row->Size().y; },
                     [row, size](float height) { row->SetSize({row->Size().x, height}); },
                     on ? oldH + kUnfolded : oldH)
              .Start();
}

}  // namespace game
