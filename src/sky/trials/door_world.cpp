/*
 * Runs the screen of the trials, from loading the gate to the farewell after the last fight.
 * Started asks the server, and ShowIslands then fills the islands from MainData::role->myGate or
 * goes straight to the farewell. A tapped island leads through OnClicked, the choice of a
 * formation and Fight to AfterFight, which reads the same gate again. Callbacks that may come late
 * hold a Ptr to the screen and do nothing once it is gone.
 */
#include "sky/trials/door_world.h"

#include "battle/choose_formation.h"
#include "battle/fight_ui.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(DoorWorld, "DoorWorld")
REGISTER(DoorWorldGoodbyeForm, "DoorWorldGoodbyeForm")
SCREEN(DoorWorld, [](const Argument&) { DoorWorld::ShowAsync(); })

constexpr auto kScene = GD_Role::SceneType::天界历练场景;

// --- opening ---

void DoorWorld::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Sky/DoorWorld");
}

void DoorWorld::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void DoorWorld::Started() {
  // Hidden until the answer arrives, so that islands without data are not seen.
  obj_建筑->SetActive(false);
  Ask(this, New<UL_villagecp_dragon_getGateInfo>(), [this](GameCmdContext&) { ShowIslands(); });
}

void DoorWorld::ShowIslands() {
  const Ref<TD_Gate>& gate = MainData::role->myGate;
  if (!gate) return;
  if (gate->Is试炼通关()) return 试炼通关();
  obj_建筑->SetActive(true);
  AddClouds();
  for (int i = 0; i < items.Count(); ++i) {
    // Island i gets trial 49001 + i, so the third is 49003, and waits i pauses so that they appear
    // one after another.
    items[i]->SetData(
        SubScreen_DoorWorld_试炼副本起始ID + i, [this](int trial) { OnClicked(trial); }, kPause * float(i));
  }
  // The cloud effect starts one pause after the last island's turn.
  GameUtil::RunDelay(kPause * float(items.Count()), [self = Ptr<DoorWorld>(this)] {
    if (self) self->effect_Clound->Init();
  });
}

void DoorWorld::Frame() {
  const Ref<TD_Gate>& gate = MainData::role->myGate;
  // The count is compared every frame, so a change from any source reaches the text, which is
  // written only when it differs. The initial -1 makes the first count differ.
  if (!gate || gate->times == old) return;
  old = gate->times;
  text_闯关剩余次数->SetText(Replace(Lng::GetText("Sky.剩余闯关次数M"), "$0", old));
}

void DoorWorld::HideViews() {
  for (const auto& item : items) item->HideView();
  if (effect_Clound) effect_Clound->HideView(false);
}

void DoorWorld::ShowViews() {
  for (const auto& item : items) item->ShowView();
  if (effect_Clound) effect_Clound->ShowView(true);
}

// --- a fight ---

void DoorWorld::OnClicked(int trial) {
  // With no fights left the player is told at once, before choosing a formation.
  if (MainData::role->myGate->times == 0) {
    InfoBox::Notice(Lng::GetText("Main.今日次数已经用完"));
    return;
  }
  // The window of the formation closes by itself after the fight.
  ChooseFormation(kScene, [self = Ptr<DoorWorld>(this), trial](std::function<void()>) {
    if (self) self->Fight(trial);
  });
}

void DoorWorld::Fight(int trial) {
  // Read only now, after the choice, so that the request carries the formation just made.
  String formation = MainData::role->GetFormation(kScene);
  Ask(this, New<UL_villagecp_dragon_fight>(trial, formation), [this](GameCmdContext& ctx) {
    auto done = [self = Ptr<DoorWorld>(this)] {
      if (self) self->AfterFight();
    };
    // The fight is played from the report in the answer; done is handed along so that AfterFight
    // can run when the show is over.
    FightUI::Show(FightConfig::Create天界(ctx.response["report"].AsBonDocument(), sprite_背景, done));
  });
}

void DoorWorld::AfterFight() {
  // With trials left, turning on the background toggle takes the selection off the island just
  // fought.
  MainData::role->myGate->Is试炼通关() ? 试炼通关() : bgToggle->SetOn(true);
}

void DoorWorld::试炼通关() {
  // The farewell's button runs this callback, so confirming it also leaves the trials screen.
  DoorWorldGoodbyeForm::Show([] { FullWindowManager::Instence()->Back(); });
}

// --- farewell ---

void DoorWorldGoodbyeForm::Show(std::function<void()> onComplete) {
  if (Node* panel = UIManager::AddUI("UI/Sky/DoorWorldGoodbyeForm"))
    panel->Get<DoorWorldGoodbyeForm>()->onComplete = std::move(onComplete);
}

void DoorWorldGoodbyeForm::Started() {
  text_通过->SetText(Lng::GetText("Sky.通过试炼"));
}

void DoorWorldGoodbyeForm::Btn_确定() {
  // Runs before the panel is removed, while this component and its callback still exist.
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner());
}

}  // namespace game
