/*
 * Connects the pages of the settings window with the saved game. When a page starts, it sets its
 * toggles from the save; a toggle that is switched writes its value back and saves, and those for
 * music and sound also mute their source. The reminder page has one handler for all its rows and
 * finds the setting by the name of the row. The other actions redeem gift codes, log out and clear
 * messages.
 */
#include "hud/settings/settings.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "engine/object/type.h"
#include "engine/sound/sound.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/root/goodbye.h"
#include "ui/screens.h"

namespace game {

REGISTER(Setting, "Setting")
REGISTER(SettingSystemListView, "SettingSystemListView")
REGISTER(SettingEfficiencyListView, "SettingEfficiencyListView")
REGISTER(SettingTipsListView, "SettingTipsListView")
REGISTER(SettingClearListView, "SettingClearListView")
SCREEN(Setting, [](const Argument&) { Setting::Show(); })

void Setting::Show() {
  UIManager::AddUI("UI/Setting/Setting", UIManager::PopHideViewType::上下浮动);
}

void Setting::Clicked(int page) {
  // Page numbers are places among the children, so the order of the children must be that of the
  // tabs. A number beyond them hides every page.
  for (int i = 0; i < listTrs->ChildCount(); ++i) listTrs->Child(i)->SetActive(i == page);
}

void Setting::RemoveUI() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// --- sound, gift codes, the way out ---

void SettingSystemListView::Started() {
  toggle_音乐->SetOn(MainData::gameSave()->开启背景音乐);
  toggle_音效->SetOn(MainData::gameSave()->开启音效);
}

void SettingSystemListView::Toggle_音乐(bool on) {
  MainData::gameSave()->开启背景音乐 = on;
  // The setting says on and the source says mute, hence the reversal.
  StaticRoot::Instance()->GlobleAudioSourceBackground()->mute = !on;
  MainData::gameSave()->Save();
}

void SettingSystemListView::Toggle_音效(bool on) {
  MainData::gameSave()->开启音效 = on;
  StaticRoot::Instance()->GlobleAudioSource()->mute = !on;
  MainData::gameSave()->Save();
}

void SettingSystemListView::Btn_退出() {
  StaticRoot::Instance()->RemoveGlobleAudioSourceComponent();
  LogOut();
}

void SettingSystemListView::Frame() {
  // Follows the field each frame, so the button comes and goes while the player types.
  兑->interactable = !inputField->GetText().IsEmpty();
}

void SettingSystemListView::Btn_兑换() {
  if (inputField->GetText().IsEmpty()) return;
  // The page may be gone when the answer comes; only clearing the field depends on it.
  Ptr<SettingSystemListView> self = this;
  auto answered = [self](GameCmdContext& ctx) {
    // Before the check of the code, so it runs after a refusal too.
    InstructionManager_Message::HeartBeat();
    if (ctx.code != 0) return;
    InfoBox::Notice(Lng::GetText("UI.兑换成功"));
    if (self) self->inputField->SetText("");
  };
  // With AnyReply the handler also sees refusals, which is why it looks at the code itself. A
  // refused code stays in the field to be corrected.
  Ask(New<UL_villagecp_giftCode_conversionGift>(inputField->GetText()), answered, {.on = On::AnyReply});
}

// --- what the island shows ---

void SettingEfficiencyListView::Started() {
  toggle_显示地面->SetOn(MainData::gameSave()->小岛特效());
  toggle_显示建筑->SetOn(MainData::gameSave()->renderOrnamental);
}

void SettingEfficiencyListView::Toggle_显示地面(bool on) {
  MainData::gameSave()->Set小岛特效(on);
  MainData::gameSave()->Save();
}

void SettingEfficiencyListView::Toggle_显示建筑装饰(bool on) {
  MainData::gameSave()->renderOrnamental = on;
  MainData::gameSave()->Save();
}

// --- reminders ---

static bool* SwitchOf(const Node& row) {
  // Points into the current save, so callers read and write the setting itself. The names must
  // match those of the rows in the panel: a row with an unknown name gives null and its toggle is
  // left alone. A new reminder needs a line here and a row of that name.
  GameSave& save = *MainData::gameSave();
  const std::pair<const char*, bool*> switches[] = {{"IS夜间不提醒", &save.IS夜间不提醒},
                                                    {"OpenRemind收钱", &save.OpenRemind收钱},
                                                    {"OpenRemind收粮", &save.OpenRemind收粮},
                                                    {"OpenRemind收蛋", &save.OpenRemind收蛋},
                                                    {"OpenRemind魔力空间", &save.OpenRemind魔力空间},
                                                    {"OpenRemind雷达", &save.OpenRemind雷达},
                                                    {"OpenRemind喂食", &save.OpenRemind喂食},
                                                    {"OpenRemind猎人屋", &save.OpenRemind猎人屋},
                                                    {"OpenRemind贸易站", &save.OpenRemind贸易站},
                                                    {"OpenRemind建筑修建完毕", &save.OpenRemind建筑修建完毕},
                                                    {"OpenRemind建筑升级完毕", &save.OpenRemind建筑升级完毕}};
  for (auto& [name, value] : switches) {
    if (row.Name() == name) return value;
  }
  return nullptr;
}

void SettingTipsListView::Started() {
  for (Toggle* toggle : Owner().GetAllBelow<Toggle>(Node::Which::All)) {
    // The name is on the parent of the toggle, not on the toggle itself.
    if (bool* value = SwitchOf(*toggle->Owner().Parent())) toggle->SetOn(*value);
  }
}

void SettingTipsListView::Toggle_通知(Node* toggle) {
  // Gets the toggle's node, reads its new state and looks up the setting by the parent, as Started
  // does.
  if (bool* value = SwitchOf(*toggle->Parent())) *value = toggle->Get<Toggle>()->IsOn();
  MainData::gameSave()->Save();
}

// Questions stay: whoever asked can't ask again for a long time.
void SettingClearListView::Btn_清楚消息记录() {
  auto messages = MainData::role->MessageManager();
  SystemMessageManager& received = *messages->systemMessageManager;
  // Backwards, because RemoveAt moves the later items down. Going forwards, the one after a
  // removed message would be skipped.
  for (int i = received.items.Count() - 1; i >= 0; --i) {
    if (!received.items[i]->IsQuestion()) received.items.RemoveAt(i);
  }
  // The count has to be taken again after the removal, or it would still include messages that are
  // gone.
  received.RefreshNewChatCount();
  received.Save();
  messages->scrollMessageManager->Delete();
  InfoBox::Notice(Lng::GetText("Setting.已清除"));
}

}  // namespace game
