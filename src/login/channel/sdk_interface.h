// The channel through which the game was got: its login, account centre, exit dialog and payment.
//
//   U8SDKInterface::Instance()->Login([](const Ref<U8LoginResult>& user) { ... });
//
// A callback stays until the next call of its kind replaces it; answers come on the main thread.
#pragma once

#include <functional>
#include <memory>

#include "login/channel/sdk_records.h"
#include "platform/channel_sdk.h"

namespace game {

class U8SDKInterface {
 public:
  using LoginCallback = std::function<void(const Ref<U8LoginResult>&)>;
  static U8SDKInterface* Instance();

  explicit U8SDKInterface(std::unique_ptr<platform::ChannelSdk> sdk) : sdk_(std::move(sdk)) {}
  // For tests: another channel in the place of this machine's.
  static void SetInstance(std::unique_ptr<U8SDKInterface> instance);

  void Init() {}
  int GetChannelID() { return sdk_->getChannelID(); }
  void Login(LoginCallback callback);
  // For a player who is already in the game. Only `callback` is told, unless another account was chosen: then
  // onLoginSuc is, as always.
  void LoginMeanwhile(LoginCallback callback);
  void LoginCustom(const String& customData, LoginCallback callback);
  void SwitchLogin(std::function<void()> callback);
  void Logout(std::function<void()> callback);
  // These are false when the channel has no such thing.
  bool Logout();
  bool ShowAccountCenter();
  bool SDKExit();
  bool IsSupportExit() { return sdk_->isSupportExit(); }
  bool IsSupportAccountCenter() { return sdk_->isSupportAccountCenter(); }
  bool IsSupportLogout() { return sdk_->isSupportLogout(); }
  void SubmitGameData(const U8ExtraGameData& data);
  void Pay(const U8PayParams& data, std::function<void(bool)> callback);

  LoginCallback onLoginSuc;
  std::function<void()> onLogout;
  std::function<void(bool)> onPayResult;
  Ref<U8LoginResult> user;  // the last answer to a login, successful or not

  // Takes an answer, by the name of its handler.
  void Answer(const String& handler, const String& text);

 private:
  void OnLoginSuc(const String& json);
  LoginCallback meanwhile_;
  std::unique_ptr<platform::ChannelSdk> sdk_;
};

}  // namespace game
