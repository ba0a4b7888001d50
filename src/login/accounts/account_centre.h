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

  struct Answer {
    String transportError;        // none when something came back
    BonDocument reply = nullptr;  // none when it could not be read
    bool Says(int code) const;    // 3 is a login, 1 a registration
    String Complaint() const;     // for the player, when it failed
  };
  using Callback = std::function<void(const Answer&)>;
  void Login(const String& name, const String& password, const String& model, Callback callback) const;
  void Register(const String& name, const String& password, Callback callback) const;

 private:
  void Ask(const char* operation, const BonDocument& payload, Callback callback) const;
};

}  // namespace game
