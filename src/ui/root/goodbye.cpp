#include "ui/root/goodbye.h"

#include <chrono>
#include <thread>

#include "core/root/static_root.h"
#include "engine/tree/moments.h"
#include "engine/tree/stage.h"
#include "net/http_client.h"
#include "ui/panels/ui_manager.h"

namespace game {

void SayGoodbye() {
  using namespace std::chrono_literals;
  constexpr float kStep = 0.1f;  // what was to come in a moment comes now
  constexpr int kQuiet = 4;      // an answer may lead to one more request
  Moments::Quit();
  StaticRoot::Instance()->RemoveGlobleAudioSourceComponent();
  UIManager::ClearAllUI();
  Stage::ClearScene();
  auto end = std::chrono::steady_clock::now() + 2s;
  for (int quiet = 0; quiet < kQuiet && std::chrono::steady_clock::now() < end;) {
    Stage::RunFrame(kStep);
    quiet = HttpClient::IsAnythingAsked() ? 0 : quiet + 1;
    if (quiet == 0) std::this_thread::sleep_for(5ms);
  }
}

}  // namespace game
