// The client. Starts the engine and opens the first scene.
//
// Its folder of content is what the tools pack or bundle: with a client.zip it brings its packages up to
// date, without one it plays with the loose files.
//
//   client [--content folder] [--scene path] [--size 1280x720] [--demo seconds] [--pictures folder]
//
// Without a display, or with --demo, it plays by itself for that time, and saves a picture for each second.
// It fails when its log has an error. When neither a time nor a scene is named, it plays for 15 seconds, or
// longer until it comes to the island, and fails when it never comes there.
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <thread>

#include "engine/draw/window.h"
#include "engine/log.h"
#include "engine/log_output.h"
#include "engine/resource/resource.h"
#include "engine/sound/mixer.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "guide/demo.h"
#include "platform/preferences.h"
#include "res/res2.h"
#include "ui/root/goodbye.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

using namespace engine;
namespace fs = std::filesystem;
using SteadyClock = std::chrono::steady_clock;

namespace {

constexpr float kFrame = 1 / 30.f;

struct Options {
  std::string content, pictures;
  std::string scene = "Scenes/Upgrade.scene";
  Vec2 size;  // none: as the player left it, or what suits the screen
  float demo = 0;
  bool comesHome = true;  // what a demo of the whole game has to show
};

bool ReadOptions(int count, char** arguments, Options& options) {
  for (int i = 1; i < count; ++i) {
    std::string name = arguments[i];
    const char* value = i + 1 < count ? arguments[++i] : nullptr;
    if (name == "--scene" || name == "--demo") options.comesHome = false;
    if (!value)
      return false;
    else if (name == "--content")
      options.content = value;
    else if (name == "--scene")
      options.scene = value;
    else if (name == "--pictures")
      options.pictures = value;
    else if (name == "--demo")
      options.demo = std::strtof(value, nullptr);
    else if (name != "--size" || std::sscanf(value, "%fx%f", &options.size.x, &options.size.y) != 2)
      return false;
  }
  return true;
}

// The packed content lies beside the program's folder, or above it.
std::string FindContent() {
  std::error_code error;
  for (fs::path folder = fs::read_symlink("/proc/self/exe", error).parent_path(); folder.has_relative_path();
       folder = folder.parent_path()) {
    if (fs::exists(folder / "content" / "pictures.txt", error)) return (folder / "content").string();
  }
  return {};
}

// The window comes back as the player left it.
constexpr const char *kWidth = "window.width", *kHeight = "window.height", *kMaximised = "window.maximised";

void OpenWindow(const Options& options) {
  Window::Options window{"林间小岛", options.size};
  window.name = "Island";
  window.icon = Load<Sprite>("UI/Icon/app.png");
  if (options.size == Vec2{}) {
    const auto& kept = platform::Preferences::Instance();
    window.size = {float(kept.GetInt(kWidth)), float(kept.GetInt(kHeight))};
    window.maximised = kept.GetInt(kMaximised) != 0;
    window.fitsScreen = true;
  }
  Window::Open(window);
}

// `opened`: the size at first. If unchanged it isn't saved: it suits this screen, but maybe not the next.
void KeepWindow(Vec2 opened) {
  auto& kept = platform::Preferences::Instance();
  kept.SetInt(kMaximised, Window::IsMaximised());
  if (!Window::IsMaximised() && !(Window::Size() == opened)) {  // maximised: the size before
    kept.SetInt(kWidth, int(Window::Size().x));
    kept.SetInt(kHeight, int(Window::Size().y));
  }
  kept.Save();
}

// Closes the game on Ctrl-C, SIGTERM and a closed terminal, unless it was started to ignore them. The alarm
// ends it even if a desktop that has gone never answers.
void HearSignals() {
  auto leave = [](int) {
    constexpr unsigned kPatience = 15;
    Window::AskToClose();
    alarm(kPatience);
  };
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) {
    if (std::signal(signal, leave) == SIG_IGN) std::signal(signal, SIG_IGN);
  }
}

void OpenScene(const std::string& path) {
  Ref<Template> scene = Load<Template>(path);
  if (!scene) return;
  for (Node* root : scene->Roots()) Stage::Place(root->Copy());
}

