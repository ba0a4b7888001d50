// The payment service of the phone's Alipay app.
#pragma once

#include <functional>
#include <string>

namespace platform {

// Opens the app with a signed order and returns its answer once the payment is over: not for the main thread.
// A desktop has no such app and answers nothing. Tests and the shell of a phone may put another one in its
// place.
inline std::function<std::string(const std::string& order)> payWithAlipay = [](const std::string&) {
  return std::string();
};

}  // namespace platform
