/*
 * Keeps the latest chat on the main screen, in a panel that folds. ChatChannel asks the game
 * server at intervals and shows the stored ticker text as one block. ChatChannel_IM waits until
 * the chat client is online, fills its list once from the sessions and from then on inserts what
 * arrives. The base class runs the folding, while each ticker supplies the flag and both heights.
 */
#include "chat/channel/ticker.h"

#include "chat/channel/chat_box.h"
#include "chat/channel/im_box.h"
#include "chat/messages/message_manager.h"
#include "chat/voice/input_voice.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "engine/input/input.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(FoldingPanel, "FoldingPanel")
REGISTER(ChatChannel, "ChatChannel")
REGISTER(ChatChannel_IM, "ChatChannel_IM")
REGISTER(ChatChannel_IM_ListItem, "ChatChannel_IM_ListItem")

// --- folding ---

void FoldingPanel::ChangeShow() {
  // Presses during the tween are ignored; its end clears the handle and allows the next one.
  if (切换特效) return;
  if (IsHide())
    ShowFromMini();
  else
    HideToMini();
}

void FoldingPanel::HideToMini() {
  switcher->SetIdx(1);
  // IsHide gives a reference, so this writes the ticker's own flag. In ChatChannel that is static
  // and outlives the panel.
  IsHide() = true;
  GoTo(FoldedHeight());
}

void FoldingPanel::ShowFromMini() {
  switcher->SetIdx(0);
  IsHide() = false;
  GoTo(UnfoldedHeight());
}

void FoldingPanel::GoTo(float height) {
  constexpr float kDuration = 0.2f;
  Ptr<FoldingPanel> self = this;
  切换特效 = Tween(面板.Get(), kDuration)
                 .Size({面板->Size().x, height})
                 .Then([self] {
                   if (self) self->切换特效 = {};
                 })
                 .Start();
}

// --- the game server's chat ---

void ChatChannel::Refresh() {
  if (!MainData::role) return;
  内容->SetText(
      GameUtil::AdjustOldTextWithColor(MainData::role->MessageManager()->chatChannelManager->showText));
  内容->Owner().SetSize({内容->Owner().Size().x, 内容->PreferredHeight()});
}

void ChatChannel::Frame() {
  constexpr int kPause = 20;
  if (!MainData::role || !IsDue(nextRefreshTime, kPause)) return;
  // The next time is set before asking, so a slow or failed answer does not bring a request in
  // each frame. Asked at 100, it asks again at 120.
  nextRefreshTime = MainData::ServerTimeInt() + kPause;
  InstructionManager_ChatChannel::获取聊天消息(Handler<>(this, &ChatChannel::Refresh));
}

void ChatChannel::Clicked() {
  ChatChannelBox::Show(this);
}

// --- the chat servers' ---

List<Ref<IMMsg>> NewestMessages(int count, const std::function<bool(const IMMsg&)>& passes) {
  // The result is a list of its own, which callers may cut without touching the sessions, but the
  // messages in it are shared with them.
  std::vector<Ref<IMMsg>> found;
  for (const auto& session : IM::Instance()->GetAllSessions()) {
    for (const Ref<IMMsg>& msg : session->msgs) {
      if (passes(*msg)) found.push_back(msg);
    }
  }
  // Sessions come one after another, so their messages must be merged by time; equal times keep
  // the order found. Of 23 found with a count of 20, the first 3 are then dropped.
  std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a->time < b->time; });
  if (int(found.size()) > count) found.erase(found.begin(), found.end() - count);
  auto newest = List<Ref<IMMsg>>::NewEmpty();
  for (auto& msg : found) newest.Add(msg);
  return newest;
}

void ChatChannel_IM::Created() {
  im = IM::Instance();
}

void ChatChannel_IM::Frame() {
  // Runs once, in the first frame. The sample line is measured and hidden, and both heights follow
  // from it: a line of 20 gives 72 folded and 212 unfolded.
  if (!std::exchange(initHeight, true)) {
    lineHeight = textHeight->PreferredHeight();
    textHeight->Owner().SetActive(false);
    面板->SetSize({面板->Size().x, FoldedHeight()});
  }
  if (!init && im && im->IsOnline()) Fill();
  // The exchange returns the former name, so the rows are drawn again only when it has changed.
  if (im && im->me && std::exchange(ownName, im->me->name) != im->me->name) listView->Refresh();
  // Scrolling the list clears canClick, and the next press sets it again.
  if (Input::PointerWentDown()) canClick = true;
}

void ChatChannel_IM::Fill() {
  init = true;
  im->newMsgReceived.Add(Handler<const Ref<IMMsg>&>(this, &ChatChannel_IM::Im_newMsgReceived));
  msgs = NewestMessages(显示条数, [](const IMMsg&) { return true; });
  listView->SetDataSource(msgs);
  if (msgs.Count() > 0) listView->ShowBottom(0);
}

// After a login the lines come channel by channel: they are put in order of time.
void ChatChannel_IM::Im_newMsgReceived(const Ref<IMMsg>& msg) {
  // Searches from the end, where most new messages belong. With times 10, 20 and 30, another 20
  // goes to index 2, behind its equal. In a full list, a message older than all others is inserted
  // first and cut at once.
  int at = msgs.Count();
  while (at > 0 && msgs[at - 1]->time > msg->time) --at;
  msgs.Insert(at, msg);
  while (msgs.Count() > 显示条数) msgs.RemoveAt(0);
}

void ChatChannel_IM::Destroyed() {
  if (im) im->newMsgReceived.Remove(Handler<const Ref<IMMsg>&>(this, &ChatChannel_IM::Im_newMsgReceived));
}

void ChatChannel_IM::Clicked() {
  if (im && im->IsOnline() && canClick) ChatChannelBox_IM::Show();
}

void ChatChannel_IM_ListItem::Refresh() {
  auto prefix = [](const char* colour, const char* key) {
    return Concat("<color=#", colour, ">[", Lng::GetText(key), "]</color>");
  };
  // A private message has neither prefix and shows no channel label.
  String line = data->recId.view().starts_with("world")   ? prefix("FFAE00FF", "UI.世界")
                : data->recId.view().starts_with("guild") ? prefix("00FF00FF", "UI.公会")
                                                          : String("");
  line = Concat(line, "<color=#EAEAEAFF>", ShownName(data->Sender()->name), ":</color>");
  if (!data->voice.IsNone()) line = Concat(line, "<color=#2CFFFFFF>[", Lng::GetText("UI.语音"), "]</color>");
  text_文本->SetText(Concat(line, "<color=#FFFF32FF>", WithEmotes(data->text), "</color>"));
  FitHeight();
  once = true;
  l = false;
}

void ChatChannel_IM_ListItem::FitHeight() {
  le->minSize.y = text_文本->PreferredHeight();
}

void ChatChannel_IM_ListItem::LateFrame() {
  // After Refresh the first pass only uses up once; a later pass with a height above zero measures
  // again and sets l, which ends the measuring until the next Refresh.
  if (l || std::exchange(once, false) || text_文本->PreferredHeight() == 0) return;
  FitHeight();
  l = true;
}

}  // namespace game
