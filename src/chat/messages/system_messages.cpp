/*
 * Turns system messages from documents into objects and back, and keeps the player's list of them
 * in a file named after the uId. Load and Receive both build a message with SystemMessage::Load,
 * drop a repeated mentorship request and sort the list. The methods that change the list differ in
 * what they finish: Receive leaves counting and saving to the caller, Remove recounts only, and
 * Settle does both. newCount is derived from the isNew flags and has to be refreshed after they
 * change.
 */
#include "chat/messages/system_messages.h"

#include <algorithm>

#include "core/calendar.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"

namespace game {

REGISTER(SystemMessage, "SystemMessage")
REGISTER(SystemMessageManager, "SystemMessageManager")

using Type = SystemMessageType;

void SystemMessage::Load(const BonDocument& document) {
  // Saved messages come back as read. Receive uses this method too, so it must set the flag after
  // the call.
  isNew = false;
  date = document.GetInt("dateline");
  type = Type(document.GetInt("showType"));
  text = document.GetString("message");
  BonValue param = document["param"];
  // The key's last letter tells the sides apart: A is the disciple, M the master. The param is
  // read only for the four types that are questions.
  bool fromDisciple = type == Type::拜师申请, fromMaster = type == Type::收徒申请;
  if (fromDisciple || fromMaster) {
    uid = param[fromDisciple ? "uIdA" : "uIdM"].AsInt();
    sid = param[fromDisciple ? "sIdA" : "sIdM"].AsInt();
  }
  if (type == Type::爱心伙伴邀请通知) id = param["id"].AsInt();
  if (type == Type::加入公会申请通知) uIds = param["uIds"].AsInt();
}

// Mirrors Load: a field or key added there has to be written here too, or it is lost at the next
// start. isNew is not written.
BonDocument SystemMessage::GetData() const {
  BonDocument document{{"dateline", date}, {"showType", int(type)}, {"message", text}};
  if (type == Type::拜师申请) document.Set("param", BonDocument{{"uIdA", uid}, {"sIdA", sid}});
  if (type == Type::收徒申请) document.Set("param", BonDocument{{"uIdM", uid}, {"sIdM", sid}});
  if (type == Type::爱心伙伴邀请通知) document.Set("param", BonDocument{{"id", id}});
  if (type == Type::加入公会申请通知) document.Set("param", BonDocument{{"uIds", uIds}});
  return document;
}

bool SystemMessage::NeedSave() const {
  // Widened to 64 bits so that an extreme date can't overflow the subtraction. A message exactly a
  // week old is still kept, and so is one dated in the future.
  return int64_t(MainData::ServerTimeInt()) - date <= kWeek;
}

// The rows show their agree and refuse buttons by this list, so a new type here also needs its
// case in the row's click handlers.
bool SystemMessage::IsQuestion() const {
  constexpr Type kQuestions[] = {Type::拜师申请, Type::收徒申请, Type::爱心伙伴邀请通知,
                                 Type::加入公会申请通知};
  return std::ranges::find(kQuestions, type) != std::end(kQuestions);
}

String SystemMessageManager::GetPath() {
  return Concat("sysmsg_", MainData::role->uId, ".sav");
}

// One request of a player is enough.
bool SystemMessageManager::IsKnown(const SystemMessage& message) const {
  // Other types may repeat: two announcements, or two applications to the guild, are both kept.
  if (message.type != Type::拜师申请 && message.type != Type::收徒申请) return false;
  for (const Ref<SystemMessage>& known : items) {
    if (known->type == message.type && known->uid == message.uid) return true;
  }
  return false;
}

void SystemMessageManager::Load() {
  if (!MainData::role) return;
  String text = SaveData::LoadObj<String>(GetPath());
  if (text.IsEmpty()) return;
  try {
    for (const BonValue& each : BonArray::FromJsonString(text.view())) {
      auto message = New<SystemMessage>();
      message->Load(each.AsBonDocument());
      if (!IsKnown(*message)) items.Add(message);
    }
  } catch (const BonException&) {  // a damaged file holds nothing
    // The failure can come in the middle, after some messages were added; they are dropped as
    // well.
    items.Clear();
  }
  排序();
}

void SystemMessageManager::Save() {
  BonArray kept;
  for (const Ref<SystemMessage>& message : items) {
    // Older messages are only left out of the file; they stay in the list until the next load.
    if (message->NeedSave()) kept.Add(message->GetData());
  }
  SaveData::SaveObj(GetPath(), String(kept.ToJsonString()));
}

void SystemMessageManager::排序() {
  items.Sort([](const auto& a, const auto& b) { return a->date > b->date; });
}

void SystemMessageManager::RefreshNewChatCount() {
  newCount = 0;
  for (const Ref<SystemMessage>& message : items) newCount += message->isNew;
}

void SystemMessageManager::Receive(const BonDocument& document) {
  auto message = New<SystemMessage>();
  message->Load(document);
  message->isNew = true;
  // A repeated request is dropped whole: the older one keeps its date and isn't marked as new
  // again.
  if (!IsKnown(*message)) items.Insert(0, message);
  排序();
}

void SystemMessageManager::Remove(const Ref<SystemMessage>& message) {
  items.Remove(message);
  RefreshNewChatCount();
}

void SystemMessageManager::Settle(Type question, int about) {
  const int before = items.Count();
  // Runs backwards because RemoveAt moves the later messages down, and a forward loop would skip
  // the one after each removal.
  for (int i = items.Count() - 1; i >= 0; --i) {
    const SystemMessage& message = *items[i];
    // What `about` is compared with depends on the question: 5 means invitation 5 for a couple,
    // applicant 5 for a guild, and player 5 for mentorship. As kAll is 0, passing 0 removes every
    // message of that type.
    int subject = question == Type::爱心伙伴邀请通知   ? message.id
                  : question == Type::加入公会申请通知 ? message.uIds
                                                       : message.uid;
    if (message.type == question && (about == kAll || subject == about)) items.RemoveAt(i);
  }
  // Nothing was removed, so the count still holds and the file need not be written.
  if (items.Count() == before) return;
  RefreshNewChatCount();
  Save();
}

void SystemMessageManager::Read(const Ref<SystemMessage>& message) {
  message->isNew = false;
  // No save is needed, because the file doesn't hold isNew.
  RefreshNewChatCount();
}

void SystemMessageManager::Delete() {
  SaveData::DeleteObj(GetPath());
  items.Clear();
  RefreshNewChatCount();
}

}  // namespace game
