// Tests against the local server, on a free port, with a world that is forgotten.
#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <source_location>

#include "chat/im/im.h"
#include "core/main_data.h"
#include "core/updater.h"
#include "kit/kit.h"
#include "net/http_client.h"
#include "net/urls.h"
#include "platform/files.h"
#include "platform/http.h"
#include "server/local_server.h"

namespace kit {

class ServerTest : public ScreenTest {
  // No header names a folder of this machine: worktrees share what was compiled.
  static const char* const kData;

 protected:
  ServerTest() : server(server::LocalServer::Options{.data = kData, .isWatched = true}) {
    setenv("ISLAND_SERVER", server.Host().c_str(), 1);
    game::MainData::Clear();
    game::MainData::loginState = game::MainData::LoginState::没有登录;  // these two outlive a Clear
    game::MainData::跨天状态 = game::MainData::跨天状态Enum::跨天状态_正常;
    game::Updater::Instance();
  }
  ~ServerTest() override {
    ExpectSettingsAreKept();
    game::IM::Destroy();
    game::GSHttp::Clear();
    game::GWHttp::Clear();
    game::GUCHttp::Clear();
    game::MainData::Clear();
    unsetenv("ISLAND_SERVER");
  }

  // Steps frames in real time: the answers come from another thread.
  bool WaitForAnswer(const std::function<bool()>& holds, double limit = 15,
                     std::source_location where = std::source_location::current()) {
    double end = game::TimeUtil::UnixTimestampNow() + limit;
    while (!holds()) {
      if (game::TimeUtil::UnixTimestampNow() > end) {
        ADD_FAILURE_AT(where.file_name(), int(where.line()))
            << "waited " << limit << " seconds for an answer";
        return false;
      }
      Frames();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
  }

  // Until nothing turns any more: the player can go on.
  void WaitForServer(std::source_location where = std::source_location::current()) {
    Frames();
    WaitForAnswer([&] { return !TryFind("WaittingUI"); }, 15, where);
    Wait(0.4f);  // panels come and go
  }

  // Answers the question that comes, and lets the server see to it: once, and for the diamonds that the
  // question names.
  void Confirm(std::string_view button = "b_y", std::source_location where = std::source_location::current());

  // How often a route was asked for, as in Asked("gs villagecp/chat/sendCsMsg").
  int Asked(std::string_view route) { return int(std::ranges::count(server.Asked(), route)); }
  void WaitForRoute(std::string_view route, std::source_location where = std::source_location::current()) {
    WaitForAnswer([&] { return Asked(route) > 0; }, 15, where);
  }
  // The game server hears nothing of what the hands do; what clocks send doesn't count.
  void ExpectNotAsked(const std::function<void()>& hands,
                      std::source_location where = std::source_location::current());

  // Sets the luck of the server's next answer to a route: `draws` draws as the route will, and returns
  // whether it suits.
  static void SetLuck(const std::string& route, const std::function<bool()>& draws);

  // The game's time stands still while the server works: what happens between question and answer is the same
  // in every run. A test of waiting lets it go on.
  bool isServerSlow = false;
  static void WhileSilent(const std::function<void()>& hands) {  // no answer comes before they are done
    platform::HttpRequest::HoldAnswers(true);
    hands();
    platform::HttpRequest::HoldAnswers(false);
  }
  void BeforeFrame() override;
  void AfterFrame() override;

  server::LocalServer server;

 private:
  static void ExpectSettingsAreKept();
  bool HasLeapt();
  void ExpectNothingTwice(const std::vector<std::string>& changes);
  std::vector<std::string> AskedUntilNow();

  int frame_ = 0;
  std::map<std::string, int> changed_;  // in which frame, since the player did something
  std::string lastChange_;
  int waited_ = 0;                                   // frames for answers
  bool hasGoneOn_ = false;                           // the player, meanwhile
  double clock_ = 0;                                 // at the last frame
  bool isAnythingAsked_ = false, isAsking_ = false;  // after the last frame; by the test itself
};

}  // namespace kit
