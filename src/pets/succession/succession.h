// One pet passes its level, talents, training and contract on to another of its class. Each can pass on once
// and inherit once.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "pets/succession/slots.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class BonDocument;
class SD_VipPrivilege;

class SuccessionUI : public FullScreenUI {
  TYPE(SuccessionUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Succession/SuccessionUI";
  FIELD(a, Ptr<SuccessionPetItemUI>);
  FIELD(b, Ptr<SuccessionPetItemUI>);
  FIELD(条件a, Ptr<Text>);  // who suits, while nobody is chosen
  FIELD(条件b, Ptr<Text>);
  FIELD(startPos, Ptr<Node>);  // where the panels of candidates come from
  FIELD(selectA, Ptr<Node>);
  FIELD(selectB, Ptr<Node>);
  FIELD(滑动框, Ptr<Node>);  // moves aside while the heir is chosen
  FIELD(圆, Ptr<Node>);      // the arrow between the two sides, which the first candidates would cover
  FIELD(gridPageA, Ptr<GridPageView>);
  FIELD(gridPageB, Ptr<GridPageView>);
  FIELD(is钻石传承, Ptr<Toggle>);
  FIELD(钻石传承, Ptr<Text>);
  FIELD(btn_传承, Ptr<Button>);

  static void ShowAsync();
  ACTION(Btn_关闭);
  ACTION(OnAClick);
  ACTION(OnBClick);
  ACTION(OnASelect, SuccessionPetGridItemUI* row);  // none: the choice was given up
  ACTION(OnBSelect, SuccessionPetGridItemUI* row);
  ACTION(OnAClose) { OnASelect(nullptr); }
  ACTION(OnBClose) { OnBSelect(nullptr); }
  ACTION(OnFB传承变化, bool isOn);
  ACTION(On传承Click);
  const Ref<SuccessionPetData>& PetA() const { return petA; }
  const Ref<SuccessionPetData>& PetB() const { return petB; }
  void SetPetA(const Ref<SuccessionPetData>& chosen);
  void SetPetB(const Ref<SuccessionPetData>& chosen);
  void FillPetB(SuccessionPetData& heir, bool isFB) const { heir.Fill(*petA->pet, isFB); }
  void Done(const BonDocument& reply);
  void Enabled() override;
  void Started() override;
  void Frame() override;

 private:
  void GiveUpHeir();
  void Send(int diamonds);
  void SlideIn(const Ptr<Node>& panel, Vec2 place);
  void SlideOut(const Ptr<Node>& panel);
  Ref<SuccessionPetData> petA, petB;
  int fb = 0;  // diamonds for the present one
  Ref<SD_VipPrivilege> vipItem;
};

}  // namespace game
