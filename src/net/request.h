// A request record, and the exchange that it goes through: sent, answered, its reply merged into the live
// records, its sender called back. Other rooms send it by Ask and Tell of net/ask.h.
#pragma once

#include <functional>

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

class GameCmdContext;
class TD_Response;

// The class's name is the route: UL_, module, area and operation.
class Base_Upload : public Base_Data {
  TYPE(Base_Upload, Base_Data)
  virtual bool NoResponse() const { return false; }
  Ref<GameCmdContext> ToCTX();
};

// Changes something, so the server must see it once, however often it is sent: it carries a number, "rid".
class Base_UploadWithRId : public Base_Upload {
  TYPE(Base_UploadWithRId, Base_Upload)
};

// What a reply orders the client to do.
class Base_Cmd : public Base_Data {
  TYPE(Base_Cmd, Base_Data)
  virtual void Exec(GameCmdContext& ctx) {}
};

class GameCmdContext : public Object {
 public:
  using Callback = std::function<void(GameCmdContext&)>;
  static void dummyCallback(GameCmdContext&) {}

  Ref<Base_Upload> ul;
  String m, a, op;
  String serialNumber;
  BonDocument p = nullptr;
  int retry = 0;  // attempts left after the current one
  BonDocument response = nullptr;
  int code = 0;  // 0 success, -1 no readable reply, otherwise the reply's own
  String error;
  Callback callback;
  Ref<TD_Response> responseData;
  bool isMode = true;
  double sendTime = 0;
  bool adjustRespose = true;
  bool dontCallbackOnError = false;
  bool dontShowError = false;
  bool isPoll = false;  // sent by a clock: if it gets lost, the next one makes up for it silently
  int uid = 0;          // whose record the reply carries; 0 is the player

  GameCmdContext();
  ~GameCmdContext() override;

  // Set on what Send returned, before the sender's own handler ends.
  Ref<GameCmdContext> DontCallbackOnError() { return dontCallbackOnError = true, this; }
  Ref<GameCmdContext> DontShowError() { return dontShowError = true, this; }
  Ref<GameCmdContext> SetUId(int id) { return uid = id, this; }

  String ToString() const;

  // Merges the reply into the live records and sets responseData.
  void GenResponseData();

 private:
  BonDocument EnsureRoleInAdjust(BonDocument adjust);
  static BonDocument EnsureDocInAdjust(BonDocument parent, const String& key);
  static void AdjustDefault(BonDocument target, const String& field, const BonValue& value);
  static void AdjustArrToDoc(BonDocument target, const String& field, const BonValue& value, const char* id);
  static void AdjustDungeon(BonDocument player, const BonValue& value);
  void AdjustRole(BonDocument adjust);
  static bool AdjustSpecial(BonDocument adjust, BonDocument player, const BonElement& element);
};

}  // namespace game
