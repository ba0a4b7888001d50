// What happens to couples anywhere: shown on the main screen one by one, remembered when it concerns the
// player. Lives with the player's record (GD_Role::marryManger), and is the way to the couple's house.
#pragma once

#include "core/game.h"
#include "data/player/marriage_message.h"
#include "engine/object/collections.h"

namespace game {

class BonArray;
class BonDocument;

class MarryManger : public Object {
  TYPE(MarryManger, Object)
  MarryManger();
  List<Ref<TD_CsMsg>> msgShowList = List<Ref<TD_CsMsg>>::NewEmpty();  // waits for the marquee
  // Weddings that the player may go to, by cId plus the player's uId. Saved.
  Map<int, Ref<TD_CsMsg_Wedding>> weddingDic = Map<int, Ref<TD_CsMsg_Wedding>>::NewEmpty();
  List<Ref<TD_CsMsg>> myPOPMsgList = List<Ref<TD_CsMsg>>::NewEmpty();  // answers that the player has to read
  bool hasNewBePropose = false;

  void LoadData(const BonArray& news);
  // Sets the flags of what changed, clears none.
  void AddMsg(const BonDocument& document, bool& aboutMe, bool& msgShowListChanged, bool& weddingChange);
  Ref<TD_CsMsg> GetMsg();  // the next one for the marquee, or none
  static void KillCouple();
  void ForgetProposals();  // once the player has a partner: nobody else can be answered with yes

  void WeddingSave();
  void WeddingLoad();
  bool ClearOldWedding();  // true when one has ended
  List<Ref<TD_CsMsg_Wedding>> GetWeddingList();

  bool NeedShow婚礼列表小助手() { return GetWeddingList().Count() > 0; }
  int Need显示信息() const;  // -1 nothing, 0 a proposal, 1 agreed, 2 refused, 3 engagement ended, 4 divorced
  void Show信息();           // the oldest of them, which is then read
  static bool Enable结婚();
  static void Show婚姻UI(bool isBuild);
};

}  // namespace game
