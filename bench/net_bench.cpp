// Requests, against a server on this machine that answers at once.
//
//   SendRequest   under 50 µs more than PlainPost: what it takes to build, sign and log a request
//   BigReply      "longest" frame under 33 ms while a reply of 2 MB comes in and is merged
#include <benchmark/benchmark.h>
#include <httplib.h>

#include <chrono>

#include "core/codec/compression.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/updater.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "engine/resource/resource.h"
#include "engine/tree/stage.h"
#include "net/http_client.h"
#include "net/requests/manor.h"
#include "net/urls.h"
#include "platform/http.h"

using namespace game;

namespace {

using Time = std::chrono::steady_clock;
double SecondsSince(Time::time_point start) {
  return std::chrono::duration<double>(Time::now() - start).count();
}

// CPU time of the calling thread alone: sleeping and the work of other threads don't add to it.
double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// A server with one fixed answer, and the client's global state set up to talk to it. The client's
// state is global, so only one Game can be in use at a time.
class Game {
 public:
  explicit Game(std::string answer) {
    // Each benchmark run makes a new Game, but the resource source is to be added only once in the
    // process.
    static const bool content = [] {
      AddResourceSource(FolderSource(BUILD_DIR "/content"));
      return true;
    }();
    (void)content;
    // Answers a POST to any path. The answer is captured by value, because the handler is still
    // called after the constructor has returned.
    server_.Post(".*", [answer](const httplib::Request&, httplib::Response& response) {
      response.set_content(answer, "application/json");
    });
    // The system picks a free port. Binding happens here and not in the thread, so that the port
    // is known for the address below.
    int port = server_.bind_to_any_port("127.0.0.1");
    // listen_after_bind blocks until stop() is called, so it needs its own thread. The constructor
    // goes on only once the server is running.
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
    MainData::Clear();
    MainData::role = BonUtil::ToObj<Ref<GD_Role>>(BonDocument{{"uId", 1}});
    MainData::auth = "0123456789abcdef0123456789abcdef";
    Updater::Instance();
    Urls::gsUrl = Concat("http://127.0.0.1:", port, "/gs");
    Stage::RunFrame(0);
  }
  ~Game() {
    GSHttp::Clear();
    MainData::Clear();
    Stage::Clear();
    // Makes listen_after_bind return; without it the join below would wait forever.
    server_.stop();
    thread_.join();
  }
  void Send() {
    // Reset before sending, so that Wait doesn't take the previous answer for this one. A reply
    // with a code other than 0 leaves it false.
    answered_ = false;
    GSHttp::Instance()->Send(New<UL_manorcp_layout_createconfirm>(1700000000, 2, 1234),
                             [this](GameCmdContext& reply) { answered_ = reply.code == 0; });
  }
  // Runs frames until the answer has come. Returns the longest, in this thread's CPU time, so that other
  // processes don't count.
  double Wait() {
    double longest = 0;
    // Gives up after 10 seconds and returns 1e9, which callers recognise as a value over 1. The
    // sleep between frames isn't in the measured CPU time.
    for (auto end = Time::now() + std::chrono::seconds(10); !answered_ && Time::now() < end;) {
      double start = ThreadSeconds();
      Stage::RunFrame(0.001f);
      longest = std::max(longest, ThreadSeconds() - start);
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return answered_ ? longest : 1e9;
  }

 private:
  httplib::Server server_;
  std::thread thread_;
  bool answered_ = false;
};

// The same bytes without a client: opening the connection.
void PlainPost(benchmark::State& state) {
  Game game(R"({"code":0})");
  const platform::HttpForm form{{"p", std::string(300, 'x')}};
  for (auto _ : state) {
    auto start = Time::now();
    platform::HttpRequest request = platform::HttpRequest::Post(Urls::gsUrl, form);
    request.IsDone();  // the first call starts the request
    // The measured time ends here, with the request started; waiting for the answer is left out.
    state.SetIterationTime(SecondsSince(start));
    while (!request.IsDone()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    if (!request.GetError().empty()) return state.SkipWithError("no answer");
  }
}
// A fixed count, because the measured part is tiny: the library would otherwise send a great many
// requests to fill its minimum time.
BENCHMARK(PlainPost)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(300);

void SendRequest(benchmark::State& state) {
  Game game(R"({"code":0})");
  for (auto _ : state) {
    auto start = Time::now();
    game.Send();
    Stage::RunFrame(0.001f);
    // Covers Send and one frame. Wait runs the remaining frames outside the measured time.
    state.SetIterationTime(SecondsSince(start));
    if (game.Wait() > 1) return state.SkipWithError("no answer");
  }
}
BENCHMARK(SendRequest)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(300);

std::string ManyPets(size_t bytes) {
  BonArray pets;
  // Counts about 155 bytes for a pet: 2 << 20 is 2,097,152, which gives 13,530 pets. The real size
  // is reported as "bytes".
  for (int i = 1; size_t(i) * 155 < bytes; ++i) {
    pets.Add(BonDocument{{"mypId", i},
                         {"pId", 10000 + i % 300},
                         {"pLevel", i % 70},
                         {"pLevelExp", i * 7919 % 100000},
                         {"starLevel", i % 7},
                         {"petNum", 1},
                         {"mybId", i % 90},
                         {"petGift", "1,2,3"},
                         {"pName", "烈焰小龙"},
                         {"isLock", i % 2},
                         {"attack", i * 31 % 9999}});
  }
  return BonDocument{{"code", 0}, {"mypets", pets}}.ToJsonString();
}

void BigReply(benchmark::State& state) {
  std::string json = ManyPets(2 << 20);
  state.counters["bytes"] = double(json.size());
  // With the argument 1 the server sends the same JSON as GZip data. "bytes" was set before and
  // stays the unpacked size in both cases.
  if (state.range(0)) {
    Bytes packed = GZip::Compress(Bytes(json.begin(), json.end()));
    json.assign(packed.begin(), packed.end());
  }
  Game game(json);
  double longest = 0;
  for (auto _ : state) {
    game.Send();
    // The worst frame of all passes counts, not the average. The 1e9 of a missing answer survives
    // the maximum and is caught below.
    longest = std::max(longest, game.Wait());
  }
  state.counters["longest"] = longest * 1000;
  if (longest > 1) state.SkipWithError("no answer");
}
BENCHMARK(BigReply)->ArgName("packed")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
