// The makers of the client: what they give to players, and the site with newer content, from a few small
// files.
//
//   class ResTest : public kit::ScreenTest, protected kit::Makers { … };
//   Release({{"test/a/text", "old"}}, {{"test/a/text", "new"}});
#pragma once

#include <filesystem>

#include "kit/kit.h"
#include "places.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/preferences.h"
#include "res/res2.h"
#include "res/scripts/script_host.h"
#include "tools/bundle/archive.h"
#include "tools/bundle/bundle.h"

namespace kit {

class Makers {
 protected:
  using Files = bundle::Files;
  using Path = std::filesystem::path;
  const Path folder = Path(platform::CacheFolder()) / "makers", made = folder / "made";
  const Path site = made / "content/rudbek/AssetBundle" / platform::Device::kVersion / "Android";

  Makers() {
    std::filesystem::remove_all(folder);
    clientFolder = folder / "client";
    game::Res2::dataPath = clientFolder + "/client.zip";
    platform::Preferences::Instance().Remove("newestResources");
  }
  ~Makers() {
    clientFolder.clear();
    game::ScriptHost::Forget();
    game::Res2::UnloadAll();
    game::Res2::Init();  // finds no index any more
    game::Res2::skip = false;
    std::filesystem::remove_all(folder);
  }

  void Make(const std::string& version, const Files& files) {
    std::filesystem::remove_all(folder / "resources");
    for (const char* needed : bundle::kStart) {
      bundle::WriteFile(folder / "resources" / needed, bundle::ReadFile(Path(BUILD_DIR "/content") / needed));
    }
    for (const auto& [name, bytes] : files) bundle::WriteFile(folder / "resources" / name, bytes);
    bundle::Make({folder / "resources", made, version});
  }
  // The player has the client of the first version; the site offers the second one.
  void Release(const Files& first, const Files& second) {
    Make("1", first);
    std::filesystem::copy(made / "client", clientFolder, std::filesystem::copy_options::recursive);
    Make("2", second);
  }
};

}  // namespace kit
