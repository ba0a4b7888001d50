// Announcements, and requests of other players that wait for an answer. Those of the last week are kept.
#pragma once

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

enum class SystemMessageType {
  系统公告,
  玩家信息,
  拜师申请,  // wants to become the player's disciple
  收徒申请,  // wants to be the player's master
  交易所信息,
  爱心伙伴邀请通知,
  加入公会申请通知
};

class SystemMessage : public Object {
  TYPE(SystemMessage, Object)
  bool isNew = false;
  int date = 0;
  SystemMessageType type = SystemMessageType::系统公告;
  String text;
  int uid = 0, sid = 0;  // of a future master or disciple
  int uIds = 0;          // who wants to join the guild
  int id = 0;            // of an invitation

  void Load(const BonDocument& document);
  BonDocument GetData() const;
  bool NeedSave() const;
  bool IsQuestion() const;  // somebody waits for the answer
};

class SystemMessageManager : public Object {
  TYPE(SystemMessageManager, Object)
  int newCount = 0;
  List<Ref<SystemMessage>> items = List<Ref<SystemMessage>>::NewEmpty();  // the newest first
  void Load();
  void Save();
  void RefreshNewChatCount();
  void Receive(const BonDocument& document);  // then recount and save
  void Remove(const Ref<SystemMessage>& message);
  // A question was answered elsewhere. `about`: the invitation's id, or the asking player's; or kAll.
  static constexpr int kAll = 0;
  void Settle(SystemMessageType question, int about = kAll);
  void Read(const Ref<SystemMessage>& message);
  void Delete();

 private:
  static String GetPath();
  bool IsKnown(const SystemMessage& message) const;
  void 排序();
};

}  // namespace game
