// The service of a distribution channel: its own login, account centre, exit dialog and payment.
//
// Its operations have the names that the game calls them by. Answers come as the name of their handler and a
// text, perhaps inside the call, perhaps on another thread: the receiver puts them into the main thread's
// queue.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

class ChannelSdk {
 public:
  using Answer = std::function<void(const std::string& handler, const std::string& text)>;
  virtual ~ChannelSdk() = default;

  virtual int getChannelID() = 0;
  virtual void login() = 0;                               // OnLoginSuc, with JSON
  virtual void loginCustom(const std::string& data) = 0;  // the same
  virtual void switchLogin() = 0;                         // OnSwitchLogin
  virtual void logout() = 0;                              // OnLogout
  virtual void showAccountCenter() = 0;
  virtual void exit() = 0;
  virtual void submitExtraData(const std::string& json) = 0;
  virtual void pay(const std::string& json) = 0;  // OnPayResult; "10" means paid

  virtual bool isSupportExit() = 0;
  virtual bool isSupportAccountCenter() = 0;
  virtual bool isSupportLogout() = 0;
};

// A desktop has no channel. This one logs in by itself, with a guest account of this machine; it has no
// dialogs of its own, and nothing can be paid.
class DesktopChannelSdk : public ChannelSdk {
 public:
  explicit DesktopChannelSdk(Answer answer) : answer_(std::move(answer)) {}

  int getChannelID() override { return 1; }
  void login() override;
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

 protected:
  Answer answer_;
};

}  // namespace platform
