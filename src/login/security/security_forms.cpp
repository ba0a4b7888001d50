/*
 * Lets the player set, change and enter the security code, and shows its state in the settings.
 * The forms check what they can locally and then ask the world server; when it agrees,
 * DataManager_RoleProtection::Accept records the result, which the other forms and the settings
 * page read. InputSecurityCodeForm::TryCheck is the gate for guarded actions: it answers at once
 * and opens the form when the code is still needed.
 */
#include "login/security/security_forms.h"

#include <algorithm>
#include <cstdlib>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/toggle.h"
#include "login/security/role_protection.h"
#include "net/ask.h"
#include "net/requests/world.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(SecurityForm, "SecurityForm")
REGISTER(SetSecurityCodeForm, "SetSecurityCodeForm")
REGISTER(ResetSecurityCodeForm, "ResetSecurityCodeForm")
REGISTER(InputSecurityCodeForm, "InputSecurityCodeForm")
REGISTER(SettingSCodeListView, "SettingSCodeListView")
SCREEN(SetSecurityCodeForm, [](const Argument&) { SetSecurityCodeForm::Show({}); })

using Protection = DataManager_RoleProtection;
constexpr auto kFloating = UIManager::PopHideViewType::上下浮动;

static bool Refuse(const String& text) {
  InfoBox::Notice(text);
  return false;
}

// Puts the number in place of "$0" in the translated text, so the limits shown to the player come
// from the same constants as the checks.
static bool Refuse(const char* key, int number) {
  return Refuse(Replace(Lng::GetText(key), "$0", number));
}

void SecurityForm::Btn_关闭() {
  // Runs however the form is closed, by the player or after a success, so a callback must not take
  // it as proof that a code was set.
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), kFloating);
}

void SecurityForm::Submit(const String& oldCode, const String& newCode, const String& phone,
                          const String& email) {
  // The player may close the form while the request is under way. The new state is still recorded,
  // since it lives in MainData; only the closing needs the form.
  Ptr<SecurityForm> self = this;
  Ask(New<UL_user_base_setSCode>(oldCode, newCode, phone, email),
      [self, newCode] {
        auto protection = MainData::dataManager_RoleProtection();
        // A new code leaves the choice to remember as it was.
        protection->Accept(newCode, protection->记住安全码);
        if (MainData::role) MainData::role->haveSCode = 1;  // a task asks for it
        InfoBox::Notice(Lng::GetText("RoleProtection.设置安全码成功"));
        if (self) self->Btn_关闭();
      },
      {.to = Server::World});
}

// --- setting ---

void SetSecurityCodeForm::Show(std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/SecurityCode/SetSecurityCodeForm", kFloating);
  panel->Get<SetSecurityCodeForm>()->onComplete = std::move(onComplete);
}

// Accepts 6 to 18 characters, digits and small letters only. Each refusal shows its own notice, so
// callers need only stop on false. An empty code passes the test of characters and is caught by
// the shortest length.
bool SetSecurityCodeForm::检查安全码是否合法(const String& code) {
  std::string_view text = code;
  auto isAllowed = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z'); };
  if (!std::all_of(text.begin(), text.end(), isAllowed)) {
    return Refuse(Lng::GetText("RoleProtection.安全码格式"));
  }
  if (text.size() < Protection::安全码最小位数) {
    return Refuse("RoleProtection.安全码最少M位数", Protection::安全码最小位数);
  }
  if (text.size() > Protection::安全码最大位数) {
    return Refuse("RoleProtection.安全码最多M位数", Protection::安全码最大位数);
  }
  // Refuses one repeated character, as in "111111", and codes in which each neighbour differs by
  // exactly one, up or down: "123456", "654321" and also "121212". A single other step is enough
  // to pass, so "112233" is accepted.
  bool allSame = true, allSteps = true;
  for (size_t i = 1; i < text.size(); ++i) {
    allSame &= text[i] == text[0];
    allSteps &= std::abs(text[i] - text[i - 1]) == 1;
  }
  return !allSame && !allSteps ? true : Refuse(Lng::GetText("RoleProtection.安全码过于简单"));
}

void SetSecurityCodeForm::Btn_确定() {
  String code = 安全码->GetText(), phone = 手机号->GetText();
  if (code != 重复安全码->GetText()) {
    Refuse(Lng::GetText("RoleProtection.输入安全码不一致"));
    return;
  }
  if (!检查安全码是否合法(code)) return;
  if (phone.IsEmpty()) {
    Refuse(Lng::GetText("RoleProtection.必须输入手机号"));
    return;
  }
  auto protection = MainData::dataManager_RoleProtection();
  // Both limits are 11, so just a number of 11 characters goes on; any other length puts the
  // cursor back in the field without a notice.
  if (phone.Length() < protection->_手机号码最小位数 || phone.Length() > protection->_手机号码位数) {
    手机号->Focus();  // the number isn't complete
    return;
  }
  // There is no earlier code to prove when the first one is set, hence nullptr for the old code.
  Submit(nullptr, code, phone, 电子邮箱->GetText());
}

// --- changing ---

void ResetSecurityCodeForm::Show(std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/SecurityCode/ResetSecurityCodeForm", kFloating);
  panel->Get<ResetSecurityCodeForm>()->onComplete = std::move(onComplete);
}

