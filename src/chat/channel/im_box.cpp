/*
 * Shows the chat servers' messages on a world page and a guild page, and plays their voices.
 * Started fills both lists from the client's sessions and then listens for new messages, which
 * OnMessage adds. Which page is active is not stored apart: sending and guild changes ask the
 * list's owner node. A row that plays reports to the box, and Frame then keeps its animation and
 * the background music in step with the player.
 */
#include "chat/channel/im_box.h"

#include "chat/channel/chat_box.h"
#include "chat/channel/ticker.h"
#include "chat/voice/amr_recorder_player.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(ChatChannelBox_IM, "ChatChannelBox_IM")
REGISTER(ChatChannelBox_IM_ListItem, "ChatChannelBox_IM_ListItem")
SCREEN(ChatChannelBox_IM, [](const Argument&) { ChatChannelBox_IM::Show(); })

void ChatChannelBox_IM::Show() {
  UIManager::AddUI("UI/Social/ChatChannelBox_IM", UIManager::PopHideViewType::Alpha变换);
}

void ChatChannelBox_IM::Started() {
  ChatPanel::Started();
  bool hasGuild = MainData::role->HavaGuild();
  String guild = IM::GuildChannel();
  worldMsgs = NewestMessages(显示条数, [](const IMMsg& msg) { return msg.recId == IM::kWorld; });
  // Without a guild this list starts empty, but it is bound all the same, so that messages show
  // after the player is admitted.
  guildMsgs = NewestMessages(显示条数, [&](const IMMsg& msg) { return hasGuild && msg.recId == guild; });
  世界频道列表->SetDataSource(worldMsgs);
  公会频道列表->SetDataSource(guildMsgs);
  IM::Instance()->newMsgReceived.Add(Handler<const Ref<IMMsg>&>(this, &ChatChannelBox_IM::OnMessage));
  Refresh_世界频道(true);
}

// Takes only world and own guild messages; private ones and other channels are dropped. Past 50
// lines the oldest goes. The view jumps to the bottom only for the player's own message, so
// others' lines do not pull the reader away.
void ChatChannelBox_IM::OnMessage(const Ref<IMMsg>& msg) {
  bool isGuild = MainData::role->HavaGuild() && msg->recId == IM::GuildChannel();
  if (!isGuild && msg->recId != IM::kWorld) return;
  List<Ref<IMMsg>>& list = isGuild ? guildMsgs : worldMsgs;
  list.Add(msg);
  while (list.Count() > 显示条数) list.RemoveAt(0);
  if (msg->Sender()->id == MainData::role->uId) (isGuild ? 公会频道列表 : 世界频道列表)->ShowBottom(0);
}

// --- pages ---

void ChatChannelBox_IM::Refresh_世界频道(bool enabled) {
  世界频道列表->Owner().SetActive(enabled);
  if (!enabled) return;
  世界频道滚到底();
  // Voice input must follow the page, or a recording would go to the channel shown before.
  inputVoiceUI->SetIMId(IM::kWorld);
}

void ChatChannelBox_IM::Refresh_公会频道(bool enabled) {
  公会频道列表->Owner().SetActive(enabled);
  if (!enabled) return;
  公会频道滚到底();
  inputVoiceUI->SetIMId(IM::GuildChannel());
}

void ChatChannelBox_IM::Button_选择世界频道_Clicked() {
  Refresh_公会频道(false);
  Refresh_世界频道(true);
}

void ChatChannelBox_IM::Button_选择公会频道_Clicked() {
  if (!MainData::role->HavaGuild()) return;
  Refresh_世界频道(false);
  Refresh_公会频道(true);
}

void ChatChannelBox_IM::Button_发送_Clicked() {
  constexpr int kPause = 3;
  String text = Trim(输入->GetText());
  // A text sent at server time 100 makes 103 the time to wait for. Since the text is trimmed
  // first, added blanks do not get a repeat past the comparison with preText.
  if (text.IsEmpty() || !MaySend(text, !IsDue(sendTime + kPause, kPause))) return;
  IM* im = IM::Instance();
  if (世界频道列表->Owner().IsActiveSelf())
    im->SendTextMsg(im->GetChannel(IM::kWorld), text);
  else if (MainData::role->HavaGuild())
    im->SendTextMsg(im->GetChannel(IM::GuildChannel()), text);
  // Time and text are noted only after the checks, so a refused text does not lengthen the pause.
  sendTime = MainData::ServerTimeInt();
  preText = text;
  输入->SetText("");
  inputVoiceUI->emoteUI->Hide();  // it covers the newest lines
}

void ChatChannelBox_IM::去喊话() {
  Btn_关闭();
  ChatChannelBox::Show(nullptr);
}

// --- voices ---

void ChatChannelBox_IM::SetListItem(ChatChannelBox_IM_ListItem* row) {
  // Frame looks after the current row only, so the former one must be stilled before it is let go.
  if (_listItem) _listItem->ShowAnim(false);
  _listItem = row;
  heard = row->Data();
}

