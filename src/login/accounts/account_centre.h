// Signing in and registering at an account centre: the maker's takes a form, the partner's an address.
#pragma once

#include <functional>

#include "core/bon/bon.h"
#include "engine/tree/routine.h"

namespace game {

struct AccountCentre {
  const char* url;  // its name in settings/accounts.json
  bool usesForm;

  static const AccountCentre kKestrin, kTollvane;

  // `message`, when it failed, is for the player. "code" 3 is a login, 1 a registration.
  struct Answer {
    bool isReadable = false;
    bool isTransportError = false;
    BonDocument reply = nullptr;
  };
  using Callback = std::function<void(const Answer&)>;
  void Login(const String& name, const String& password, const String& model, Callback callback) const;
  void Register(const String& name, const String& password, Callback callback) const;

 private:
  void Ask(const char* operation, const BonDocument& payload, Callback callback) const;
};

}  // namespace game
