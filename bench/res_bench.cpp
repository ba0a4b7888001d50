// Packages and scenes.
//
//   UnpackPackages   200 MB; with 8 cores at least 5 times faster than XzOneByOne
//   StartUp          with everything in place under 2 s to the login, at 30 frames a second
//   ChangeScene      with loaded packages under 0.5 s
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <random>
#include <thread>

#include "bundle/archive.h"
#include "bundle/bundle.h"
#include "core/main_data.h"
#include "engine/draw/window.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "login/login_ui2.h"
#include "net/http_client.h"
#include "res/package.h"
#include "res/res2.h"
#include "server/local_server.h"

using namespace game;
namespace fs = std::filesystem;

namespace {

// The game time given to each frame; kRealFrame is the real time that RunUntil keeps between
// frames.
constexpr float kFrame = 1 / 30.f;
constexpr std::chrono::milliseconds kRealFrame(33);

// Everything lies here, the player's own folders too.
struct Folder {
  // The process id keeps two runs at the same time out of each other's folders.
  fs::path path = fs::temp_directory_path() / ("island-bench-" + std::to_string(getpid()));
  Folder() {
    fs::create_directories(path);
    // Set while static objects are constructed, before main runs any benchmark.
    setenv("ISLAND_HOME", path.c_str(), 1);
  }
  // Static objects are destroyed in reverse order. The Game in TheGame() is made later, so its
  // server is gone before the folder is removed.
  ~Folder() { fs::remove_all(path); }
} folder;

// Runs frames at the pace of a real game until done() is true; there is no time limit. After a
// frame of 20 ms it sleeps the other 13. After one of 500 ms the schedule is pulled up to 33 ms
// behind the present, so a long frame isn't followed by a rush of frames to catch up.
template <class Done>
void RunUntil(Done done) {
  for (auto next = std::chrono::steady_clock::now(); !done();) {
    Stage::RunFrame(kFrame);
    next = std::max(next + kRealFrame, std::chrono::steady_clock::now() - kRealFrame);
    std::this_thread::sleep_until(next);
  }
}

template <class Progress>
void Finish(benchmark::State& state, const Progress& progress) {
  RunUntil([&] { return progress->IsDone(); });
  if (progress->IsError()) state.SkipWithError(progress->Error().c_str());
}

// --- 200 MB of packages, made of pieces of the game's own files ---

constexpr int kPackages = 40, kPackageSize = 5 << 20;

// Joins pieces of 100 to 2099 bytes from random places, so the content compresses like real files,
// and may pass kPackageSize by about 2 KB. The material must not be empty, since its size is a
// divisor. The seed is number + 1 because this generator treats 0 like 1, which would make
// packages 0 and 1 equal.
std::string PackageContent(const std::string& material, int number) {
  std::minstd_rand random(unsigned(number + 1));
  std::string content;
  while (content.size() < kPackageSize) {
    content += material.substr(random() % material.size(), 100 + random() % 2000);
  }
  return content;
}

PakRootPtr MakePackages() {
  std::string material;
  for (const auto& entry : fs::recursive_directory_iterator(BUILD_DIR "/content")) {
    if (entry.is_regular_file()) material += bundle::ReadFile(entry);
  }
  // Sized in advance, so that each thread can write to its own elements without a lock.
  std::vector<PakInfo> paks(kPackages);
  std::vector<std::string> packed(kPackages);
  std::atomic<int> next = 0;
  std::vector<std::jthread> threads(std::thread::hardware_concurrency());
  for (std::jthread& thread : threads) {
    thread = std::jthread([&] {
      // The atomic counter hands out each package number once; a thread ends when it draws 40 or
      // more.
      for (int i; (i = next++) < kPackages;) {
        std::string zip = bundle::MakeZip({{"data", PackageContent(material, i)}});
        // Hash and size are those of the zip, before it is packed with LZMA.
        paks[size_t(i)] = {Concat("data_", i), Sha256(zip), int(zip.size()), true};
        packed[size_t(i)] = bundle::PackLzma(zip);
        // The same bytes go into packages.zip below, so XzOneByOne unpacks what UnpackPackages
        // does.
        bundle::WriteFile(folder.path / "xz" / Concat(i, ".lzma"), packed[size_t(i)]);
      }
    });
  }
  // Destroying the threads joins them. The results may be read only after this.
  threads.clear();
  BonArray list;
  bundle::Files archive;
  for (int i = 0; i < kPackages; ++i) {
    const PakInfo& pak = paks[size_t(i)];
    list.Add(BonDocument{{"name", pak.name},
                         {"hash", pak.hash},
                         {"size", pak.size},
                         {"isStatic", true},
                         {"ress", BonArray()},
                         {"dependences", BonArray()}});
    // Entries are grouped by the first two characters of the hash: one that starts with "ab12"
    // lies in the folder "ab".
    archive[Concat(Res2::RES_INNER, pak.hash.view().substr(0, 2), "/", pak.hash)] = packed[size_t(i)];
  }
  bundle::WriteFile(folder.path / "packages.zip", bundle::MakeZip(archive));
  return std::make_shared<PakRoot>(BonDocument{{"ver", "1"}, {"paks", list}});
}

const PakRootPtr& Packages() {
  static const PakRootPtr packages = MakePackages();
  return packages;
}

void UnpackPackages(benchmark::State& state) {
  Res2::PAK_PATH = Concat((folder.path / "unpacked").string(), "/");
  Res2::root = Res2::rootInner = Packages();
  Res2::dataPath = (folder.path / "packages.zip").string();
  Res2::skip = true;
  for (auto _ : state) {
    state.PauseTiming();
    // Without this the packages of the previous pass would still be there.
    fs::remove_all(Res2::PAK_PATH.str());
    Finish(state, Res2::CheckUpgradeAsync());  // makes the folders
    state.ResumeTiming();
    Finish(state, Res2::DecompressInnerPaks(Res2::GetDecompressInnerPaksInfo()));
  }
  // 40 packages of 5 MB are 209,715,200 bytes for each pass, counted unpacked.
  state.SetBytesProcessed(state.iterations() * kPackages * kPackageSize);
}
BENCHMARK(UnpackPackages)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

void XzOneByOne(benchmark::State& state) {
  // Called for the .lzma files that it writes to the folder "xz" on first use.
  Packages();
  // Each file overwrites the same output, and the first failure ends the loop with an error that
  // the check below sees.
  std::string command = Concat("cd '", (folder.path / "xz").string(),
                               "' && for file in *.lzma; do xz -dc $file >unpacked || exit 1; done");
  for (auto _ : state) {
    if (std::system(command.c_str()) != 0) state.SkipWithError("no xz here");
  }
  state.SetBytesProcessed(state.iterations() * kPackages * kPackageSize);
}
BENCHMARK(XzOneByOne)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// --- the game as players get it ---

struct Game {
  // The order matters: the packed game has to exist before its folder is a source and before the
  // server offers it, and the server has to run before its address can be put into the environment
  // for Start.
  Game() {
    fs::path game = folder.path / "game";
    bundle::Make({BUILD_DIR "/content", game, "1"});
    AddResourceSource(FolderSource((game / "client").string()));
    Res2::dataPath = (game / "client/client.zip").string();
    server = std::make_unique<server::LocalServer>(
        server::LocalServer::Options{.data = SOURCE_DIR "/server", .content = game / "content"});
    setenv("ISLAND_SERVER", server->Host().c_str(), 1);
    Window::Open({"bench", {1280, 720}, false});
    Start();  // fills the cache
  }
  // Clears what the last pass left in the globals and goes from the upgrade scene to the login.
  // skip is set back because UnpackPackages turns it on.
  void Start() {
    Stage::Clear();
    GUCHttp::Clear();
    MainData::Clear();
    Res2::skip = false;
    LoginUI2::firstTime = false;  // or it goes on to the island by itself
    // Copies are placed, so the loaded template isn't used up by a pass.
    for (Node* root : Load<Template>("Scenes/Upgrade.scene")->Roots()) Stage::Place(root->Copy());
    RunUntil([] { return Stage::Find("Login") != nullptr; });
  }
  std::unique_ptr<server::LocalServer> server;
};

Game& TheGame() {
  static Game game;
  return game;
}

void StartUp(benchmark::State& state) {
  // The first start, which fills the cache, has already happened in the constructor and isn't
  // timed.
  Game& game = TheGame();
  for (auto _ : state) game.Start();
}
// Real time, because RunUntil sleeps between frames and CPU time would leave that out.
BENCHMARK(StartUp)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

void ChangeScene(benchmark::State& state) {
  TheGame();
  for (auto _ : state) {
    auto load = Res2::LoadLevelAsync("Scenes/Login.scene");
    Finish(state, load);
    // After a failed load there may be no object, and waiting for it would have no end.
    if (load->obj) RunUntil([&] { return load->obj->IsActive(); });
  }
}
BENCHMARK(ChangeScene)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

}  // namespace
