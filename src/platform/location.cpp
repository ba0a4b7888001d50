#include "platform/location.h"

#include <chrono>

#include "platform/preferences.h"

namespace platform {
namespace {

class DesktopLocation : public LocationProvider {
 public:
  void startLocation() override {
    if (!isOn_) since_ = Clock::now();
    isOn_ = true;
  }
  void stopLocation() override { isOn_ = false; }
  int getStatus() override {
    if (!isOn_) return Stopped;
    return Clock::now() - since_ < std::chrono::seconds(1) ? Initialising : Running;
  }
  std::string getLocation() override {
    if (getStatus() != Running) return "";
    return Preferences::Instance().GetText("location", "121.4737,31.2304").str();
  }

 private:
  using Clock = std::chrono::steady_clock;
  bool isOn_ = false;
  Clock::time_point since_;
};

std::unique_ptr<LocationProvider> instance;

}  // namespace

LocationProvider& LocationProvider::Instance() {
  if (!instance) instance = std::make_unique<DesktopLocation>();
  return *instance;
}

void LocationProvider::SetInstance(std::unique_ptr<LocationProvider> provider) {
  instance = std::move(provider);
}

}  // namespace platform
