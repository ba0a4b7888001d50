/*
 * Drives the message panel and the rows of its system message list. Started asks the server for
 * three of the lists; each answer sets that list's loaded flag and redraws the panel. From then on
 * Frame runs the polling for the open tab, the number marks on the tabs and the sign for an empty
 * list. A row's buttons answer a question by a server request, and the reply handler deletes the
 * message and saves the rest. The new marks rest on two things kept in step here: the manager's
 * newCount and the isNew flag of each message.
 */
#include "chat/messages/message_centre.h"

#include "chat/messages/message_manager.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/building_manager.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "engine/input/input.h"
#include "engine/widgets/toggle.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/requests/village_g_to_m.h"
#include "shop/payment/diamond_log.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(Message, "Message")
REGISTER(SystemMessageListItem, "SystemMessageListItem")
SCREEN(Message, [](const Argument&) { Message::Show(); })

using Type = SystemMessageType;

// Usable only while MainData::role is set, since the pointer is followed without a test.
static SystemMessageManager& Messages() {
  return *MainData::role->MessageManager()->systemMessageManager;
}

void Message::Show() {
  UIManager::AddUI("UI/Message/Message", UIManager::PopHideViewType::Alpha变换);
}

void Message::Started() {
  InstructionManager_Message::获取系统消息(MarkLoaded(&Message::hasMessages));
  Fetch私信(true);
  Fetch好友申请(true);
  标签_私信列表->Get<Toggle>()->SetOn(true);
}

// The pointer to member picks which of the has... flags the callback sets. Frame needs the flag to
// tell a list that is empty from one that hasn't arrived yet.
Handler<> Message::MarkLoaded(bool Message::* list) {
  return {this, [this, list] {
            this->*list = true;
            Refresh();
          }};
}

// The time is taken when asking, not when the answer comes, so a slow reply doesn't make Frame ask
// again in every frame.
void Message::Fetch私信(bool isMode) {
  lastTime = MainData::ServerTime();
  InstructionManager_Message::获取新私信用户列表(MarkLoaded(&Message::hasChats), {}, isMode);
}

void Message::Refresh() {
  私信列表->SetDataSource(MainData::role->MessageManager()->chatUserManager->items);
  私信列表->Refresh();
  好友申请列表->SetDataSource(MainData::role->MessageManager()->inviteUsers);
  系统消息列表->SetDataSource(Messages().items);
  好友申请列表->Refresh();
  系统消息列表->Refresh();
  // The diamond records are skipped until chargeInfos is there; the other lists always have a
  // source to show.
  if (消费记录列表->chargeInfos) 消费记录列表->Refresh();
}

void Message::Refresh_私信列表(bool isOn) {
  私信列表->Owner().SetActive(isOn);
}

void Message::Refresh_好友申请列表(bool isOn) {
  好友申请列表->Owner().SetActive(isOn);
}

static void MarkAllRead() {
  for (const Ref<SystemMessage>& message : Messages().items) message->isNew = false;
}

// The marks of what is new stay until the page is left.
void Message::Refresh_系统消息列表(bool isOn) {
  // The list must still be active for this to count as leaving the page, so the test has to come
  // before SetActive below. A tab that is switched off while it was hidden anyway keeps its marks.
  if (!isOn && 系统消息列表->Owner().IsActiveSelf()) {
    MarkAllRead();
    系统消息列表->Refresh();
  }
  系统消息列表->Owner().SetActive(isOn);
}

void Message::Refresh_消费记录列表(bool isOn) {
  消费记录列表->Owner().SetActive(isOn);
}

