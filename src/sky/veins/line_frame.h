// The frame around the map of a vein: what the player has, how far the vein is, its skills, and the sum of
// its gains.
#pragma once

#include "engine/widgets/toggle.h"
#include "sky/veins/vein_map.h"
#include "ui/boxes/tooltip.h"

namespace game {

// The sums, in columns that fold out.
class DragonVeinAddForm : public Component {
  TYPE(DragonVeinAddForm, Component)
  FIELD(dragonVeinText, Ptr<Node>);
  Ref<TD_Pet> petInfo, oldPet;
  Node& rect() { return Owner(); }

  static bool HasGains(const TD_Pet& pet);
  bool Show(const Ref<TD_Pet>& pet);  // false when the dragon has gained nothing yet
  void Hide();
};

class DragonVenationAddListItemData : public Object {
  TYPE(DragonVenationAddListItemData, Object)
  DragonVenationAddListItemData() = default;
  DragonVenationAddListItemData(String name, String value) : name(std::move(name)), value(std::move(value)) {}
  String name, value;
  Node* WriteTo(Node* seed, Node* parent) const;  // a row with two texts
};

// What a node gives and needs, and the button that unlocks it.
class DragonVeinTooltip : public Component {
  TYPE(DragonVeinTooltip, Component)
  static constexpr const char* UI_PATH = "UI/Sky/DragonVeinTooltip";
  FIELD(bubble, Ptr<Node>);
  FIELD(b, Ptr<Node>);  // the arrow
  FIELD(tip, Ptr<Text>);
  FIELD(button, Ptr<Selectable>);
  std::function<void()> onClicked;
  int buttonState = 0;
  RoutineHandle auto_;

  static DragonVeinTooltip* Show(const String& text, Vec2 anchor, float showTime, int buttonState,
                                 std::function<void()> onClicked);
  void Hide();
  ACTION(Btn_Clicked);

 private:
  void AdjustPos(Vec2 anchor);
};

class DragonVeinLineFrame : public Component {
  TYPE(DragonVeinLineFrame, Component)
  FIELD(text_金币, Ptr<Text>);
  FIELD(text_龙血丹, Ptr<Text>);
  FIELD(text_龙脉, Ptr<Text>);
  FIELD(image_血脉, Ptr<Image>);
  FIELD(text_级别, Ptr<Text>);
  FIELD(toggle_天罡, Ptr<Toggle>);
  FIELD(dragonVeinMap, Ptr<DragonVeinMap>);
  FIELD(dragonVeinAddForm, Ptr<DragonVeinAddForm>);
  FIELD(btn_收缩, Ptr<Node>);
  FIELD(btn_展开, Ptr<Node>);
  FIELD(dragonVeinText, Ptr<Node>);
  FIELD(rect, Ptr<Node>);
  Ptr<DragonVeinTooltip> lastTool;
  Ptr<Tooltip> lastTip;

  const Ref<TD_Pet>& pet() const { return _pet; }
  void SetPet(const Ref<TD_Pet>& dragon);
  void UpdateView(bool fixPos);
  void RefreshSkillList();
  static int Get龙脉数量(int mode);
  void HideTips() { Btn_收缩(); }
  void Disabled() override;
  ACTION(Btn_收缩);
  ACTION(Btn_展开);
  ACTION(Toggle_ChangeView);
  ACTION(Btn_ToolTip_金币, Node* icon);
  ACTION(Btn_ToolTip_血脉, Node* icon);
  ACTION(Btn_ToolTip_龙血丹, Node* icon);

 private:
  int Mode() const { return toggle_天罡->IsOn() ? kVein天罡 : kVein地煞; }
  void ShowHeader();
  void ShowLevel();
  void HideTooltips();
  void ShowTip(const String& text, Node* icon);
  Ref<TD_Pet> _pet;
};

}  // namespace game
