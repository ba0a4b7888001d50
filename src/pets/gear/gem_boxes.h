// What can be done with one gem: a free one, or one that the pet wears.
#pragma once

#include <functional>

#include "pets/gear/gem_info.h"
#include "ui/effects/fly_effects.h"

namespace game {

class PetInfoPage_Gem;

// The part that both boxes share: display, upgrade, dissolving and closing. The panel must carry a
// GemBox or a class derived from it, because Open looks it up by this type.
class GemBox : public Component {
  TYPE(GemBox, Component)
  using Callback = std::function<void()>;
  FIELD(内容, Ptr<Node>);  // as high as the effects need
  FIELD(效果列表, Ptr<Node>);
  // One effect line; its height times the number of effects gives the height wanted for the list.
  FIELD(效果项, Ptr<Node>);
  FIELD(宝石信息, Ptr<GemInfoUI>);
  FIELD(宝石结晶, Ptr<Text>);
  FIELD(宝石持有, Ptr<Text>);
  FIELD(uiEffectManager, Ptr<UIEffectManager>);
  FIELD(宝石结晶图标, Ptr<Node>);
  FIELD(宝石结晶图标位置, Ptr<Node>);
  FIELD(宝石图标位置, Ptr<Node>);

  void SetData(PetInfoPage_Gem* page, const Ref<TD_Gem>& gem, Callback onClosed);
  void Refresh();
  ACTION(Button_升级_Clicked);
  ACTION(Button_溶解_Clicked);
  ACTION(Close);

 protected:
  static void Open(const char* path, PetInfoPage_Gem* page, const Ref<TD_Gem>& gem, Callback onClosed);
  // Passed to the page as the callback of a change that leaves the box without a purpose, so it
  // closes only when that change has gone through.
  Callback Closing();
  Ptr<PetInfoPage_Gem> petInfoPage_Gem;
  Ref<TD_Gem> gem;

 private:
  void PlayLevelUp();
  // Runs at most once; Close empties it.
  Callback onClosed;
};

class GemInfoBox : public GemBox {
  TYPE(GemInfoBox, GemBox)
  static void Show(PetInfoPage_Gem* page, const Ref<TD_Gem>& gem, Callback onClosed) {
    Open("UI/PetInfo/GemInfoBox", page, gem, std::move(onClosed));
  }
  ACTION(Button_装配_Clicked);
};

class PetGemInfoBox : public GemBox {
  TYPE(PetGemInfoBox, GemBox)
  static void Show(PetInfoPage_Gem* page, const Ref<TD_Gem>& gem, Callback onClosed) {
    Open("UI/PetInfo/PetGemInfoBox", page, gem, std::move(onClosed));
  }
  ACTION(Button_卸下_Clicked);
};

}  // namespace game