void Message::Frame() {
  constexpr int kPause = 20;
  MessageManager& all = *MainData::role->MessageManager();
  bool showsChats = 私信列表->Owner().IsActiveSelf(), showsRequests = 好友申请列表->Owner().IsActiveSelf(),
       showsMessages = 系统消息列表->Owner().IsActiveSelf();
  // Only the number is cleared; the isNew flags stay, so the rows keep their marks. Remove
  // recounts from those flags, which is why this is repeated in each frame while the page is open.
  if (showsMessages) Messages().newCount = 0;  // being read
  if (IsDue(lastTime + kPause, kPause)) {
    if (showsChats) Fetch私信(false);
    if (showsRequests) Fetch好友申请(false);
  }
  // With a single request its own row is enough, so the button for all appears from two on.
  拒绝全部好友申请->SetActive(showsRequests && all.inviteUsers.Count() > 1);
  // Without the loaded flags the sign for an empty list would show while the first answer is still
  // on its way.
  空->SetActive((showsChats && hasChats && all.chatUserManager->items.Count() == 0) ||
                (showsRequests && hasRequests && all.inviteUsers.Count() == 0) ||
                (showsMessages && hasMessages && Messages().items.Count() == 0));
  标签_私信列表->SetNew(all.chatUserManager->newChatCount);
  标签_好友申请列表->SetNew(all.addFriendNum);
  标签_系统消息列表->SetNew(Messages().newCount);
}

