#include "ui/root/goodbye.h"

#include <chrono>
#include <thread>

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/updater.h"
#include "engine/tree/moments.h"
#include "engine/tree/stage.h"
#include "net/http_client.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

// Asked once a frame. An answer may lead to one more request.
static bool IsAllAnswered(int& quiet) {
  constexpr int kQuiet = 4;
  quiet = HttpClient::IsAnythingAsked() || HasNews("ChatSending") ? 0 : quiet + 1;
  return quiet >= kQuiet;
}

void SayGoodbye() {
  using namespace std::chrono_literals;
  constexpr float kStep = 0.1f;  // long steps: what is due soon happens now
  Moments::Quit();
  StaticRoot::Instance()->RemoveGlobleAudioSourceComponent();
  UIManager::ClearAllUI();
  Stage::ClearScene();
  auto end = std::chrono::steady_clock::now() + 2s;
  for (int quiet = 0; !IsAllAnswered(quiet) && std::chrono::steady_clock::now() < end;) {
    Stage::RunFrame(kStep);
    if (quiet == 0) std::this_thread::sleep_for(5ms);
  }
}

// If the connection is lost, a box tells the player, and that leads to the login page, too.
static Routine WaitAndLogOut() {
  constexpr float kPatience = 10;
  Ptr<Node> waiting = UIManager::AddWaittingUI();
  float time = 0;
  for (int quiet = 0; !IsAllAnswered(quiet) && time < kPatience && !MainData::isError; time += Clock::Delta())
    co_await NextFrame();
  if (MainData::isError)
    UIManager::RemoveUI(waiting.Get());
  else
    GameUtil::LoadScene("Scenes/Login.scene");
}

void LogOut() {
  Updater::Instance()->proxy->StartRoutine(WaitAndLogOut());
}

}  // namespace game
