#include "platform/channel_sdk.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "platform/credentials.h"
#include "platform/device.h"

namespace platform {
namespace {

class DesktopChannelSdk : public ChannelSdk {
 public:
  explicit DesktopChannelSdk(Answer answer) : answer_(std::move(answer)) {}

  int getChannelID() override { return 1; }
  void login() override { answer_("OnLoginSuc", Guest()); }
  void loginCustom(const std::string&) override { login(); }
  void switchLogin() override { answer_("OnSwitchLogin", ""); }
  void logout() override { answer_("OnLogout", ""); }
  void showAccountCenter() override {}
  void exit() override {}
  void submitExtraData(const std::string&) override {}
  void pay(const std::string&) override { answer_("OnPayResult", "nothing can be paid here"); }

  bool isSupportExit() override { return false; }
  bool isSupportAccountCenter() override { return false; }
  bool isSupportLogout() override { return true; }

 private:
  // The same account at every start.
  static std::string Guest() {
    const std::string& id = Device::Instance().id;
    engine::String token = LoadCredential("channel", id);
    if (token.IsNone()) {
      token = NewGuid();
      SaveCredential("channel", id, token);
    }
    rapidjson::StringBuffer json;
    rapidjson::Writer writer(json);
    writer.StartObject();
    writer.Key("isSuc");
    writer.Bool(true);
    writer.Key("isSwitchAccount");
    writer.Bool(false);
    for (const char* name : {"userID", "sdkUserID", "username", "sdkUsername"}) {
      writer.Key(name);
      writer.String(id.c_str());
    }
    writer.Key("token");
    writer.String(token.c_str());
    writer.EndObject();
    return json.GetString();
  }

  Answer answer_;
};

}  // namespace

std::unique_ptr<ChannelSdk> MakeDesktopChannelSdk(ChannelSdk::Answer answer) {
  return std::make_unique<DesktopChannelSdk>(std::move(answer));
}

}  // namespace platform
