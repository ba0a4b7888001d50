// The menu of a tapped building: its name and a line about its state above it, and a row of commands at the
// lower right of the screen. There is one at most.
#pragma once

#include <functional>
#include <vector>

#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "engine/tween/tween.h"
#include "village/menu/pop_menu_button.h"

namespace game {

enum class PopMneuButtonNumType { 金币, 钻石, 无 };  // the picture beside a number

class PopMenu : public Component {
  TYPE(PopMenu, Component)
  static constexpr float buttonSize = 120, buttonSpace = 5;
  FIELD(trsUI, Ptr<Node>);
  FIELD(textName, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(trsButtonGroup, Ptr<Node>);
  FIELD_SET(colorNormal, Colour{}, Colour);
  FIELD_SET(colorRed, Colour::FromRgba(0xff6a5aff), Colour);
  FIELD_SET(color建筑闪烁绿, Colour::FromRgba(0xc4ffb4ff), Colour);
  FIELD_SET(color建筑闪烁红, Colour::FromRgba(0xff9a8cff), Colour);
  Colour colorBuildingSkin;  // of the building, while its menu is open

  static inline Ptr<PopMenu> instance;
  static inline bool isEditing = false;
  Ptr<Node> activatedBuilding;
  std::vector<Ref<PopMenuButton>> dataSource;  // left to right; none is left out
  bool closeWhenSpaceClicked = false;
  bool isHeldOpen = false;  // by a lesson, whatever it was opened with
  std::function<void()> callback_OnClosed;

  static Node* Show(Node* activatedBuilding, std::vector<Ref<PopMenuButton>> dataSource,
                    bool closeWhenSpaceClicked, std::function<void()> callback_OnClosed, bool isEditing);
  static void Hide(bool 斩立决);  // at once, and without the callback
  static bool isPopmenuCatchMe(const Node* building);
  // It has stood there for a while. What is being placed, raised or moved takes longer, since a finger last
  // carried it.
  static bool IsForgotten();
  static void CloseForgotten();
  static void AddButton(Ref<PopMenuButton> newButton);
  static void RemoveButton(PopMenuButtonName name);
  void SetButtons(std::vector<Ref<PopMenuButton>> buttons);  // those that are there already stay

  // Of a button that is not there they change nothing.
  void SetButtonText(PopMenuButtonName name, const String& text);
  void SetButtonNum(PopMenuButtonName name, const String& text, PopMneuButtonNumType numType);
  void SetButtonNum(PopMenuButtonName name, const String& text, PopMneuButtonNumType numType, Colour color);
  void SetText(const String& text) { textInfo->SetText(text); }
  void SetTitle(const String& text) { textName->SetText(text); }

  void LateFrame() override;

 private:
  void BuildRow(const std::vector<Ref<PopMenuButton>>& before = {});  // what a finger may still aim at
  void Rise();
  void FollowBuilding();
  void Pulse(bool on);
  void Bounce();
  bool IsOtherWidgetUsed() const;
  double openedAt = 0, carriedAt = 0;
};

}  // namespace game
