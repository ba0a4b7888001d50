/*
 * Runs the chat window, with a world page and a guild page, and draws the lines in both. The
 * channel chosen in the shared store decides which page is open and which input line it gets.
 * Frame follows the player's guild membership and fetches new messages every ten seconds. A line
 * that is sent goes both to the game server and to the IM service, and the reply from the game
 * server scrolls the page down.
 */
#include "chat/channel/chat_box.h"

#include <cstdlib>

#include "chat/channel/ticker.h"
#include "chat/im/im.h"
#include "chat/messages/message_manager.h"
#include "chat/voice/input_voice.h"
#include "core/due.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "engine/widgets/toggle.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(ChatChannelBox, "ChatChannelBox")
REGISTER(ChatChannelListItem, "ChatChannelListItem")
SCREEN(ChatChannelBox, [](const Argument&) { ChatChannelBox::Show(nullptr); })

using Requests = InstructionManager_ChatChannel;

// The store hangs on the player, not on the window, so the chosen channel is still known when the
// window opens again.
static ChatChannelManager& Store() {
  return *MainData::role->MessageManager()->chatChannelManager;
}

void ChatChannelBox::Show(ChatChannel* chatView) {
  Node* panel = UIManager::AddUI("UI/Social/ChatChannelBox", UIManager::PopHideViewType::Alpha变换);
  if (panel) panel->Get<ChatChannelBox>()->chatView = chatView;
}

// Always opens on the world page, where the lit tab chooses the channel.
void ChatChannelBox::Started() {
  ChatPanel::Started();
  // A reference, so replacing the guild channel below changes the store itself. Refresh_世界频道 then
  // reads the new value to choose the input line.
  ChatChannelType& channel = Store().curChatChannel;
  if (channel == ChatChannelType::公会) channel = ChatChannelType::跨服;
  (channel == ChatChannelType::跨服 ? 跨服标签 : 本服标签)->Get<Toggle>()->SetOn(true);
  Refresh_世界频道(true);
}

void ChatChannelBox::Refresh() {
  // Until the first answer has come, an empty store means that nothing is known yet, and the list
  // is left alone. Afterwards an empty store is shown as an empty list.
  if (hasHeard || Store().worldItems.Count() > 0) 世界频道列表->SetDataSource(Store().worldItems);
  if (hasHeard || Store().guildItems.Count() > 0) 公会频道列表->SetDataSource(Store().guildItems);
  世界频道列表->Refresh();
  公会频道列表->Refresh();
  int horns = ChatChannelManager::HornCount();
  // Without horns a plus sign stands in place of the number.
  喇叭数量->SetText(horns < 1 ? String("+") : Concat(horns));
}

// --- pages ---

static void GoDown(ListViewNotFixed& list, const ChatChannelManager::Items& items) {
  list.Refresh();
  // The last item is the newest line. With no items the index would be -1, hence the check.
  if (items.Count() > 0) list.ShowData(items[items.Count() - 1].Get());
}

void ChatChannelBox::世界频道滚到底() {
  GoDown(*世界频道列表, Store().worldItems);
}

void ChatChannelBox::公会频道滚到底() {
  GoDown(*公会频道列表, Store().guildItems);
}

// Scrolls a moment later instead of at once. The window may be closed within that time, so the
// delayed call holds a Ptr and tests it.
static void GoDownSoon(ChatChannelBox* box, void (ChatChannelBox::*goDown)()) {
  Ptr<ChatChannelBox> self = box;
  GameUtil::RunDelay(0.01f, [self, goDown] {
    if (self) (self.Get()->*goDown)();
  });
}

void ChatChannelBox::Refresh_世界频道(bool enabled) {
  世界频道列表->Owner().SetActive(enabled);
  // A page being hidden leaves the input lines alone, since they are set by the page being shown.
  if (!enabled) return;
  bool toAll = Store().curChatChannel == ChatChannelType::跨服;
  跨服输入区->SetActive(toAll);
  输入区->SetActive(!toAll);
  Refresh();
  GoDownSoon(this, &ChatChannelBox::世界频道滚到底);
}

void ChatChannelBox::Refresh_公会频道(bool enabled) {
  公会频道列表->Owner().SetActive(enabled);
  if (!enabled) return;
  跨服输入区->SetActive(false);
  输入区->SetActive(true);
  Refresh();
  GoDownSoon(this, &ChatChannelBox::公会频道滚到底);
}

void ChatChannelBox::ShowPage(ChatChannelType channel) {
  // The channel must be stored before the pages are refreshed, because the world page picks its
  // input line by it.
  Store().curChatChannel = channel;
  bool isGuild = channel == ChatChannelType::公会;
  Refresh_世界频道(!isGuild);
  Refresh_公会频道(isGuild);
}

void ChatChannelBox::Button_选择世界频道_Clicked() {
  ShowPage(ChatChannelType::区域);
}

void ChatChannelBox::Button_选择跨服频道_Clicked() {
  ShowPage(ChatChannelType::跨服);
}

void ChatChannelBox::Button_选择公会频道_Clicked() {
  // Without a guild the tap has no effect and the open page stays.
  if (MainData::role->HavaGuild()) ShowPage(ChatChannelType::公会);
}

// --- hearing ---

// The player may be admitted or expelled meanwhile.
void ChatChannelBox::FollowGuild() {
  bool hasGuild = MainData::role->HavaGuild();
  公会标签->SetActive(hasGuild);
  // Losing the guild matters here while the guild page is open. The window then lights the tab of
  // the player's own server and goes to that page, as the guild's tab has just been hidden.
  if (hasGuild || !公会频道列表->Owner().IsActiveSelf()) return;
  本服标签->Get<Toggle>()->SetOn(true);
  Button_选择世界频道_Clicked();
}

