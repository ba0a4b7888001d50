// The soul contract between the player and a pet: each level gives the pet life, for soul points.
#pragma once

#include "pets/screen/page.h"

namespace engine {
class Button;
}

namespace game {

class SD_Contract;

class PetInfoPage_Contract : public PetInfoPage {
  TYPE(PetInfoPage_Contract, PetInfoPage)
  FIELD(传承情况, Ptr<Text>);
  FIELD(契约名称, Ptr<Text>);
  FIELD(page正常, Ptr<Node>);  // there is a next level
  FIELD(page顶级, Ptr<Node>);
  FIELD(当前契约_正常, Ptr<Text>);
  FIELD(下级契约_正常, Ptr<Text>);
  FIELD(增加生命_正常, Ptr<Text>);
  FIELD(当前生命_正常, Ptr<Text>);
  FIELD(下级生命_正常, Ptr<Text>);
  FIELD(info_正常, Ptr<Text>);
  FIELD(当前契约_顶级, Ptr<Text>);
  FIELD(当前生命_顶级, Ptr<Text>);
  FIELD(契约背光, Ptr<CanvasGroup>);  // turns, and shines once there is a contract
  FIELD(升级按钮, Ptr<Button>);
  FIELD(obj_冥想按钮, Ptr<Node>);

  void Show() override;
  void Hide() override;
  void SetPet(const Ref<TD_Pet>& shown) override;
  void Refresh();
  ACTION(Button_Clicked);
  ACTION(Btn_冥想);
  ACTION(Remove契约特效) { Tween::Stop(std::exchange(契约特效, {})); }
  void FixedStep() override;
  void Destroyed() override { Remove契约特效(); }

 private:
  void Glow(float alpha, float seconds);
  void ShowNext(const SD_Contract& now, const SD_Contract& next);
  TweenHandle 契约特效;
};

}  // namespace game
