/*
 * Imitates a location sensor that needs a second to find its place, then reads the position from
 * the preferences at each call. The one shared provider is created on demand and can be replaced.
 */
#include "platform/location.h"

#include "engine/tree/stage.h"
#include "platform/preferences.h"

namespace platform {
namespace {

using engine::Clock;

class DesktopLocation : public LocationProvider {
 public:
  void startLocation() override {
    // A second start while running must not begin the waiting time again.
    if (!isOn_) since_ = Clock::RealTime();
    isOn_ = true;
  }
  void stopLocation() override { isOn_ = false; }
  int getStatus() override {
    if (!isOn_) return Stopped;
    // Started at 10.0, it is still Initialising at 10.9 and Running from 11.0.
    return Clock::RealTime() - since_ < 1 ? Initialising : Running;
  }
  std::string getLocation() override {
    if (getStatus() != Running) return "";
    return Preferences::Instance().GetText("location", "121.4737,31.2304").str();
  }

 private:
  bool isOn_ = false;
  double since_ = 0;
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
