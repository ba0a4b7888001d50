// The smithy: new artifacts from gold and materials, or from diamonds where materials are missing.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "data/seeds/artifacts.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/toggle.h"
#include "shop/bag/stuff_info.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class Forge : public Component {
  TYPE(Forge, Component)
  FIELD(text_Title, Ptr<Text>);
  FIELD(obj_forgeListItemSeed, Ptr<Node>);
  FIELD(trs_itemParent, Ptr<Node>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(textEx_名字, Ptr<Text>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);
  FIELD(textEx_锻造等级, Ptr<Text>);
  FIELD(textEx_消耗金币, Ptr<Text>);
  FIELD(stuffInfoUIs, List<Ptr<StuffInfoUI>>);
  FIELD(textEx_材料数量, List<Ptr<Text>>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // with the second button, and without it
  FIELD(button_立即锻造, Ptr<Button>);
  std::function<void()> action;  // after each new artifact
  Ref<SD_ArtifactForge> curForgeSeed;
  bool forgeOk = false;  // all materials are there
  int resNumNeed = 0;    // pieces that are missing

  static void Show(std::function<void()> action);
  static int NeedLevel(int idx);  // of the player, for a pet's idx-th artifact
  static int Get无主神器个数();
  static int GoldFor(const SD_ArtifactForge& seed);
  void ClickedArtifact(const Ref<SD_ArtifactForge>& seed);  // none: the current one again
  ACTION(Btn_关闭);
  ACTION(Btn_锻造);
  ACTION(Btn_立即锻造);
  void Enabled() override { ClickedArtifact(nullptr); }  // back from the shop, with more gold
  void Started() override;

 private:
  int NeedGold() const { return GoldFor(*curForgeSeed); }
  void SetItem(size_t slot, int stuff, int needed);
  bool CheckArtifactsBag() const;  // if not, tells the player what is missing
  void Make(bool withDiamonds);
};

class ForgeListItem : public Component {
  TYPE(ForgeListItem, Component)
  FIELD(_parent, Ptr<Forge>);
  FIELD(textEx_名字, Ptr<Text>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);
  void SetData(const Ref<SD_ArtifactForge>& seed);
  ACTION(Clicked);  // whenever its toggle changes

 private:
  Ref<SD_ArtifactForge> data;
};

// Presents one artifact.
class Forge_ArtifactAnim : public Component {
  TYPE(Forge_ArtifactAnim, Component)
  FIELD(imgaeGroupUI, Ptr<ImageGroupUI>);
  FIELD(text_Name, Ptr<Text>);
  static void Show(int artId, std::function<void()> onComplete);
  ACTION(Btn_关闭);

 private:
  std::function<void()> onComplete;
};

}  // namespace game