void ChatChannelBox::Frame() {
  FollowGuild();
  constexpr int kPause = 10;
  if (!IsDue(nextRefreshTime, kPause)) return;
  // The next time is set when the request leaves, not when the answer comes; otherwise each frame
  // would send another request while waiting.
  nextRefreshTime = MainData::ServerTimeInt() + kPause;
  Requests::获取聊天消息(Handler<>(this, [this] {
    hasHeard = true;
    Refresh();
  }));
}

// --- speaking ---

// At most ten lines in ten seconds.
static bool IsTooSoon() {
  constexpr int kLines = 10, kSeconds = 9;
  const auto& own = Store().whisperItems;
  return own.Count() >= kLines &&
         std::abs(MainData::ServerTimeInt() - own[own.Count() - kLines]->time) <= kSeconds;
}

void ChatChannelBox::Button_发送_Clicked() {
  constexpr int kPause = 10;
  // Each world channel has its own input line, and the guild shares the one of the player's own
  // server. The text is taken from the one on show.
  const Ptr<InputField>& input = 跨服输入区->IsActive() ? 跨服输入 : 输入;
  String text = Trim(input->GetText());
  // Blank or refused text ends here, before the input lines are cleared, so the player keeps what
  // was typed.
  if (text.IsEmpty() || !MaySend(text, IsTooSoon())) return;
  bool toWorld = 世界频道列表->Owner().IsActive();
  // Speaking to the world needs at least one horn. Without one the player is offered the shop and
  // the text stays in place; the guild page asks for none.
  if (toWorld && ChatChannelManager::HornCount() < 1) {
    MessageBox::Show(
        Lng::GetText("UI.购买小喇叭"), Lng::GetText("UI.世界聊天小喇叭"), [] { OpenScreen("ShopUI", 2); },
        [] {}, Lng::GetText("UI.购买"), Lng::GetText("关闭"));
    return;
  }
  if (toWorld)
    SendToWorld(text);
  else
    SendToGuild(text);
  // Puts the regular fetch off by another ten seconds, as the sending refreshes the lists itself
  // once it is done.
  nextRefreshTime = MainData::ServerTimeInt() + kPause;
  preText = text;
  跨服输入->SetText("");
  输入->SetText("");
}

// The answer may come after the window has closed, so `done` tests its Ptr before touching the
// lists. The stored channel decides which of the two requests is used.
void ChatChannelBox::SendToWorld(const String& text) {
  Ptr<ChatChannelBox> self = this;
  auto done = [self] {
    if (!self) return;
    self->世界频道滚到底();
    self->Refresh();
  };
  if (Store().curChatChannel == ChatChannelType::跨服)
    Requests::发送聊天消息_跨服(text, done);
  else
    Requests::发送聊天消息(Store().curChatChannel, text, done);
  // The IM service gets the text right away, without waiting for the game server's answer. Both
  // world channels go to the same IM channel.
  IM::Instance()->SendTextMsg(IM::Instance()->GetChannel(IM::kWorld), text);
}

void ChatChannelBox::SendToGuild(const String& text) {
  Ptr<ChatChannelBox> self = this;
  Requests::发送聊天消息(ChatChannelType::公会, text, [self] {
    if (!self) return;
    self->公会频道滚到底();
    self->Refresh();
  });
  if (MainData::role->HavaGuild())
    IM::Instance()->SendTextMsg(IM::Instance()->GetChannel(IM::GuildChannel()), text);
}

void ChatChannelBox::Closing() {
  // chatView is null when the window was opened through the SCREEN entry.
  if (chatView) chatView->Refresh();
}

// --- a line ---

void ChatChannelListItem::Refresh() {
  Node& row = Owner();
  bool isSystem = data->channel == ChatChannelType::系统;
  系统页->SetActive(isSystem);
  玩家页->SetActive(!isSystem);
  String line = WithEmotes(GameUtil::AdjustOldTextWithColor(data->GetColorLine()));
  float width = row.Parent()->Size().x, height;
  if (isSystem) {
    系统文本->SetText(line);
    height = 系统文本->PreferredHeight() + 16 + 16;
  } else {
    constexpr float kBeside = 96 + 21 + 2;  // the head and the bubble's edges
    // Rows can be refreshed with another line, so the page first goes back to full width;
    // otherwise the new text would be measured inside the last bubble.
    玩家页->SetSize({width, 玩家页->Size().y});
    玩家文本->SetText(line);
    roleHeadUI->SetUrl(data->uAvatar);
    // The bubble shrinks to its text but never exceeds the row. kBeside is 119, so in a width of
    // 500 a text of 200 gives 319, while one of 450 would need 569 and is cut to 500.
    玩家页->SetSize({std::min(width, 玩家文本->PreferredWidth() + kBeside), 玩家页->Size().y});
    // Measured after the final width is set, since wrapping changes the height. A short text still
    // leaves room for the head.
    height = std::max(玩家文本->PreferredHeight() + 10 + 12, roleHeadUI->Owner().Size().y + 4);
  }
  row.SetSize({row.Size().x, height});
}

void ChatChannelListItem::Clicked() {
  // A tap on one's own line opens no menu.
  if (data->uId != MainData::role->uId) GD_Role::Pop玩家菜单(data->User(), 弹出菜单位置.Get());
}

}  // namespace game
