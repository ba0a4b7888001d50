// How long and how fast a pet is to grow in the foster house, and what came of it.
#pragma once

#include <functional>

#include "data/player/guild.h"
#include "data/player/pet.h"
#include "engine/draw/text.h"
#include "pets/growth/exp_effect.h"
#include "ui/pets/pet_info.h"
#include "ui/widgets/bars.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GameCmdContext;

// Pets stay below the player's level.
bool CanGrow(const TD_Pet& pet);
bool MayGrow(const TD_Pet& pet);  // tells the player why not

class GuildActPetConfigUI : public Component {
  TYPE(GuildActPetConfigUI, Component)
  static constexpr const char* UI_PATH = "UI/Guild/GuildActPetConfigUI";
  using Complete = std::function<void(GameCmdContext&)>;
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(饲养花费选择, List<Ptr<ContentSwitcherUI>>);
  FIELD(钻石饲养花费, List<Ptr<Text>>);
  FIELD(每小时获得经验, Ptr<Text>);
  FIELD(经验值, Ptr<Text>);
  FIELD(经验条, Ptr<ScrollBarUI>);
  FIELD(寄养按钮2, Ptr<Node>);
  FIELD(寄养按钮3, Ptr<Node>);
  int 经验倍数 = 1;

  static void Show(const Ref<TD_Pet>& pet, int pos, Complete onComplete, std::function<void()> onClose);
  ACTION(Toggle_经验倍数选择, int times);
  ACTION(Btn_寄养4小时) { Foster(4); }
  ACTION(Btn_寄养8小时) { Foster(8); }
  ACTION(Btn_寄养12小时) { Foster(12); }
  ACTION(Btn_关闭);
  void Started() override;

 private:
  static int LongestTime();
  int Price(int hours) const;
  void Foster(int hours);
  Ref<TD_Pet> pet;
  int pos = 0;
  Complete onComplete;
  std::function<void()> onClose;
};

// A pet as it was at some moment.
struct GuildActPetGetExpData {
  explicit GuildActPetGetExpData(int mypId);
  Ref<TD_Pet> pet;
  PetExpEffectData growth;
};

class GuildActPetGetExpUI : public Component {
  TYPE(GuildActPetGetExpUI, Component)
  static constexpr const char* UI_PATH = "UI/Guild/GuildActPetGetExpUI";
  FIELD(petExp, Ptr<PetExpEffect>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(获得经验, Ptr<Text>);
  static void Show(const GuildActPetGetExpData& before, const GuildActPetGetExpData& now, int index,
                   const TD_GuildActPetDetail& td);
  ACTION(Btn_继续寄养);
  ACTION(Btn_领回怪兽);

 private:
  Ref<TD_Pet> pet;
  int index = 0;
};

}  // namespace game
