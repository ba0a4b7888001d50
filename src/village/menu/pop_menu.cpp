/*
 * Runs the one menu that can be open over a building: a title that follows the building and a row
 * of buttons at the lower right. Show closes the old menu, fills the new one and starts its
 * animations; from then on LateFrame moves the title each frame and decides whether a tap or
 * another widget ends the menu. Hide takes it down. The static `instance` is the open menu or
 * null, and dataSource lists its commands in the same order as the button nodes, which BuildRow
 * restores after each change.
 */
#include "village/menu/pop_menu.h"

#include "core/main_data.h"
#include "data/seeds/building_type.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/input/input.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "engine/widgets/button.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/part.h"
#include "ui/widgets/small_widgets.h"
#include "village/buildings/building_logic.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/hud.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(PopMenu, "PopMenu")

static constexpr const char* kPulse = "changeSkinColor";
static constexpr float kTitleTime = 0.6f;  // the title pops in; until then no tap closes the menu

Node* PopMenu::Show(Node* building, std::vector<Ref<PopMenuButton>> buttons, bool closeWhenSpaceClicked,
                    std::function<void()> onClosed, bool editing) {
  // There is one menu at a time, so the old one goes first, with its close callback. It is gone
  // even if the new panel cannot be made and null is returned.
  Hide(false);
  Node* panel = UIManager::AddUI("Village/PopMenu");
  auto* menu = panel ? panel->Get<PopMenu>() : nullptr;
  if (!menu) return nullptr;
  instance = menu;
  isEditing = editing;
  menu->activatedBuilding = building;
  menu->dataSource = std::move(buttons);
  menu->closeWhenSpaceClicked = closeWhenSpaceClicked;
  menu->callback_OnClosed = std::move(onClosed);
  menu->openedAt = menu->carriedAt = Clock::RealTime();
  menu->textName->SetText(
      MainData::GetIdentifyName(std::abs(building->Get<BuildingLogic>()->buildingInfo->bId)));
  menu->textInfo->SetText("");
  menu->FollowBuilding();
  menu->BuildRow();
  // Comes after BuildRow, which makes the buttons and sets the places they rise to.
  menu->Rise();
  menu->Pulse(true);
  menu->Bounce();
  UIManager::PopView(menu->trsUI.Get(), UIManager::PopHideViewType::缩放变换小变大, {}, kTitleTime);
  if (VillageHud* hud = FarmWorldView::instance->menuView.Get()) hud->自定义按钮隐藏();
  return panel;
}

bool PopMenu::isPopmenuCatchMe(const Node* building) {
  return instance && instance->activatedBuilding == building;
}

bool PopMenu::IsForgotten() {
  constexpr double kWhile = 10, kLong = 60;
  if (!instance) return false;
  auto* mover = Effect_BuildingMove::GetMover();
  bool isInUse = Effect_BuildingCreate::GetCreator() || Effect_BuildingLvUp::GetLevelup() ||
                 (mover && mover->activatedBuilding && !mover->IsWhereItWas());
  double now = Clock::RealTime();
  // A menu opened at 100 is forgotten after 110. While something is being placed, the last
  // carrying counts instead: carried until 150, it is forgotten after 210.
  return isInUse ? now - instance->carriedAt > kLong : now - instance->openedAt > kWhile;
}

// As a tap on the ground does; but what is being placed or raised gives way, too.
void PopMenu::CloseForgotten() {
  if (!IsForgotten()) return;
  Effect_BuildingCreate::CreateCancel(false);
  Effect_BuildingLvUp::LevelupCancel(false);
  Effect_BuildingMove::PutDown();
}

void PopMenu::AddButton(Ref<PopMenuButton> newButton) {
  // A menu must be open here, as also for RemoveButton.
  instance->dataSource.push_back(std::move(newButton));
  instance->BuildRow();
}

void PopMenu::RemoveButton(PopMenuButtonName name) {
  auto& buttons = instance->dataSource;
  auto found =
      std::find_if(buttons.begin(), buttons.end(), [&](auto& button) { return button->name == name; });
  if (found == buttons.end()) return;
  buttons.erase(found);
  instance->BuildRow();
}

static bool SaysTheSame(const Ref<PopMenuButton>& a, const Ref<PopMenuButton>& b) {
  // Name and text decide, not the command object: if a whole row says the same, SetButtons keeps
  // the old commands with their functions.
  return a->name == b->name && a->getButtonText() == b->getButtonText();
}

void PopMenu::SetButtons(std::vector<Ref<PopMenuButton>> buttons) {
  if (std::ranges::equal(dataSource, buttons, SaysTheSame)) return;
  auto before = std::exchange(dataSource, std::move(buttons));
  BuildRow(before);
}

