// The page of a pet's six talents. Levels are won at once and sent in one request; a better grade is won
// in a box of its own.
#pragma once

#include "pets/screen/predicting_page.h"
#include "pets/talents/talent_info.h"

namespace engine {
class Button;
}

namespace game {

class PetInfoPage_Tianfu : public PredictingPage {
  TYPE(PetInfoPage_Tianfu, PetInfoPage)
  FIELD(生命, Ptr<GiftInfoUI>);
  FIELD(攻击, Ptr<GiftInfoUI>);
  FIELD(普防, Ptr<GiftInfoUI>);
  FIELD(绝攻, Ptr<GiftInfoUI>);
  FIELD(绝防, Ptr<GiftInfoUI>);
  FIELD(法防, Ptr<GiftInfoUI>);
  FIELD(当前天赋, Ptr<GiftInfoUI>);
  FIELD(升级, Ptr<Button>);
  FIELD(强化, Ptr<Button>);
  FIELD(强化条件, Ptr<Text>);
  TD_Pet::GiftType 当前天赋类型 = TD_Pet::GiftType::生命;

  void SetPet(const Ref<TD_Pet>& shown) override;
  void Refresh();
  void Refresh当前天赋信息();
  ACTION(Gift_Clicked, int grifIndex);
  ACTION(Button_升级_Clicked);
  void 执行升级();
  ACTION(Button_强化_Clicked);
  void 执行强化();
  void Try上传升级信息(std::function<void()> finished = {}, bool isModal = true);
  void Disabled() override;

 protected:
  void SendPending() override { Try上传升级信息({}, false); }
  void Reapply(const BonValue& purse, int64_t cost) override;
  void ClearPending() override;

 private:
  Ref<RE_PetGift_petGift> 升级信息;  // the pending levels
  int times = 0;                     // how many they are
};

}  // namespace game
