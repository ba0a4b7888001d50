/*
 * Keeps the partners and what was written with them, in memory and in save files: one file per
 * player with the partners' ids, and one per partner with the conversation. A partner begins as a
 * bare userID. Prepare finds out who that is and Prepared then reads the conversation, so a set
 * user also means that the save has been read. Before that, messages can come in but SendChat and
 * PrepareNew refuse. All paths contain the current player's uId, so MainData::role must be set
 * when saving or loading.
 */
#include "chat/messages/message_manager.h"
#include "chat/private/chat.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "core/time_util.h"
#include "data/player/gps_manager.h"
#include "data/player/role.h"
#include "engine/tree/stage.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(ChatUser, "ChatUser")
REGISTER(ChatUserManager, "ChatUserManager")

// None when there is no save, or none that can be read.
static BonDocument ReadSave(const String& path) {
  String text = SaveData::LoadObj<String>(path);
  if (text.IsEmpty()) return nullptr;
  try {
    return BonDocument::FromJsonString(text.view());
  } catch (const BonException&) {
    return nullptr;
  }
}

// --- a partner ---

String ChatUser::GetPath() const {
  // Player 12 writing with 34 gives "user12_34.sav", while the list of partners is in
  // "user12.sav".
  return Concat("user", MainData::role->uId, "_", userID, ".sav");
}

// Keys that are absent leave their fields as they were.
void ChatUser::Load() {
  BonDocument saved = ReadSave(GetPath());
  if (saved.IsNone()) return;
  if (saved.Contains("hasNew")) hasNew = saved["hasNew"].AsBoolean();
  if (saved.Contains("chatManager")) chatManager->Load(saved.GetBonDocument("chatManager"));
}

// Writes the file anew from memory. The draft in unsent isn't part of it.
void ChatUser::Save() const {
  BonDocument saved{{"hasNew", hasNew}, {"chatManager", chatManager->Save()}};
  SaveData::SaveObj(GetPath(), String(saved.ToJsonString()));
}

void ChatUser::Clear() const {
  SaveData::DeleteObj(GetPath());
}

// The pointer belongs to the list and holds only as long as the message stays in it.
const Chat* ChatUser::Last() const {
  int count = chatManager->items.Count();
  return count > 0 ? chatManager->items[count - 1].Get() : nullptr;
}

String ChatUser::GetShowText() const {
  return Last() ? Last()->text : String();
}

String ChatUser::GetDateText() const {
  return Last() ? TimeUtil::GetDateText_YYMMDD_HHMM(Last()->date) : String();
}

String ChatUser::GetUserName() const {
  return user ? ShownName(user->uName) : "Loading...";
}

String ChatUser::GetUserAvatar() const {
  return user ? user->uAvatar : "noavatar";
}

// Messages have no id of their own, so date, sender and text together decide whether two are the
// same.
static bool IsAmong(const List<Ref<Chat>>& chats, const Chat& chat) {
  for (const Ref<Chat>& known : chats) {
    if (known->date == chat.date && known->fromUserID == chat.fromUserID && known->text == chat.text)
      return true;
  }
  return false;
}

// What came in meanwhile is not in the save yet.
void ChatUser::Prepared(Ref<GD_Role> found, const Action& done) {
  // Merges only the first time; later calls go straight to done. With A and B saved and B and C
  // received, the list becomes A, B, C.
  if (!user) {
    List<Ref<Chat>> received = chatManager->items;
    chatManager->items = List<Ref<Chat>>::NewEmpty();
    // Load overwrites hasNew with the saved value, so a mark set since then is put back
    // afterwards.
    bool waits = hasNew;
    Load();
    hasNew |= waits;
    for (const Ref<Chat>& chat : received) {
      if (!IsAmong(chatManager->items, *chat)) chatManager->items.Add(chat);
    }
    chatManager->Sort();
    user = std::move(found);
  }
  if (done) done();
}

// Looks only among players known on this device: oneself, friends, TempUsers, those nearby. Null
// means that the server has to be asked.
static Ref<GD_Role> FindPlayer(int uId) {
  if (uId == MainData::role->uId) return MainData::role;
  if (Ref<GD_Role> known = MainData::role->MyFriends_Ex().Get(uId)) return known;
  if (Ref<GD_Role> known = MainData::role->TempUsers.Get(uId)) return known;
  if (MainData::gpsManager) {
    for (const Ref<GD_Role>& near : MainData::gpsManager->users) {
      if (near->uId == uId) return near;
    }
  }
  return nullptr;
}

void ChatUser::Prepare(Action done, Action failed, bool isQuiet) {
  // For a known player done runs before Prepare returns.
  Ref<GD_Role> found = user ? user : FindPlayer(userID);
  if (found) return Prepared(found, done);
  Ref<ChatUser> self = this;
  AskWho(
      userID,
      [self, done, failed] {
        // By the time of the answer the player's role may be gone. That counts as a failure, like
        // an answer without the player in it.
        Ref<GD_Role> found = MainData::role ? FindPlayer(self->userID) : nullptr;
        if (found)
          self->Prepared(found, done);
        else if (failed)
          failed();
      },
      failed, isQuiet);
}

