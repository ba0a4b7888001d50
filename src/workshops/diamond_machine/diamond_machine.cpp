/*
 * Opens and closes the machine's panel, puts a copy of the rollers into it and lists what others
 * have won.
 */
#include "workshops/diamond_machine/diamond_machine.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(DiamondMachine, "DiamondMachine")
REGISTER(DiamondMachineListItem, "DiamondMachineListItem")
SCREEN(DiamondMachine, [](const Argument&) { DiamondMachine::Show(); })

void DiamondMachine::Show() {
  UIManager::AddUI("UI/DiamondMachine/DiamondMachine", UIManager::PopHideViewType::上下浮动);
}

void DiamondMachine::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void DiamondMachine::Started() {
  // The copy is switched on by hand, whatever state the seed is kept in.
  Node* rollers = diamondMachineNumberRollSeed->Copy(trs_seedParent.Get());
  rollers->SetActive(true);
  diamondMachineNumberRoll = rollers->Get<DiamondMachineNumberRoll>();
  listView->SetDataSource(historyInfos);
}

void DiamondMachine::Frame() {
  // Looked at each frame, so the default text goes once a first entry is added from outside.
  defaultText_Info->Owner().SetActive(historyInfos.Count() == 0);
}

String DiamondMachineListItem::GetShowText() const {
  // `$0` takes the winner's shown name and `$1` the reward; the colours are adjusted last, on the
  // filled-in text.
  String text = Replace(Lng::GetText("DiamondMachine.历史记录模版"), "$0", ShownName(data->uName));
  return GameUtil::AdjustOldTextWithColor(Replace(text, "$1", data->FBReward));
}

}  // namespace game
