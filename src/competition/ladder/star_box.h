// One large box that flies out of an icon and gives its rewards one by one, a tap for each.
#pragma once

#include "competition/ladder/star_boxes.h"
#include "core/random.h"

namespace game {

class LadderStarRewardPetData;
class PetFragmentData;
class PetFragmentInfoUI;
class PetInfoUI;
class SD_Pet;

class LadderStarReward : public Component {
  TYPE(LadderStarReward, Component)
  FIELD(blackBoard, Ptr<Node>);
  FIELD(anime, Ptr<ContentSwitcherUI>);  // the box, closed and open
  FIELD(宝箱图标, Ptr<Node>);
  FIELD(特效, Ptr<Node>);  // glows, for the rarities from 1
  FIELD(爆炸, Ptr<Node>);  // bursts, for those from 4
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petTrs, Ptr<Node>);
  FIELD(宠物面板, Ptr<Node>);
  FIELD(碎片面板, Ptr<Node>);
  FIELD(宠物数量, Ptr<Text>);
  FIELD(碎片数量, Ptr<Text>);
  FIELD(petFragmentTrs, Ptr<Node>);
  FIELD(fragmentUI, Ptr<PetFragmentInfoUI>);
  FIELD(petIsNew, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(rewardText, Ptr<Text>);
  FIELD(奖励面板, Ptr<Node>);
  Ptr<Node> petEff, petEffBomb;  // those in use
  Ptr<Node> boxIcon;
  std::function<void()> onComplete;
  List<String> datas;  // still in the box
  bool first = true, hasAnim = false;

  // The same elements in a random order, in which the first one always comes last.
  template <class T>
  static List<T> RandomSortList(const List<T>& list) {
    auto sorted = List<T>::NewEmpty();
    for (const T& element : list) sorted.Insert(Random::Below(sorted.Count()), element);
    return sorted;
  }
  static void Show(const BonDocument& reply, Node* boxIcon, std::function<void()> onComplete);
  void Init(const BonDocument& reply, Node* boxIcon, std::function<void()> onComplete);
  void GetReward(const String& reward);
  void IsPet(const LadderStarRewardPetData& won);
  void IsPetFragment(const Ref<PetFragmentData>& won);  // none: universal ones
  void Destroyed() override;
  ACTION(Btn_OnClick);

 private:
  void HidePanels();
  void BoxAnim();
  void PetAnim(int rare);
  void Present(const Ptr<Node>& panel, Node* what, std::function<void()> then = {});
};

}  // namespace game
