// The weddings that the player has heard of, and to which a gift was given. Kept on the device.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class GameCmdContext;
class TD_CsMsgWeddingArgs;

class WeddingListItemData : public Base_Data {
  TYPE(WeddingListItemData, Base_Data)
  FIELD(cId, int);
  FIELD(uId1, int);
  FIELD(uId2, int);
  FIELD(uName1, String);
  FIELD(uName2, String);
  FIELD(wSize, int);
  FIELD(wsTime, int);
  FIELD(weTime, int);
  FIELD(gifted, bool);  // by the player

  WeddingListItemData() = default;
  explicit WeddingListItemData(const TD_CsMsgWeddingArgs& wedding);
  void GiftDone(GameCmdContext& ctx);               // the server has taken it
  static void ShowInfo(const List<String>& texts);  // one after the other
};

class WeddingSave : public Object {
  TYPE(WeddingSave, Object)
  int uId = 0;
  List<Ref<WeddingListItemData>> infos = List<Ref<WeddingListItemData>>::NewEmpty();

  static WeddingSave* Instance();  // of the player who is signed in
  void Load(int uId);
  void Save();
  void Add(const Ref<WeddingListItemData>& entry);  // in place of an older one; saves nothing
  Ref<WeddingListItemData> Find(int cId) const;

 private:
  static inline Ref<WeddingSave> instance;
};

}  // namespace game
