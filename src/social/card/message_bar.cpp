// One message of a card's board.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/message_board.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(Message_InfoUI, "Message_InfoUI")
REGISTER(Bar_Message, "Bar_Message")

static bool IsMine(const TD_NameCard_Msgs& message) {
  return message.uId == MainData::role->uId;
}

static void RefreshBoard() {
  if (UserCardUI::instance) UserCardUI::instance->rightView->refreshTableView();
}

void Message_InfoUI::SetData(const Ref<TD_NameCard_Msgs>& message) {
  data = message;
  SetCheck(false);
  String time = Concat("<color=#949494FF>", TimeUtil::GetDateText_YYMMDD_HHMM(data->time), "</color>");
  String name = ShownName(data->uName);
  bool isMine = IsMine(*data);
  nameLabel->SetText(isMine ? Concat(time, "  ", name) : Concat(name, "  ", time));
  if (isMine)
    roleHeadUI->SetRole(MainData::role);
  else
    roleHeadUI->SetUrl(data->uAvatar);
  textBox->SetText(data->msg);
}

void Message_InfoUI::SetCheck(bool checked) {
  bool isMine = IsMine(*data), isOwner = DataManager_UserCard::instance()->ItsMe();
  删除按钮->SetActive(checked && (isMine || isOwner));
  禁言按钮->SetActive(checked && !isMine && isOwner);
}

void Bar_Message::SetData(const Ref<TD_NameCard_Msgs>& message) {
  constexpr float kAround = 75, kLeast = 100;
  data = message;
  bool isMine = IsMine(*data);
  info我的发言->Owner().SetActive(isMine);
  info别人发言->Owner().SetActive(!isMine);
  curInfo = isMine ? info我的发言 : info别人发言;
  curInfo->SetData(data);
  float height = std::max(kLeast, curInfo->textBox->PreferredHeight() + kAround);
  Owner().SetSize({Owner().Size().x, height});
}

void Bar_Message::Callback_Btn_禁言() {
  auto mute = [data = data] {
    Ask(New<UL_villagecp_nameCard_addBlacklist>(data->sId, data->uId, data->uName), [] {
      Ref<TD_NameCard> shown = DataManager_UserCard::instance()->nameCard;
      const Ref<TD_NameCard>& own = MainData::role->myNameCard;
      if (shown && own) shown->blacklist = own->blacklist;
      RefreshBoard();
    });
  };
  String question = Replace(Lng::GetText("UserCard.禁言text"), "$0", ShownName(data->uName));
  MessageBox::Show(Lng::GetText("UserCard.禁言title"), question, mute, [] {});
}

void Bar_Message::Callback_Btn_删除留言() {
  Ask(New<UL_villagecp_nameCard_delMsg>(data->Id),
      [](GameCmdContext& ctx) {
        if (ctx.response.Contains("delMsg"))
          DataManager_UserCard::instance()->chatitems().Remove(ctx.response.GetInt("delMsg"));
        RefreshBoard();
      },
      {.uId = DataManager_UserCard::instance()->uId()});
}

void Bar_Message::Callback_Btn_头像() {
  if (IsMine(*data)) return;
  auto author = New<GD_Role>();
  author->serverId = data->sId;
  author->uId = data->uId;
  author->uName = data->uName;
  GD_Role::Pop玩家菜单(author, &curInfo->roleHeadUI->Owner());
}

}  // namespace game
