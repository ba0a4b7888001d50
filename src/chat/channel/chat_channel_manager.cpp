/*
 * Turns the game server's chat replies into message lists and coloured lines for the views. An
 * answer to any of the four requests passes through AskForNews to LoadDataFromRoot, which moves
 * the last ids on and gives new messages to Load; that sorts them into pages and rebuilds the
 * ticker text before the caller's callback runs. The lists and ids hang on the current role, so a
 * role must exist when a request is made.
 */
#include "chat/channel/chat_channel_manager.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(ChatChannelItem, "ChatChannelItem")
REGISTER(ChatChannelManager, "ChatChannelManager")

namespace {

struct Channel {
  const char *name, *caption, *colour, *miniColour;
};
// The position in this table is the value of ChatChannelType, from 跨服 at 0 to 私人 at 4. Find and
// GetChannelByName both count on it, so a new channel needs its row, its enumerator and the bound
// of 5 changed together.
constexpr Channel kChannels[] = {{"cross", "ChatChannel.世界", "AE0D86FF", "FFAE00FF"},
                                 {"world", "ChatChannel.本服", "AE0D86FF", "FFAE00FF"},
                                 {"guild", "ChatChannel.公会", "2A8300FF", "00FF00FF"},
                                 {"system", "Setting.系统", "E76708FF", "ff3366ff"},
                                 {"whisper", "ChatChannel.密语", "FF00FFFF", "ff66ffff"}};
constexpr Channel kUnknown = {"", nullptr, "ffffff", "ffffff"};

// 未知 is -1 and falls outside the range, so it gets kUnknown, whose null caption becomes an empty
// name in GetChannelShowNameByInt.
const Channel& Find(ChatChannelType type) {
  int index = int(type);
  return index >= 0 && index < 5 ? kChannels[index] : kUnknown;
}

String Colour(const char* colour, const String& text) {
  return Concat("<color=#", colour, ">", text, "</color>");
}

}  // namespace

// --- a message ---

void ChatChannelItem::Parse(const BonDocument& data) {
  // A key that is absent leaves the field at its default.
  auto number = [&](int& field, const char* key) {
    if (data.Contains(key)) field = data.GetInt(key);
  };
  auto text = [&](String& field, const char* key) {
    if (data.Contains(key)) field = data.GetString(key);
  };
  number(cscrId, "cscrId"), number(crId, "crId"), number(time, "time");
  number(sId, "sId"), number(uId, "uId"), number(uLv, "uLv"), number(rId, "rId");
  text(uName, "uName"), text(uAvatar, "uAvatar"), text(rName, "rName"), text(msg, "msg");
  // The key may be there with an empty value, which would otherwise replace the default picture
  // name.
  if (uAvatar.IsEmpty()) uAvatar = "noavatar";
  // A message without the key stays in 跨服, while a name the table does not hold makes it 未知.
  if (data.Contains("channel")) channel = ChatChannelManager::GetChannelByName(data.GetString("channel"));
}

Ref<GD_Role> ChatChannelItem::User() const {
  auto user = New<GD_Role>();
  user->uId = uId;
  user->uName = uName;
  user->uAvatar = uAvatar;
  user->level = uLv;
  user->serverId = sId;
  return user;
}

const char* ChatChannelItem::GetColorStr() const {
  return Find(channel).colour;
}

const char* ChatChannelItem::GetMiniColorStr() const {
  return Find(channel).miniColour;
}

String ChatChannelItem::MergeColorStr(const String& str) const {
  return Colour(GetColorStr(), str);
}

String ChatChannelItem::MergeMiniColorStr(const String& str) const {
  return Colour(GetMiniColorStr(), str);
}

// System messages have no speaker and are coloured whole; elsewhere only the name is coloured.
// Channels not listed here give an empty line.
String ChatChannelItem::GetColorLine() const {
  switch (channel) {
    case ChatChannelType::区域:
      return Concat("[", ChatChannelManager::GetChannelShowNameByInt(channel), "]\r\n",
                    MergeColorStr(ShownName(uName)), "：", msg);
    case ChatChannelType::跨服:
    case ChatChannelType::公会:
      return Concat(MergeColorStr(ShownName(uName)), "：", msg);
    case ChatChannelType::系统:
      return MergeColorStr(msg);
    default:
      return "";
  }
}

String ChatChannelItem::GetMiniClolorLine() const {
  switch (channel) {
    case ChatChannelType::系统:
      return MergeMiniColorStr(msg);
    case ChatChannelType::跨服:
    case ChatChannelType::区域:
    case ChatChannelType::公会:
      return Concat(MergeMiniColorStr(Concat(ShownName(uName), "：")), msg);
    default:
      return "";
  }
}

// --- all of them ---

