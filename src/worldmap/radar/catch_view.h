// A wild pet up close: catch it by hand or with a ball, or let it go.
#pragma once

#include <functional>

#include "data/player/catching.h"
#include "engine/draw/text.h"
#include "engine/sound/sound.h"
#include "ui/pets/pet_info.h"

namespace game {

class GameCmdContext;

class PetInfoView : public Component {
  TYPE(PetInfoView, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(trsNew, Ptr<Node>);
  FIELD(textBallNum, Ptr<Text>);
  FIELD(sound_抓到怪, Ref<AudioClip>);
  FIELD(sound_放弃或失败, Ref<AudioClip>);
  FIELD(text距离, Ptr<Text>);
  FIELD(text捕捉几率, Ptr<Text>);
  FIELD(信息面板, Ptr<Node>);
  FIELD(怪兽父节点, Ptr<Node>);
  FIELD(petShower2, Ptr<PetShower2>);
  Ref<TD_CatchSearchPet> data;

  void Show(const Ref<TD_CatchSearchPet>& data, Vec2 pointPosition, std::function<void()> callback_Closed);
  static int Get距离(const TD_CatchSearchPet& each);  // metres
  ACTION(精灵球捕捉);
  ACTION(徒手捕捉);
  ACTION(放弃捕捉);
  ACTION(Btn_购买精灵球);
  void 捕捉成功();  // another way to show a catch: the pet flies into the bag
  void Enabled() override;

 private:
  void Catch(bool withBall);
  void GetPet(GameCmdContext& gct);
  void 捕捉失败();
  void FlyIntoBag();
  void Close();
  std::function<void()> callback_Closed;
  Vec2 home;  // where the picture belongs
  bool hasHome = false;
};

}  // namespace game
