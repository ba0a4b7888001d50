// A page with client-side prediction: what the player does is shown at once, and pending until one request
// sends it all, when he rests or turns to something else. Answers that don't know of it yet bring the pet and
// the purse as they were: it is reapplied on top of them. Once the server refuses a request, what was done
// since is discarded.
//
//   MainData::role->goodsNum -= food;  // a meal is shown,
//   pet->喂食(...);
//   ++feedCount;                       // is pending,
//   pendingCost += food;
//   SendSoon();                        // and will be sent by SendPending()
#pragma once

#include "net/request.h"
#include "pets/screen/page.h"

namespace game {

class PredictingPage : public PetInfoPage {
 public:
  void Created() override;

 protected:
  virtual void SendPending() = 0;  // while the player goes on
  virtual void Reapply(const BonValue& purse, int64_t cost) = 0;
  virtual void ClearPending() { pendingCost = 0; }  // it was sent, or is discarded
  void SendSoon();
  void Send(const Ref<Base_Upload>& request, std::function<void()> done, bool isModal);
  int64_t pendingCost = 0;

 private:
  void OnAnswer(GameCmdContext& ctx);
  static Routine SendRested(Ptr<PredictingPage> self);
  RoutineHandle rest;
  int64_t sentCost = 0;  // not answered yet
};

}  // namespace game