// The player may be admitted or expelled meanwhile.
void ChatChannelBox_IM::FollowGuild() {
  bool hasGuild = MainData::role->HavaGuild();
  公会标签->SetActive(hasGuild);
  // Losing the guild while its page is open would leave the player on a channel that is no longer
  // theirs, so the box goes back to the world page.
  if (hasGuild || !公会频道列表->Owner().IsActiveSelf()) return;
  世界标签->SetOn(true);
  Button_选择世界频道_Clicked();
}

void ChatChannelBox_IM::Frame() {
  FollowGuild();
  // Until a voice has been played here, the box leaves the background music alone.
  if (!heard) return;
  bool isPlaying = AmrRecorderPlayer::IsPlaying();
  // After scrolling, the row may show another message; it is animated only while it still holds
  // the one that was played.
  if (_listItem) _listItem->ShowAnim(isPlaying && _listItem->Data() == heard.Get());
  StaticRoot::Instance()->IM_SourceBackgroundControl(!isPlaying);
}

// However the box is closed, the music must come back now.
void ChatChannelBox_IM::Disabled() {
  // After the close button this runs Closing a second time, which only repeats the same two calls.
  if (heard) Closing();
}

void ChatChannelBox_IM::Closing() {
  AmrRecorderPlayer::Stop();
  StaticRoot::Instance()->IM_SourceBackgroundControl(true);
}

// --- a line ---

void ChatChannelBox_IM_ListItem::Refresh() {
  // Rows are used again for other messages, so each switch below is set both ways and nothing of
  // the former line remains.
  isVoice = !data->voice.IsNone();
  系统页->SetActive(false);
  玩家页->SetActive(!isVoice);
  玩家语音页->SetActive(isVoice);
  obj_New->SetActive(false);
  ShowAnim(false);
  // Here alpha comes first: 0xFFAE0D86 is the colour that the other chat writes as AE0D86FF.
  uint32_t colour = 0xFFFFFFFF;
  if (data->recId.view().starts_with("world")) colour = 0xFFAE0D86;
  if (data->recId.view().starts_with("guild")) colour = 0xFF2A8300;
  if (data->text.IsEmpty()) data->text = " ";
  Ref<IMUser> sender = data->Sender();
  const Ptr<Text>& text = isVoice ? 玩家文本_语音 : 玩家文本;
  text->SetText(WithEmotes(data->text));
  text->colour = GameUtil::Argb2Color(colour);
  (isVoice ? roleHeadUI_语音 : roleHeadUI)->SetUrl(sender->head);
  (isVoice ? text_NameVoice : text_Name)->SetText(ShownName(sender->name));
  SetHeight();
}

// The bubble is as wide as the longer of text and name plus 119, at most 510, and for a voice at
// least 300. A text of 200 gives 319; one of 600 would give 719 and is held to 510. A plain text
// 30 high gives 82, raised to 90, and with the gap the row takes 96, or more if the head is
// taller.
void ChatChannelBox_IM_ListItem::SetHeight() {
  constexpr float kBeside = 96 + 21 + 2, kLeastVoice = 300;  // the head and the bubble's edges
  const Ptr<Text>& text = isVoice ? 玩家文本_语音 : 玩家文本;
  const Ptr<Node>& page = isVoice ? 玩家语音页 : 玩家页;
  float name = (isVoice ? text_NameVoice : text_Name)->PreferredWidth();
  float width = std::max(text->PreferredWidth(), name) + kBeside;
  if (isVoice) width = std::max(kLeastVoice, width);
  page->SetSize({std::min(聊天最大宽度, width), page->Size().y});
  if (isVoice) obj_New->SetActive(!IM::Instance()->IsVoiceDownloaded(data->voice));
  float height =
      isVoice ? std::max(120.f, text->PreferredHeight() + 92) : std::max(90.f, text->PreferredHeight() + 52);
  constexpr float kGap = 6;  // to the next line; the template leaves it free
  le->minSize.y = std::max(height, roleHeadUI->Owner().Size().y + 4) + kGap;
}

void ChatChannelBox_IM_ListItem::ShowAnim(bool shown) {
  obj_动画->SetActive(shown);
  obj_图片->SetActive(!shown);
}

void ChatChannelBox_IM_ListItem::Btn_播放音频() {
  obj_New->SetActive(false);
  IM::Instance()->PlayMsg(*data);
  mainView->SetListItem(this);
}

void ChatChannelBox_IM_ListItem::Clicked() {
  Ref<IMUser> sender = data->Sender();
  if (sender->id == MainData::role->uId) return;
  // The menu gets a fresh record with id and name only; its other fields keep their defaults.
  auto user = New<GD_Role>();
  user->uId = sender->id;
  user->uName = sender->name;
  GD_Role::Pop玩家菜单_世界(user, 弹出菜单位置.Get());
}

}  // namespace game