void SaveDemoPicture(const Options& options, int second) {
  if (!options.pictures.empty()) Window::SavePicture(Concat(options.pictures, "/second_", second, ".png"));
}

// In steps of the same length, but no faster than real time: servers need time to answer.
bool RunDemo(const Options& options) {
  bool isExpected = Window::Trouble().empty();  // otherwise a player reads the terminal: errors only
  WriteLogToErrors(isExpected);                 // nobody's words are in it
  std::atomic<bool> hasFailed = false;
  SetLogListener([&](LogLevel level, std::string_view text) {
    if (level != LogLevel::Error) return;
    hasFailed = true;
    if (!isExpected) std::fprintf(stderr, "ERROR: %.*s\n", int(text.size()), text.data());
  });
  int frames = int(options.demo / kFrame + 0.5f);
  auto next = SteadyClock::now(), latest = next + std::chrono::minutes(5);
  game::DemoPlayer player;
  auto goesOn = [&](int frame) {
    return frame <= frames || (options.comesHome && !game::IsOnIsland() && SteadyClock::now() < latest);
  };
  for (int frame = 1; goesOn(frame) && !Window::IsClosing(); ++frame) {
    Window::ReadEvents();
    player.Frame();
    Stage::RunFrame(kFrame);
    if (frame == 1 || frame % 30 == 0) SaveDemoPicture(options, frame / 30);
    next += std::chrono::milliseconds(1000 / 30);
    std::this_thread::sleep_until(next);
  }
  if (options.comesHome && !game::IsOnIsland() && !Window::IsClosing())
    LogError("the demo hasn't come to the island. It sees: ", game::OpenScreens());
  SetLogListener({});
  return !hasFailed;
}

void Run() {
  const auto length = std::chrono::duration_cast<SteadyClock::duration>(std::chrono::duration<float>(kFrame));
  auto last = SteadyClock::now(), next = last;
  while (!Window::IsClosing()) {
    auto now = SteadyClock::now();
    Window::ReadEvents();
    Stage::RunFrame(std::chrono::duration<float>(now - last).count());
    last = now;
    next = std::max(next + length, SteadyClock::now() - length);  // after a pause it does not hurry
    std::this_thread::sleep_until(next);
  }
}

// Memory of large pictures goes back to the system at once. By default malloc would soon take it from the
// common heap, which then never shrinks.
void GiveBackMemory() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
#endif
}

}  // namespace

int main(int count, char** arguments) {
  GiveBackMemory();
  Options options;
  if (!ReadOptions(count, arguments, options)) {
    std::fprintf(stderr,
                 "usage: client [--content folder] [--scene path] [--size 1280x720] [--demo seconds] "
                 "[--pictures folder]\n");
    return 2;
  }
  if (options.content.empty()) options.content = FindContent();
  if (options.content.empty()) {
    std::fprintf(stderr, "no content folder; build the target \"content\", or name one with --content\n");
    return 1;
  }
#ifdef SILENT
  WriteLogToErrors(false);  // players' names and words are nobody's business
#endif
  AddResourceSource(FolderSource(options.content));
  game::Res2::dataPath = options.content + "/client.zip";
  game::Res2::skip = !fs::exists(options.content + "/client.zip");
  OpenWindow(options);
  HearSignals();
  if (!Window::Trouble().empty()) std::fprintf(stderr, "%s\n", Window::Trouble().c_str());
  if (!Window::IsOpen()) return 1;
  if (!Window::Trouble().empty()) std::fprintf(stderr, "the client plays by itself for a while\n");
  const Vec2 opened = Window::Size();
  OpenScene(options.scene);

  if (options.demo <= 0 && !Window::HasDisplay()) options.demo = 15;
  bool hasPlayed = true;
  if (options.demo > 0)
    hasPlayed = RunDemo(options);
  else
    Run();

  if (Window::HasDisplay() && options.size == Vec2{}) KeepWindow(opened);
  Window::Hide();
  game::SayGoodbye();
  Stage::Clear();
  Mixer::Close();
  Window::Close();
  return hasPlayed ? 0 : 1;
}
