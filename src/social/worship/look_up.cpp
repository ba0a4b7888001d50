/*
 * Lets the player visit other players' statues, either from a list of guild members or from a form
 * on the owner's island. Both ways first ask DataManager_Worship for a reason to refuse, show it
 * if there is one, and otherwise send the request through LookUpStatue. That notes the player's
 * visits from the reply before it calls back, so the caller already sees the new state when it
 * redraws.
 */
#include "social/worship/look_up.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/guild.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/worship/worship.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(WorshipFriends, "WorshipFriends")
REGISTER(WorshipFriendsListItem, "WorshipFriendsListItem")
REGISTER(WorshipInFriendsHomeForm, "WorshipInFriendsHomeForm")
SCREEN(WorshipInFriendsHomeForm, [](const Argument&) { WorshipInFriendsHomeForm::Show(); })

static constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;

// The reply speaks of the other one's statue; only its list of visits is the player's.
void LookUpStatue(int uId, int sId, std::function<void()> done) {
  Ask(New<UL_villagecp_worship2_friendWorship>(uId, sId),
      [done](GameCmdContext& ctx) {
        DataManager_Worship::NoteLookedUp(ctx.response["myWorship"]["vuId"].AsString());
        if (done) done();
      },
      {.uId = uId});
}

// --- from a list ---

void WorshipFriends::Show(std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/Worship/WorshipFriends", kFloat);
  panel->Get<WorshipFriends>()->onComplete = std::move(onComplete);
}

// Members whose statue cannot be visited now are left out, as are empty entries and the player.
// The highest level comes first. Without a guild the list is empty, and Refresh then shows 声明 in
// its place.
List<Ref<GD_Role>> WorshipFriends::GetDataSource_公会成员() {
  auto members = List<Ref<GD_Role>>::NewEmpty();
  if (!MainData::role->HavaGuild()) return members;
  for (const Ref<GD_Role>& member : MainData::role->myGuild->GetMens()) {
    if (!member || member->uId == MainData::role->uId) continue;
    if (DataManager_Worship::instance()->is该好友家显示瞻仰(*member) == DataManager_Worship::可瞻仰)
      members.Add(member);
  }
  members.Sort([](const auto& a, const auto& b) { return a->level > b->level; });
  return members;
}

void WorshipFriends::Refresh() {
  // $0 is the number of visits already made and $1 the daily total.
  String text = Replace(Lng::GetText("Worship.剩余瞻仰次数"), "$0", DataManager_Worship::get已瞻仰次数());
  text剩余瞻仰次数->SetText(Replace(text, "$1", DataManager_Worship::Get每天可瞻仰好友总数()));
  auto members = GetDataSource_公会成员();
  listview->SetDataSource(members);
  声明->SetActive(members.Count() == 0);
}

void WorshipFriends::BtnOnClick(const Ref<GD_Role>& member) {
  if (Input::IsDoubleTap()) return;  // the next member slides under the finger
  // A text of None means that the visit is allowed; any other text is the reason shown to the
  // player.
  String refusal = DataManager_Worship::instance()->Get好友家拜神ErroText(*member);
  if (!refusal.IsNone()) {
    InfoBox::Notice(refusal);
    return;
  }
  // Refresh runs after the reply, when the visit has been noted, so the list is filtered by the
  // new state.
  LookUpStatue(member->uId, member->serverId, Handler<>(this, &WorshipFriends::Refresh));
}

// The callback is taken out before it is called, so it runs at most once even if closing is
// triggered again from inside it.
void WorshipFriends::Btn_关闭() {
  if (auto call = std::exchange(onComplete, {})) call();
  UIManager::RemoveUI(&Owner(), kFloat);
}

void WorshipFriendsListItem::Refresh() {
  headUI->SetUrl(data->uAvatar);
  name->SetText(ShownName(data->uName));
  info->SetText(StatueName(data->wLv));
  const Ref<TD_Worship>& own = MainData::role->myWorship;
  // vuIdFrom is a list of ids with commas between them. It is searched by whole pieces, so that 12
  // is not found within 112. A member found there gets the text for a return visit.
  bool cameToday = own && !own->vuIdFrom.IsEmpty() && HasPiece(own->vuIdFrom.view(), ',', Concat(data->uId));
  text_按钮文本->SetText(Lng::GetText(cameToday ? "UI.回拜" : "UI.瞻仰"));
}

// --- on their island ---

void WorshipInFriendsHomeForm::Show() {
  // Setting reads the host's statue without testing it, so a host without one must be turned away
  // before the form is created.
  if (!MainData::othersRole || !MainData::othersRole->myWorship) {
    InfoBox::Notice(Lng::GetText("Worship.他没神像"));
    return;
  }
  UIManager::AddUI("UI/Worship/WorshipInFriendsHomeForm", kFloat)->Get<WorshipInFriendsHomeForm>()->Setting();
}

// Runs when the form opens and again after a rise in level. backupLevel is the mark against which
// the next reply is compared, so it has to be renewed together with the display.
void WorshipInFriendsHomeForm::Setting() {
  backupLevel = DataManager_Worship::Get神像等级();
  Ref<SD_WorshipItems> row = MainData::othersRole->myWorship->LvSeed();
  labelIdolName->SetText(row->name);
  shenXiang->Show(row->wLevel, 0);
  jinDuTiao->SettingVlaueClamp(0, row->upLevelExp);
  // At the highest level there is no next step to measure against, so the bar is simply filled and
  // its text hidden.
  if (row->isMax())
    jinDuTiao->满值并隐藏文字();
  else
    jinDuTiao->SetCurValue(float(DataManager_Worship::Get神像经验()) / float(row->upLevelExp));
}

void WorshipInFriendsHomeForm::Callback_Btn瞻仰() {
  const GD_Role& owner = *FarmWorldView::curRole();
  String refusal = DataManager_Worship::instance()->Get好友家拜神ErroText(owner);
  if (!refusal.IsNone()) {
    InfoBox::Notice(refusal);
    return;
  }
  // The form closes without waiting for the reply, so the callback holds it weakly and does
  // nothing once it is gone. An unchanged level needs no redraw either.
  LookUpStatue(owner.uId, owner.serverId, [self = Ptr<WorshipInFriendsHomeForm>(this)] {
    if (!self || DataManager_Worship::Get神像等级() <= self->backupLevel) return;
    self->doIdolLevelUp();
    self->Setting();
  });
  Close();
}

// Stopped first, so that an effect still playing starts again from the beginning.
void WorshipInFriendsHomeForm::doIdolLevelUp() {
  effect->Stop();
  effect->Play();
}

void WorshipInFriendsHomeForm::Close() {
  UIManager::RemoveUI(&Owner(), kFloat);
}

}  // namespace game
