/*
 * Passes the game's requests to the channel's SDK and routes the answers back by the name of their
 * handler. A request stores its callback first and then calls the SDK; the answer comes in through
 * Answer, which picks the stored callback. Logins go on to OnLoginSuc, where the single-use
 * callback of LoginMeanwhile can take the place of onLoginSuc.
 */
#include "login/channel/sdk_interface.h"

#include "core/bon/bon.h"
#include "core/game_util.h"
#include "core/reflect/bon_util.h"
#include "engine/log.h"
#include "login/channel/test_store.h"
#include "ui/root/game_root.h"

namespace game {

REGISTER(U8LoginResult, "U8LoginResult")
REGISTER(U8ExtraGameData, "U8ExtraGameData")
REGISTER(U8PayParams, "U8PayParams")

static std::unique_ptr<U8SDKInterface>& TheInstance() {
  static std::unique_ptr<U8SDKInterface> instance;
  return instance;
}

U8SDKInterface* U8SDKInterface::Instance() {
  if (!TheInstance()) {
    auto answer = [](const std::string& handler, const std::string& text) {
      // The strings are copied because the references may end with this call. The instance is
      // looked up when the task runs, so one put in by SetInstance meanwhile gets the answer.
      GameUtil::RunInMainThread([handler, text] { Instance()->Answer(handler, text); });
    };
    TheInstance() = std::make_unique<U8SDKInterface>(std::make_unique<TestStore>(answer));
  }
  return TheInstance().get();
}

void U8SDKInterface::SetInstance(std::unique_ptr<U8SDKInterface> instance) {
  TheInstance() = std::move(instance);
}

void U8SDKInterface::Login(LoginCallback callback) {
  onLoginSuc = std::move(callback);
  // A LoginMeanwhile still waiting is dropped, or its callback would swallow the answer to this
  // login.
  meanwhile_ = {};
  sdk_->login();
}

void U8SDKInterface::LoginMeanwhile(LoginCallback callback) {
  meanwhile_ = std::move(callback);
  sdk_->login();
}

void U8SDKInterface::LoginCustom(const String& customData, LoginCallback callback) {
  onLoginSuc = std::move(callback);
  sdk_->loginCustom(customData.str());
}

void U8SDKInterface::SwitchLogin(std::function<void()> callback) {
  onLogout = std::move(callback);
  sdk_->switchLogin();
}

void U8SDKInterface::Logout(std::function<void()> callback) {
  onLogout = std::move(callback);
  Logout();
}

bool U8SDKInterface::Logout() {
  if (!IsSupportLogout()) return false;
  sdk_->logout();
  return true;
}

bool U8SDKInterface::ShowAccountCenter() {
  if (!IsSupportAccountCenter()) return false;
  sdk_->showAccountCenter();
  return true;
}

bool U8SDKInterface::SDKExit() {
  if (!IsSupportExit()) return false;
  sdk_->exit();
  return true;
}

bool QuitGame::ChannelAsks() {
  return U8SDKInterface::Instance()->SDKExit();
}

void U8SDKInterface::SubmitGameData(const U8ExtraGameData& data) {
  sdk_->submitExtraData(data.ToBon().ToJsonString());
}

void U8SDKInterface::Pay(const U8PayParams& data, std::function<void(bool)> callback) {
  onPayResult = std::move(callback);
  sdk_->pay(data.ToBon().ToJsonString());
}

void U8SDKInterface::OnLoginSuc(const String& json) {
  Ref<U8LoginResult> result;
  try {
    result = BonUtil::ToObj<Ref<U8LoginResult>>(BonDocument::FromJsonString(json));
  } catch (const std::exception&) {
  }
  if (!result) {
    LogWarning("The data parse error.");  // without the text: it may hold the token
    return;
  }
  user = result;
  // Emptied before it is called, so it runs once and may itself start another LoginMeanwhile.
  if (meanwhile_ && !result->isSwitchAccount) return std::exchange(meanwhile_, {})(result);
  // Called through a copy, since the callback may clear or replace onLoginSuc while it runs, as
  // LoginUI2::OnSdkLogin does.
  if (auto callback = onLoginSuc) callback(result);
}

void U8SDKInterface::Answer(const String& handler, const String& text) {
  constexpr const char* kPaid = "10";
  LogInfo("Callback->", handler);
  if (handler == "OnLoginSuc") {
    OnLoginSuc(text);
  } else if (handler == "OnSwitchLogin" || handler == "OnLogout") {
    if (auto callback = onLogout) callback();
  } else if (handler == "OnPayResult") {
    // Only the exact text "10" counts as paid; "failed" and "cancelled" both give false.
    if (auto callback = onPayResult) callback(text == kPaid);
  }
}

}  // namespace game