void Message::Close() {
  // Covers closing the panel with the system page open, when Frame has already set the count to 0.
  // If 3 messages are new and the page was never opened, the count is still 3 and their marks
  // survive.
  if (Messages().newCount == 0) MarkAllRead();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

// Static, so that a reply handler can call it without holding a row or the panel. Remove recounts
// but doesn't write the file, hence the Save.
void Message::删除系统消息(const Ref<SystemMessage>& message) {
  Messages().Remove(message);
  Messages().Save();
}

// The sender's wish decides the player's part: 收徒申请 comes from a would-be master, so agreeing
// makes the player the disciple (agreeAsA); otherwise the player becomes the master (agreeAsM).
static void AgreeToMentorship(const Ref<SystemMessage>& message) {
  bool becomesDisciple = message->type == Type::收徒申请;
  Ref<Base_Upload> request;
  if (becomesDisciple)
    request = New<UL_villagecp_mentor_agreeAsA>(message->uid, message->sid);
  else
    request = New<UL_villagecp_mentor_agreeAsM>(message->uid, message->sid);
  Ask(request, [message, becomesDisciple] {
    InfoBox::Notice(Lng::GetText(becomesDisciple ? "Mentorship.拜师成功" : "Mentorship.收徒成功"));
    Message::删除系统消息(message);
    Messages().Settle(Type::收徒申请);  // masters and disciples can't accept a master
  });
}

// A player who has a master can't teach. Only the server knows whether the master has let him go.
void Message::同意师徒申请(const Ref<SystemMessage>& message) {
  // Becoming a disciple needs no look at the flag here. For teaching, a flag that is not set is
  // enough to go on; a set one may be out of date, so the server is asked and the flag is read
  // again in the reply. If it is still set, the request is deleted and no answer is sent for it.
  if (message->type == Type::收徒申请 || !HasNews("HasMaster")) return AgreeToMentorship(message);
  Ask(New<UL_villagecp_mentor_getMyMentorShip>(), [message] {
    if (!HasNews("HasMaster")) return AgreeToMentorship(message);
    InfoBox::Notice(Lng::GetText("Mentorship.还有师父"));
    删除系统消息(message);
  });
}

// --- a row ---

void SystemMessageListItem::Refresh() {
  // The row grows with its text: a text 90 high gives 90 + 58 = 148, and one of 50 or less gives
  // the minimum of 108. The text has to be set before its height is measured below.
  constexpr float kAround = 108 - 50, kLeast = 108;
  文本->SetText(GameUtil::AdjustOldTextWithColor(data->text));
  日期->SetText(TimeUtil::GetDateText_YYMMDD_HHMM(data->date));
  ShowPart(isNew, data->isNew);
  bool isQuestion = data->IsQuestion();
  bool isOffer = data->type == Type::交易所信息;
  // The button groups exclude each other: a question has 同意 and 拒绝, an offer has 去交易所, and
  // whatever is left can only be deleted.
  ShowPart(同意, isQuestion);
  ShowPart(拒绝, isQuestion);
  ShowPart(去交易所, isOffer);
  ShowPart(删除, !isQuestion && !isOffer);
  Owner().SetSize({Owner().Size().x, std::max(kLeast, 文本->PreferredHeight() + kAround)});
}

void SystemMessageListItem::Delete() {
  Message::删除系统消息(data);
}

void SystemMessageListItem::Button_删除系统消息_Clicked() {
  Delete();
}

void SystemMessageListItem::Button_同意_Clicked() {
  if (Input::IsDoubleTap()) return;  // the next message slides under the finger
  switch (data->type) {
    case Type::拜师申请:
    case Type::收徒申请:
      // Without the building nothing is sent and the message stays, so the player can build it and
      // agree later.
      if (BuildingManager::GetOwnFirstByBid(Building_驯兽师学堂))
        Message::同意师徒申请(data);
      else
        InfoBox::Notice(Lng::GetText("UI.系统消息驯兽师学堂修建提示"));
      break;
    // An offer is no question: it opens the shop and is used up at once, without a request to the
    // server.
    case Type::交易所信息:
      OpenScreen("MonsterShop", 1);
      Delete();
      break;
    case Type::爱心伙伴邀请通知:
      AnswerCouple(true);
      break;
    case Type::加入公会申请通知:
      AnswerGuild(true);
      break;
    default:
      break;
  }
}

// Only invitations of couples and guild applications are refused at the server. A mentorship
// request is just deleted here, and the asker is sent nothing.
void SystemMessageListItem::Button_拒绝_Clicked() {
  if (Input::IsDoubleTap()) return;
  if (data->type == Type::爱心伙伴邀请通知)
    AnswerCouple(false);
  else if (data->type == Type::加入公会申请通知)
    AnswerGuild(false);
  else
    Delete();
}

void SystemMessageListItem::AnswerGuild(bool agree) {
  // Outside a guild there is nothing to answer for, so the message goes either way; the notice is
  // only for a player who tried to agree.
  if (!MainData::role->HavaGuild()) {
    if (agree) InfoBox::Notice(Lng::GetText("Guild.不再是会员"));
    return Delete();
  }
  const TD_Guild& guild = *MainData::role->myGuild;
  // With 30 of 30 members agreeing stops here and the message stays for later, while refusing
  // still goes through.
  if (agree && guild.memCount >= guild.memMax) {
    MessageBox::Show(Lng::GetText("Guild.成员已满"), Lng::GetText("Guild.成员已满内容"), [] {});
    return;
  }
  Ref<Base_Upload> request;
  if (agree)
    request = New<UL_villagecp_guild_agreeJoin>(data->uIds);
  else
    request = New<UL_villagecp_guild_refuseJoin>(data->uIds);
  // The message is captured instead of the row, because the row may show another message, or be
  // gone, when the reply comes.
  Ask(request, [answered = data] { Message::删除系统消息(answered); });
}

void SystemMessageListItem::AnswerCouple(bool agree) {
  // Only agreeing needs the building; an invitation can be refused without it.
  if (agree && !BuildingManager::GetOwnFirstByBid(Building_鹊桥)) {
    InfoBox::Notice(Lng::GetText("UI.系统消息爱心小屋修建提示"));
    return;
  }
  Ref<Base_Upload> request;
  if (agree)
    request = New<UL_user_couple_agree>(data->id);
  else
    request = New<UL_user_couple_refuse>(data->id);
  Ask(request, [answered = data] {
    // Asks at once instead of waiting for the next regular heartbeat, whose reply can carry the
    // marriage news in csMsgs.
    InstructionManager_Message::HeartBeat();
    Message::删除系统消息(answered);
  });
}

}  // namespace game