void PopMenu::BuildRow(const std::vector<Ref<PopMenuButton>>& before) {
  // Empty entries go first, because the count below sets both the width and the places.
  std::erase_if(dataSource, [](const auto& button) { return !button; });
  auto shown = trsButtonGroup->Children();
  Ref<Template> seed = Res2::Load<Template>("Village/PopMenuButton.prefab");
  int count = int(dataSource.size());
  // Going from 3 buttons to 2 gives 1, so new button 0 is compared with old button 1. Going from 2
  // to 3 gives -1, and new button 0 has no forerunner. An empty `before` keeps nothing.
  int shift = int(before.size()) - count;  // both rows end at the screen's edge
  float width = float(count) * buttonSize + float(count - 1) * buttonSpace;
  for (int i = 0; i < count; ++i) {
    Ref<PopMenuButton> command = dataSource[size_t(i)];
    Ref<PopMenuButton> last = i + shift < 0 ? nullptr : before[size_t(i + shift)];
    bool stays = last && SaysTheSame(last, command) && last->GetSprite() == command->GetSprite();
    // A kept button is taken out of `shown`, leaving null, so that the loop at the end destroys
    // only the ones not reused.
    Node* button =
        stays ? std::exchange(shown[size_t(i + shift)], nullptr) : seed->Copy(trsButtonGroup.Get());
    Tween::StopAllOf(button);  // it may still be rising
    // Moving each button to the end in turn leaves the nodes in the order of dataSource, which the
    // next comparison relies on.
    button->SetSiblingIndex(trsButtonGroup->ChildCount() - 1);
    // Centred on the group: with size 100 and space 10, three buttons are 320 wide and stand at
    // -110, 0 and 110.
    button->SetPosition({float(i) * (buttonSize + buttonSpace) - width / 2 + buttonSize / 2, 0});
    if (stays) continue;
    button->SetName(TextOf(command->name));
    Part<Image>(*button, "icon").SetPicture(command->GetSprite());
    Part<Text>(*button, "Label").SetText(command->getButtonText());
    // A button that replaces another in its place is deaf for the length of a double tap, so the
    // second tap meant for the old one does not set it off.
    double heardFrom = last ? Clock::RealTime() + Input::kDoubleTap : 0;
    UIManager::AddButtonEvent(button, [command, heardFrom](Node*) {
      if (Clock::RealTime() >= heardFrom) command->Callback_ButtonCliced();
    });
  }
  for (Node* gone : shown) {
    if (gone) gone->DestroyNow();
  }
  trsButtonGroup->SetSize({width, buttonSize});
}

void PopMenu::Rise() {
  for (Node* button : trsButtonGroup->Children()) {
    // The move is relative: the button is lowered by its height at once and raised by as much
    // later, so it ends where BuildRow put it.
    Tween(button, 0.2f).Position({0, buttonSize}, Tween::By).Delay(0.2f).Easing(Ease::QuadOut).Start();
    button->SetPosition(button->Position() - Vec2{0, buttonSize});
  }
}

// How far a sign that goes beyond `last` comes back, until what it names has left the screen at `edge`.
static float WayBack(float at, float last, float edge) {
  // With last 400 and edge 450, a sign at 430 comes back 30 and waits at 400. At 500 it comes back
  // only 50, to 450, and so slides out. The inner maximum keeps the range valid when last lies
  // beyond edge.
  return Clamp(at - last, 0, std::max(0.f, edge - last));
}

void PopMenu::FollowBuilding() {
  constexpr float kMargin = 4;
  constexpr float kPurse = 66;  // the purse and the player's plate, at the upper edge
  constexpr float kIcon = 84;   // the title stands above the building's icon
  FarmWorldView& view = *FarmWorldView::instance;
  bool hasIcon = view.trsBuildingUp->Find(activatedBuilding->Name());
  Vec2 half = Stage::ScreenSize() * 0.5f, last = half - Vec2{trsUI->Size().x / 2 + kMargin, kPurse};
  Vec2 at = activatedBuilding->WorldPosition() + Vec2{0, hasIcon ? kIcon * view.scaleRate : 0};
  // The left side is the right one mirrored: with last 400, -430 is moved by +30 to -400.
  at.x += WayBack(-at.x, last.x, half.x) - WayBack(at.x, last.x, half.x);
  at.y -= WayBack(at.y, last.y - trsUI->Size().y, half.y);
  trsUI->SetWorldPosition(at);
  // The right end stays at the margin whatever the width, which is why BuildRow matches old and
  // new buttons from the end.
  trsButtonGroup->SetWorldPosition({half.x - kMargin - trsButtonGroup->Size().x * 0.5f, -half.y + kMargin});
}

// A press on anything but the menu, the island's own icons and the information window.
bool PopMenu::IsOtherWidgetUsed() const {
  FarmWorldView& view = *FarmWorldView::instance;
  Node* selected = Input::Selected();
  if (!selected) return false;
  for (Node* node = selected; node; node = node->Parent()) {
    if (node == trsButtonGroup.Get() || node == view.trsEffect.Get() || node == view.trsBuildingUp.Get())
      return false;
    if (node->Name() == "BuildingInfoUI" || node->Name() == "MessageBox") return false;
  }
  return true;
}

