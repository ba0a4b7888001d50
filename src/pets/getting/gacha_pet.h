// The windows that greet a new pet, or fragments of one. Whatever brings a pet opens the first:
//
//   GachaPet::Show(ctx, [] { ... });   // "newPets" of a reply; then the rest of the story
#pragma once

#include <functional>

#include "pets/getting/fragment_info.h"
#include "pets/getting/won.h"
#include "ui/pets/pet_info.h"

namespace game {

class GameCmdContext;
class TD_Pet;

// Its close button comes once the window has faded in.
class GachaWindow : public Component {
  TYPE(GachaWindow, Component)
  FIELD(关闭按钮, Ptr<Node>);
  FIELD(数量, Ptr<Text>);
  void Frame() override;

 protected:
  void ShowCount(const char* text, int count);  // only above 1
};

class GachaPet : public GachaWindow {
  TYPE(GachaPet, GachaWindow)
  using Callback = std::function<void()>;
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(shower, Ptr<PetShower2>);
  FIELD(isNew, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);      // by rarity
  FIELD(switcher爆点, Ptr<ContentSwitcherUI>);  // only for the rarest
  FIELD(mine_缩放节点, Ptr<Node>);

  static void Show(const Ref<LadderStarRewardPetData>& data, Callback onComplete);
  // False when the reply brings no pet.
  static bool Show(GameCmdContext& ctx, Callback onComplete);
  void SetData(const Ref<LadderStarRewardPetData>& data, Callback onComplete);
  void Refesh();
  ACTION(Close);

 private:
  Ref<TD_Pet> pet;
  Ref<LadderStarRewardPetData> data;
  Callback onComplete;
};

class GachaPetFragment : public GachaWindow {
  TYPE(GachaPetFragment, GachaWindow)
  FIELD(petFragmentInfoUI, Ptr<PetFragmentInfoUI>);
  FIELD(万能, Ptr<Node>);  // the picture of universal fragments, which have no pet
  static void Show(const Ref<PetFragmentData>& data);  // none: universal fragments
  void SetData(const Ref<PetFragmentData>& data);
  void Refesh();
  ACTION(Close);

 private:
  Ref<TD_PetFragment> petFragment;
};

}  // namespace game
