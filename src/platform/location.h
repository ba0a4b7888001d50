// Where the device is. A desktop has no such sense: its stand-in finds the place in the preference
// "location", "longitude,latitude", or a park in Shanghai, after a second.
#pragma once

#include <memory>
#include <string>

namespace platform {

class LocationProvider {
 public:
  enum Status { Stopped, Initialising, Running, Failed };
  virtual ~LocationProvider() = default;
  virtual void startLocation() = 0;
  virtual void stopLocation() = 0;
  virtual int getStatus() = 0;
  virtual std::string getLocation() = 0;  // "116.397,39.909", longitude first; empty before the first fix

  static LocationProvider& Instance();
  static void SetInstance(std::unique_ptr<LocationProvider> provider);  // none: the stand-in again
};

}  // namespace platform