ChatChannelType ChatChannelManager::GetChannelByName(const String& channelName) {
  for (int i = 0; i < 5; ++i) {
    if (channelName == kChannels[i].name) return ChatChannelType(i);
  }
  return ChatChannelType::未知;
}

String ChatChannelManager::GetChannelShowNameByInt(ChatChannelType channelIndex) {
  const char* caption = Find(channelIndex).caption;
  return caption ? Lng::GetText(caption) : "";
}

int ChatChannelManager::HornCount() {
  const Ref<TD_CsChat>& chat = MainData::role->mycschat;
  return chat ? chat->hornCount : 0;
}

// Ids move on only when the reply names them, so a reply without chat data changes nothing.
void ChatChannelManager::LoadDataFromRoot(const BonDocument& data) {
  if (data.IsNone()) return;
  if (data.Contains("lastId")) lastId = data.GetInt("lastId");
  if (data.Contains("lastCsId")) lastCsId = data.GetInt("lastCsId");
  if (data.Contains("msgs")) Load(data.GetBonArray("msgs"));
}

// Two requests under way at once bring the same lines twice.
static bool IsHeld(const ChatChannelManager::Items& items, const ChatChannelItem& item) {
  // A message with neither id cannot be told from another and counts as new.
  if (item.crId == 0 && item.cscrId == 0) return false;
  // Repeats are likeliest among the newest lines, so the search starts at the end. Both ids must
  // agree: 7 and 0 is another message than 0 and 7.
  for (int i = items.Count() - 1; i >= 0; --i) {
    if (items[i]->crId == item.crId && items[i]->cscrId == item.cscrId) return true;
  }
  return false;
}

void ChatChannelManager::Load(const BonArray& data) {
  constexpr int kKept = 30, kShown = 15;
  if (data.IsNone()) return;
  // The cut comes before the new messages are added, so allItems may pass 30 until the next load:
  // 30 held and 5 new make 35. The pages are not cut, and IsHeld can still find lines there that
  // have left allItems.
  DataResize(kKept);
  for (const BonValue& document : data) {
    auto item = New<ChatChannelItem>();
    item->Parse(document.AsBonDocument());
    Items& page = item->channel == ChatChannelType::公会 ? guildItems : worldItems;
    if (IsHeld(page, *item)) continue;
    allItems.Add(item);
    page.Add(item);
    if (item->uId == MainData::role->uId) whisperItems.Add(item);
  }
  std::string text;
  // The ticker shows the last 15 messages of all channels together: of 32 held, it begins at index
  // 17, and with fewer than 15 at 0.
  for (int i = std::max(0, allItems.Count() - kShown); i < allItems.Count(); ++i) {
    if (!text.empty()) text += "\r\n";
    text += allItems[i]->GetMiniClolorLine().view();
  }
  showText = text;
}

void ChatChannelManager::DataResize(int sum) {
  while (allItems.Count() > sum) allItems.RemoveAt(0);
}

// --- asking the server ---

using Callback = InstructionManager_ChatChannel::Callback;

static ChatChannelManager& Store() {
  return *MainData::role->MessageManager()->chatChannelManager;
}

// The role may be gone when the answer comes. Then nothing is stored and the failure callback runs
// instead of the success one. Either may be empty, and calling an empty std::function would throw.
static void AskForNews(const Ref<Base_Upload>& request, Callback done, const Asking& how) {
  auto answered = [done, failed = how.otherwise](GameCmdContext& ctx) {
    const Callback& next = MainData::role ? done : failed;
    if (MainData::role) Store().LoadDataFromRoot(ctx.response);
    if (next) next();
  };
  Ask(request, answered, how);
}

void InstructionManager_ChatChannel::获取聊天消息(Callback done, Callback failed) {
  // Both last ids go along with each question, and the answer moves them on for the next one.
  AskForNews(New<UL_villagecp_chat_getMsg>(Store().lastCsId, Store().lastId), done,
             {.modal = false, .otherwise = failed, .isPoll = true});
}

void InstructionManager_ChatChannel::发送聊天消息(ChatChannelType channel, const String& text, Callback done,
                                                  Callback failed) {
  String name = channel == ChatChannelType::跨服 ? "" : Find(channel).name;
  AskForNews(New<UL_villagecp_chat_sendMsg>(Store().lastCsId, name, text, Store().lastId), done,
             {.otherwise = failed});
}

void InstructionManager_ChatChannel::发送聊天消息_跨服(const String& text, Callback done, Callback failed) {
  AskForNews(New<UL_villagecp_chat_sendCsMsg>(Store().lastCsId, text, Store().lastId), done,
             {.otherwise = failed});
}

void InstructionManager_ChatChannel::买喇叭(int num, Callback done, Callback failed) {
  // This request carries no last ids, but its answer takes the same way as the others.
  AskForNews(New<UL_villagecp_chat_buyHorn>(num), done, {.otherwise = failed});
}

}  // namespace game