void PopMenu::LateFrame() {
  // Hide destroys this menu, so nothing may run after it; the other early exit below returns for
  // the same reason.
  if (!activatedBuilding) return Hide(false);
  // While the map may not be dragged, the time is renewed, which puts off IsForgotten.
  if (!FarmWorldView::AllowDragMap) carriedAt = Clock::RealTime();
  bool isPlacing = Effect_BuildingLvUp::GetLevelup() || Effect_BuildingCreate::GetCreator();
  if (isPlacing && IsOtherWidgetUsed()) {
    Effect_BuildingLvUp::LevelupCancel(false);
    Effect_BuildingCreate::CreateCancel(false);
    return Hide(false);
  }
  FollowBuilding();
  bool isTap = Input::PointerWentUp() && !Input::IsTouchOnUI() && !Input::WasPointerCancelled();
  if (FarmWorldView::instance->HasCaught() || Effect_BuildingMove::GetMover())
    isTap = false;  // the finger has carried the building, or the island
  if (closeWhenSpaceClicked && !isHeldOpen && isTap && Clock::RealTime() - openedAt > kTitleTime) Hide(false);
}

// The building glows darker and brighter while its menu is open.
void PopMenu::Pulse(bool on) {
  Tween::StopTag(kPulse);
  Node* skin = activatedBuilding ? activatedBuilding->FindDeep("skin") : nullptr;
  if (!skin) return;
  Ptr<Tint> tint = skin->GetOrAdd<Tint>();
  // Stopping the tween leaves the tint wherever it was, so it is reset whether the glow starts or
  // ends.
  tint->tint = Colour{};
  if (!on) return;
  Ptr<PopMenu> self = this;
  auto set = [tint, self](float bright) {
    if (self) tint->tint = self->colorBuildingSkin * Colour{bright, bright, bright, 1};
  };
  Tween(skin, 0.5f).Value([] { return 1.f; }, set, 0.8f).PingPong().Tag(kPulse).Start();
}

void PopMenu::Bounce() {
  if (activatedBuilding->Get<BuildingLogic>()->Kind() == Building_Type_障碍物) return;
  Node* skin = activatedBuilding->FindDeep("skin");
  if (!skin) return;
  Node* content = skin->Parent();
  // A bounce cut short may have left the content raised; starting from zero keeps the height from
  // adding up.
  content->SetPosition({0, 0});
  Tween(content, 0.15f)
      .Position({0, 10})
      .Easing(Ease::QuadOut)
      .Then(Tween(content, 0.25f).Position({0, 0}).Easing(Ease::BounceOut))
      .Start();
}

void PopMenu::Hide(bool 斩立决) {
  if (!instance) return;
  // Cleared before anything else, so that a callback that calls Hide or Show does not come back to
  // this menu.
  Ptr<PopMenu> menu = std::exchange(instance, nullptr);
  isEditing = false;
  // The tag is shared between menus. Stopped after the callback, it would also end the glow of a
  // menu opened there.
  menu->Pulse(false);
  if (Node* selected = Input::Selected(); selected && selected->IsBelow(&menu->Owner()))
    Input::Select(nullptr);
  // With true, neither the close callback nor the farewell of the buttons takes place.
  if (!斩立决) {
    if (menu->callback_OnClosed) menu->callback_OnClosed();
    while (menu->trsButtonGroup->ChildCount() > 0) {  // the buttons drop out of sight on their own
      Node* button = menu->trsButtonGroup->Child(0);
      // Moved out of the menu, or they would be destroyed with it below. Each move empties the
      // group by one, which ends the loop.
      button->SetParent(menu->Owner().Parent(), Node::Keep::World);
      if (auto* widget = button->Get<Button>()) widget->SetEnabled(false);  // nor can it be selected
      Tween(button, 0.2f)
          .Position({0, -buttonSize}, Tween::By)
          .Easing(Ease::QuartIn)
          .Then([button = Ptr<Node>(button)] {
            if (button) button->Destroy();
          })
          .Start();
    }
  }
  menu->Owner().DestroyNow();
  FarmWorldView* view = FarmWorldView::instance.Get();
  if (view && view->menuView) view->menuView->自定义按钮显示();
}

// --- what the buttons say ---

void PopMenu::SetButtonText(PopMenuButtonName name, const String& text) {
  // Changes only the label: a button made anew by BuildRow shows its command's own text again.
  if (Node* button = trsButtonGroup->Find(TextOf(name))) Part<Text>(*button, "Label").SetText(text);
}

void PopMenu::SetButtonNum(PopMenuButtonName name, const String& text, PopMneuButtonNumType numType) {
  SetButtonNum(name, text, numType, colorNormal);
}

void PopMenu::SetButtonNum(PopMenuButtonName name, const String& text, PopMneuButtonNumType numType,
                           Colour color) {
  Node* button = trsButtonGroup->Find(TextOf(name));
  if (!button) return;
  auto& number = Part<Text>(*button, "num");
  number.SetText(text);
  number.colour = color;
  auto& mark = Part<ImageGroupUI>(*button, Node::Which::All);
  // 无 hides the mark, while the number's text and colour have already been set.
  mark.Owner().SetActive(numType != PopMneuButtonNumType::无);
  if (numType != PopMneuButtonNumType::无) mark.SetImage(int(numType));
}

}  // namespace game