void ResetSecurityCodeForm::Btn_确定() {
  String code = 新安全码->GetText(), phone = 手机号->GetText();
  if (code != 重复安全码->GetText()) {
    Refuse(Lng::GetText("RoleProtection.输入安全码不一致"));
  } else if (SetSecurityCodeForm::检查安全码是否合法(code)) {
    if (phone.IsEmpty())
      Refuse(Lng::GetText("RoleProtection.必须输入手机号"));
    else
      Submit(旧安全码->GetText(), code, phone, nullptr);
  }
}

// --- entering ---

void InputSecurityCodeForm::Show(std::function<void()> closed, bool remember) {
  Node* panel = UIManager::AddUI("UI/SecurityCode/InputSecurityCodeForm", kFloating);
  auto* form = panel->Get<InputSecurityCodeForm>();
  form->callBack_closed = std::move(closed);
  form->记住安全码->SetOn(remember);
}

// True when the role has no code, the device remembers it, or it was entered since the login.
// Otherwise the form opens and false comes back immediately, without waiting for the player.
bool InputSecurityCodeForm::TryCheck() {
  auto protection = MainData::dataManager_RoleProtection();
  if (!protection->has安全码 || protection->记住安全码 || protection->本次登录已经输入成功) return true;
  // Reached only while remembering is off, so the toggle starts off here.
  Show({}, protection->记住安全码);
  return false;
}

void InputSecurityCodeForm::切换自动保存() {
  auto protection = MainData::dataManager_RoleProtection();
  // Switching on merely opens the form with its toggle set; the flag changes in Accept, after the
  // server has confirmed the code.
  if (!protection->记住安全码) return Show({}, true);
  protection->记住安全码 = false;
  // SetSCodeInfo overwrites 安全码 with its first argument, so the present code is handed back to
  // keep it for the session while the saved entry becomes ",0".
  MainData::userRoleSCode()->SetSCodeInfo(protection->安全码, false);
}

void InputSecurityCodeForm::Btn_确定() {
  if (!记住安全码->IsOn() || !need提醒) return 开始验证安全码();
  // Cleared before the box is shown, so the explanation appears once for each opened form. After a
  // cancel, the next press goes straight to the check.
  need提醒 = false;
  MessageBox::Show(
      Lng::GetText("User.提示"), Lng::GetText("RoleProtection.安全码提示"),
      Handler<>(this, &InputSecurityCodeForm::开始验证安全码), [] {}, Lng::GetText("UI.确定"),
      Lng::GetText("UI.取消"));
}

void InputSecurityCodeForm::开始验证安全码() {
  // Code and toggle are read now and travel with the request, so what is accepted is what was
  // sent, even if the player edits the fields meanwhile.
  String code = 安全码->GetText();
  bool remember = 记住安全码->IsOn();
  // Needs a current role, whose identity goes with the request.
  const GD_Role& role = *MainData::role;
  Ptr<InputSecurityCodeForm> self = this;
  Ask(New<UL_user_base_vaildateSCode>(code, nullptr, role.serverId, role.uId, role.uName),
      [self, code, remember] {
        MainData::dataManager_RoleProtection()->Accept(code, remember);
        InfoBox::Notice(Lng::GetText("RoleProtection.安全码验证成功"));
        if (self) self->Btn_关闭();
      },
      {.to = Server::World});
}

void InputSecurityCodeForm::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kFloating);
}

// --- the page of the settings ---

void SettingSCodeListView::InitBar() {
  auto protection = MainData::dataManager_RoleProtection();
  toggle_记住安全码->SetOn(protection->记住安全码);
  obj_记住安全码->SetActive(protection->has安全码);
  设置->GetBelow<Text>()->SetText(
      Lng::GetText(protection->has安全码 ? "RoleProtection.修改安全码" : "RoleProtection.设置安全码"));
  // Three cases: no code, a remembered one, and one that is not remembered. The stars are a fixed
  // text and tell nothing of the code's length.
  if (!protection->has安全码)
    text_安全码说明->SetText(Lng::GetText("UI.未设置安全码"));
  else
    text_安全码说明->SetText(protection->记住安全码 ? String("******") : Lng::GetText("UI.未记住安全码"));
}

void SettingSCodeListView::Frame() {
  // The entering form does not call this page back, so the flag is compared in each frame. InitBar
  // sets the toggle to the flag, which ends the difference.
  if (toggle_记住安全码->IsOn() != MainData::dataManager_RoleProtection()->记住安全码) InitBar();
}

void SettingSCodeListView::Btn_设置() {
  // InitBar is run when the chosen form closes, so the button and texts follow a code that has
  // just been set.
  auto done = Handler<>(this, &SettingSCodeListView::InitBar);
  MainData::dataManager_RoleProtection()->has安全码 ? ResetSecurityCodeForm::Show(done)
                                                    : SetSecurityCodeForm::Show(done);
}

void SettingSCodeListView::Btn_切换自动保存() {
  InputSecurityCodeForm::切换自动保存();
  // When switching on has only opened the form, the flag is still off, and this puts the toggle
  // back until the code is confirmed.
  InitBar();
}

}  // namespace game
