// The page that shows what a pet is worth, and feeds it: a tap raises it a level, a held finger one after the
// other. Meals are eaten at once and sent in one request.
#pragma once

#include "pets/screen/predicting_page.h"
#include "ui/effects/fly_effects.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_skills.h"

namespace engine {
class Toggle;
}

namespace game {

class PetInfoPage_Detail : public PredictingPage {
  TYPE(PetInfoPage_Detail, PetInfoPage)
  FIELD(喂食, Ptr<Node>);
  FIELD(饭量, Ptr<Text>);
  FIELD(经验条_里, Ptr<Image>);  // what the next step would bring in this level
  FIELD(经验条, Ptr<Image>);
  FIELD(经验条_外, Ptr<Image>);  // and in the one after it
  FIELD(经验值, Ptr<Text>);
  FIELD(page_基本信息, Ptr<Node>);
  FIELD(page_详细信息, Ptr<Node>);
  FIELD(page_被动技能, Ptr<Node>);
  FIELD(标签_基本信息, Ptr<Toggle>);
  FIELD(标签_详细信息, Ptr<Toggle>);
  FIELD(标签_被动技能, Ptr<Toggle>);
  FIELD(基本信息, Ptr<PetFightInfoUI>);
  FIELD(绝招说明, Ptr<SkillInfoUI>);
  FIELD(详细信息, Ptr<PetFightInfoUI>);
  FIELD(被动技能列表, Ptr<BeidongSkillListView>);
  FIELD(uiEffectManager, Ptr<UIEffectManager>);
  FIELD(粮食图标, Ptr<Node>);
  FIELD(粮食图标位置, Ptr<Node>);
  FIELD(starLevelNew, Ptr<StarLevelNew>);
  FIELD(obj_橙怪进化, Ptr<Node>);
  FIELD(sel_橙怪进化, Ptr<Selectable>);
  FIELD(levelEffSeed, Ptr<Node>);
  FIELD(effTrs, Ptr<Node>);

  void SetPet(const Ref<TD_Pet>& shown) override;
  void Refresh();
  void Refresh经验();
  ACTION(Refresh_基本信息, bool isOn) { page_基本信息->SetActive(isOn); }
  ACTION(Refresh_详细信息, bool isOn) { page_详细信息->SetActive(isOn); }
  ACTION(Refresh_被动技能, bool isOn) { page_被动技能->SetActive(isOn); }

  ACTION(OnUpDownDown);
  ACTION(OnUpDownUP);
  int 可以喂食X次();  // the meals of the next step; below 1, and a notice, when there can be none
  bool 可以喂食();    // a single meal
  int 喂食所需食物数量() const;
  void 喂食计算和动画(int meals);
  void Try上传喂食信息(std::function<void()> finished = {}, bool isModal = true);
  ACTION(Button_升星_Clicked);
  ACTION(Button_橙怪进化_Clicked);
  void CreateUpEff();

  void FixedStep() override;
  void Disabled() override;

 protected:
  void SendPending() override { Try上传喂食信息({}, false); }
  void Reapply(const BonValue& purse, int64_t cost) override;
  void ClearPending() override;

 private:
  static Routine FeedWhileHeld(Ptr<PetInfoPage_Detail> self);
  void RefreshAll();
  int colorTimer = 0;
  static constexpr int colorTimer_Max = 15;
  bool colorDir = false;
  int feedCount = 0;                    // pending meals
  int fedLevel = 0, fedExperience = 0;  // the pet after them
  bool hasLevelup = false;
  RoutineHandle c;
  bool clicked = false;
};

}  // namespace game
