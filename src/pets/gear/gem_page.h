// The gems of the pet screen: eight slots in a ring, and the gems that nobody wears. They are dragged from
// one to the other; a tap opens a box with all else that can be done.
#pragma once

#include <functional>

#include "data/player/gem.h"
#include "pets/screen/page.h"
#include "ui/effects/fly_effects.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"

namespace game {

class GemItem;
class PetGemItem;

class PetInfoPage_Gem : public PetInfoPage {
  TYPE(PetInfoPage_Gem, PetInfoPage)
  using Callback = std::function<void()>;
  FIELD(leftCanvasGroup, Ptr<CanvasGroup>);
  FIELD(宝石列表, Ptr<GridPageView>);
  FIELD(怪兽宝石列表, Ptr<CustomAreaView>);
  FIELD(宝石结晶, Ptr<Text>);
  FIELD(uiEffectManager, Ptr<UIEffectManager>);
  FIELD(宝石结晶图标, Ptr<Node>);
  FIELD(宝石结晶图标位置, Ptr<Node>);
  FIELD(首饰店, Ptr<Node>);

  void Show() override;
  void SetPet(const Ref<TD_Pet>& pet) override;
  void Refresh();
  List<Ref<PetGemItem>> Get怪兽宝石信息() const;
  static List<Ref<TD_Gem>> IdleGems();  // the best first
  List<Ref<GemItem>> Get空闲宝石();

  // These say whether something was sent. `onFinished` runs when the server has agreed.
  bool 装配宝石(const Ref<TD_Gem>& gem, int index, Callback onFinished);  // -1: the first free slot
  void 卸下宝石(const Ref<TD_Gem>& gem, Callback onFinished);
  void 怪兽宝石互换(const Ref<TD_Gem>& gemA, const Ref<TD_Gem>& gemB);
  bool 背包宝石和怪兽宝石互换(const Ref<TD_Gem>& gem, const Ref<TD_Gem>& petGem);
  bool 宝石升级(const Ref<TD_Gem>& gem, Callback onFinished);
  bool 宝石溶解(const Ref<TD_Gem>& gem, Callback onFinished);

  ACTION(Button_合成_Clicked);
  ACTION(Button_寻宝_Clicked);
  void GemItem_Clicked(GemItem* gemItem);
  void Add特效_飞向宝石结晶(int exp, const Node& start);

 protected:
  void ShowLeft() override { leftPad->SetWorldPosition(leftArea->WorldPosition()); }

 private:
  // Sends it; when the server has agreed, `change` repeats it here.
  void Send(const Ref<class Base_Upload>& request, std::function<void(class GameCmdContext&)> change,
            Callback onFinished);
  int FreeSlot() const;
  void Dissolve(const Ref<TD_Gem>& gem, Callback onFinished);
  ListViewItem* RowOf(const Ref<TD_Gem>& gem);
};

// The slots spread from the middle to their ring while the left half fades in.
class GemAppearEffect : public Component {
  TYPE(GemAppearEffect, Component)
  static constexpr int frameCountMax = 15;
  void Begin(CanvasGroup* group, CustomAreaView* view);
  void FixedStep() override;

 private:
  Ptr<CustomAreaView> customAreaView;
  int frameCount = 0;
};

// Takes the pet's gems off.
class GemDropHandler : public Component, public HandlesDrop {
  TYPE(GemDropHandler, Component)
  FIELD(petInfoPage_Gem, Ptr<PetInfoPage_Gem>);
  void OnDrop(PointerEvent* event) override;
};

}  // namespace game