void ChatUser::PrepareSoon() {
  constexpr double kPause = 10;
  if (user || Clock::RealTime() < nextTry) return;
  // Set before asking, so a failed attempt also waits: after one at 100 seconds the next comes at
  // 110 at the earliest. Once user is set there are no more.
  nextTry = Clock::RealTime() + kPause;
  Prepare({}, {}, true);
}

bool ChatUser::PrepareNew(Action done) {
  // False means that nothing was asked and done won't be called.
  if (!user) return false;
  InstructionManager_Message::获取来自用户私信(userID, std::move(done), false);
  return true;
}

bool ChatUser::SendChat(const String& text, Action done) {
  if (!user) return false;
  Ref<ChatUser> self = this;
  // The callback holds a reference to the partner, which therefore lasts until sending is over. It
  // sorts and saves a second time, as the message was made with date 0.
  auto chat = New<Chat>(MainData::role->uId, userID, text, false, 0, [self, done] {
    self->chatManager->Sort();
    self->Save();
    if (done) done();
  });
  chat->Send();
  // Adds and saves right after Send instead of leaving it to the callback, so the message belongs
  // to the conversation from the start.
  Add(chat);
  Save();
  return true;
}

// Doesn't save. The caller does so once, after the last message of a reply.
void ChatUser::ReceiveChat(const String& codedText, int date) {
  Add(New<Chat>(userID, MainData::role->uId, codedText, true, date, nullptr));
}

// Sorts each time, because Last takes the end of the list for the newest message.
void ChatUser::Add(Ref<Chat> chat) {
  chatManager->items.Add(std::move(chat));
  chatManager->Sort();
}

// --- all of them ---

String ChatUserManager::GetPath() {
  return Concat("user", MainData::role->uId, ".sav");
}

void ChatUserManager::Load() {
  // Cleared first, so without a role the list ends up empty instead of keeping another player's
  // partners.
  items.Clear();
  if (!MainData::role) return;
  BonDocument saved = ReadSave(GetPath());
  BonArray uIds = saved.IsNone() ? BonArray(nullptr) : saved.GetBonArray("items");
  if (uIds.IsNone()) return;
  for (const BonValue& uId : uIds) {
    // Ids of zero or below and the player's own are dropped. The others come without names or
    // messages, which Prepare fetches later.
    if (uId.AsInt() <= 0 || uId.AsInt() == MainData::role->uId) continue;
    auto partner = New<ChatUser>();
    partner->userID = uId.AsInt();
    items.Add(partner);
  }
}

// The ids go out in list order, which keeps the order of the partners for the next Load.
void ChatUserManager::Save() const {
  BonArray uIds;
  for (const Ref<ChatUser>& partner : items) uIds.Add(partner->userID);
  SaveData::SaveObj(GetPath(), String(BonDocument{{"items", uIds}}.ToJsonString()));
}

void ChatUserManager::Delete() {
  // The files go first: the list is what tells which there are.
  for (const Ref<ChatUser>& partner : items) partner->Delete();
  SaveData::DeleteObj(GetPath());
  items.Clear();
}

void ChatUserManager::RefreshNewChatCount() {
  newChatCount = 0;
  // Each partner counts once, however many messages wait.
  for (const Ref<ChatUser>& partner : items) newChatCount += partner->hasNew;
}

Ref<ChatUser> ChatUserManager::GetChatUser(int userID) const {
  for (const Ref<ChatUser>& partner : items) {
    if (partner->userID == userID) return partner;
  }
  return nullptr;
}

// From 5, 7, 9 asking for 9 gives 9, 5, 7, and asking for 8 gives 8, 5, 7, 9. A partner already in
// front is returned without writing the save.
Ref<ChatUser> ChatUserManager::CreateChatUser(int userID) {
  Ref<ChatUser> partner = GetChatUser(userID);
  if (partner && items[0] == partner) return partner;
  if (partner) {
    items.Remove(partner);
  } else {
    partner = New<ChatUser>();
    partner->userID = userID;
  }
  Add(partner);
  return partner;
}

// Doesn't look for duplicates. CreateChatUser takes a known partner out before it comes here.
void ChatUserManager::Add(Ref<ChatUser> partner) {
  items.Insert(0, std::move(partner));
  Save();
}

// The partner may have been counted as new, hence the recount. The conversation's own file is left
// alone; ChatUser::Clear deletes that.
void ChatUserManager::Remove(const Ref<ChatUser>& partner) {
  items.Remove(partner);
  RefreshNewChatCount();
  Save();
}

void ChatUserManager::SendChat(int userID, const String& text) {
  // Does nothing for an unknown partner, and no message goes out to one that isn't prepared.
  if (Ref<ChatUser> partner = GetChatUser(userID)) partner->SendChat(text);
}

void ChatUserManager::ReceiveChat(int fromUserID, const String& codedText, int date) {
  CreateChatUser(fromUserID)->ReceiveChat(codedText, date);
}

}  // namespace game
