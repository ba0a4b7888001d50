// The offerings and the visitors of a statue.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/worship/look_up.h"
#include "social/worship/worship.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(WorshipSeedItem, "WorshipSeedItem")
REGISTER(DonateLogListItem, "DonateLogListItem")

String StatueName(int wLevel) {
  const Ref<SD_Worship>& rules = MainData::sd_allseeds()->Worship();
  // Without rules the loop does not start, and the name is empty as it is for an unknown level.
  for (int i = 0; rules && i < rules->Items.Count(); ++i) {
    if (rules->Items[i]->wLevel == wLevel) return rules->Items[i]->name;
  }
  return "";
}

// --- offerings ---

void WorshipSeedItem::Refresh() {
  String times = Concat("<color=#3f9c2a>", data->times, "</color>");
  txt祝福奖励->SetText(Replace(Lng::GetText("Worship.祝福N次"), "$0", times));
  // Every offering has a node of its own in the row, and only the one at its index stays visible.
  for (int i = 0; i < btns.Count(); ++i) btns[i]->SetActive(i == data->index);
  // An offering without a node leaves all of them hidden, and there is nothing to fill in.
  if (data->index < 0 || data->index >= btns.Count()) return;
  const Node& shown = *btns[data->index];
  Part<Text>(shown, "按钮名").SetText(data->name);
  // A price in YueLi goes before one in diamonds. YueLi 200 shows 200 with image 0; YueLi 0 and
  // Diamond 50 show 50 with image 1. With neither, the offering is free and no price is written.
  int cost = data->YueLi >= 1 ? data->YueLi : data->Diamond;
  if (cost < 1) return;
  Part<Text>(shown, "花费").SetText(Concat(cost));
  Part<ImageGroupUI>(shown, Node::Which::All).SetImage(data->YueLi >= 1 ? 0 : 1);
}

void WorshipSeedItem::But_OK() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first tap answered the question about another offering
  const GD_Role& me = *MainData::role;
  const char* missing = nullptr;
  // The first obstacle found is the one reported: no offerings left today, then too little YueLi,
  // then too few diamonds.
  if (DataManager_Worship::get剩下参拜次数() < 1)
    missing = "Worship.今日已参拜";
  else if (data->YueLi >= 1 && me.YueLi < data->YueLi)
    missing = "Main.魔晶不够";
  else if (data->YueLi < 1 && data->Diamond >= 1 && me.FBMoney < data->Diamond)
    missing = "Main.钻石不够";
  // Offerings without a diamond price are sent at once. Diamonds are spent only after the player
  // agrees, and declining does nothing.
  if (missing)
    InfoBox::Notice(Lng::GetText(missing));
  else if (data->Diamond < 1)
    SendGS();
  else
    MessageBox::Show花费钻石确认(data->Diamond, Handler<>(this, &WorshipSeedItem::SendGS), [] {});
}

void WorshipSeedItem::SendGS() {
  // Taken before the request, so that the answer can be compared with it to detect a new level. It
  // is 0 while the player has no record.
  int level = MainData::role->myWorship ? MainData::role->myWorship->wLevel : 0;
  // `times` is copied because the row may hold other data when the answer comes.
  auto done = [screen = form, level, times = data->times] {
    MainData::role->UpdateDailyTaget("worship", 1);
    String text = Replace(Lng::GetText("Worship.获得祝福N次"), "$0", times);
    if (times > 0) InfoBox::Notice(GameUtil::替换回车(text));
    // The window may have been closed in the meantime. The daily target and the notice above still
    // apply then; only the drawing is left out.
    if (!screen) return;
    if (MainData::role->myWorship->wLevel > level) screen->doIdolLevelUp();
    screen->reset照片();
  };
  auto refused = [] { InfoBox::Notice(Lng::GetText("Worship.没有参拜成功")); };
  // Offerings count from 0 here and from 1 in the request, so index 2 is sent as 3.
  Ask(New<UL_villagecp_worship2_worship>(data->index + 1), done, {.on = On::ZeroAndUp, .otherwise = refused});
}

// --- visitors ---

Ref<TD_GuildMem> DonateLogListItem::Friend() const {
  const Ref<TD_Guild>& guild = MainData::role->myGuild;
  return guild ? guild->mems.Get(data->uid) : nullptr;
}

void DonateLogListItem::Refresh() {
  Ref<TD_GuildMem> member = Friend();
  // A visitor may have left the guild since the list was read, and the row then stays as it was.
  if (!member) return;
  icon->SetUrl(member->uAvatar);
  textName->SetText(ShownName(member->uName));
  Ref<SD_WorshipItems> row = DataManager_Worship::curSeed();
  // The gain depends on the level of the statue on view and is written as 0 when there is no row
  // for it.
  String gain = Replace(Lng::GetText("Worship.兽神经验加M"), "$0", row ? row->worshipExpFriend : 0);
  textInfo->SetText(Concat(StatueName(member->wLv), "\n<color=#3f9c2a>", gain, "</color>"));
  auto check = DataManager_Worship::instance()->is初步判断好友可参拜(data->uid);
  trsButton->SetActive(check == DataManager_Worship::可瞻仰);
}

void DonateLogListItem::But_回拜() {
  using Check = DataManager_Worship::Check;
  // Checked again at the tap, since visits made after the row was drawn may have used up the
  // limit. This check returns just these three refusals or 可瞻仰, so no text means the visit may go
  // on.
  Check check = DataManager_Worship::instance()->is初步判断好友可参拜(data->uid);
  const char* refusal = check == Check::已达上限       ? "Worship.今日瞻仰已达上限"
                        : check == Check::不是公会成员 ? "Worship.只能瞻好友"
                        : check == Check::今日已瞻仰   ? "Worship.今日已瞻仰"
                                                       : nullptr;
  if (refusal) {
    InfoBox::Notice(Lng::GetText(refusal));
    return;
  }
  // The check passed only because the uid is among the guild's members, so Friend() finds a record
  // here.
  int uId = Friend()->uId, sId = Friend()->sId;
  Ask(New<UL_villagecp_worship2_getfriendworship>(uId, sId),
      [self = Ptr<DonateLogListItem>(this), uId, sId](GameCmdContext& ctx) {
        // The visit takes two requests. The friend's record is fetched first, and a reply without
        // a `myWorship` document means there is no statue to visit.
        if (!ctx.response["myWorship"].IsBonDocument()) {
          InfoBox::Notice(Lng::GetText("Worship.他没神像"));
          return;
        }
        LookUpStatue(uId, sId, [self] {
          // The row may be gone or without data by the time the visit is answered. Drawing it
          // again hides the button, as the visit can no longer be returned.
          if (self && self->data) self->Refresh();
        });
      },
      {.on = On::ZeroAndUp, .uId = uId});
}

void DonateLogListItem::But_拜访() {
  Ref<TD_GuildMem> member = Friend();
  if (!member) return;
  // The menu takes a GD_Role, so one is put together from the few fields that the guild knows of
  // its member.
  auto user = New<GD_Role>();
  user->uId = member->uId;
  user->serverId = member->sId;
  user->uName = member->uName;
  user->level = member->uLv;
  GD_Role::Pop玩家菜单(user, &icon->Owner());
}

}  // namespace game
