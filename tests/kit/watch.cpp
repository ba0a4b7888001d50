/*
 * Gives each test the same beginning, keeps the end of its log, and fails it for error lines that
 * it didn't announce. Watch installs the listener Keep, the Watcher and the crash handling. Keep
 * then gathers lines from any thread under the mutex, and OnTestEnd sets the errors off against
 * what ExpectError and ExpectErrors announced. Announcements must be made during the test, because
 * OnTestStart empties the lists.
 */
#include "kit/watch.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

#include "core/random.h"
#include "core/test_clock.h"
#include "engine/log.h"
#include "engine/log_output.h"
#include "engine/resource/resource.h"
#include "net/http_client.h"
#include "platform/files.h"

// There when the program was built with sanitisers.
extern "C" void __sanitizer_set_death_callback(void (*)()) __attribute__((weak));

namespace kit {
namespace {

std::mutex mutex;  // the servers' threads write too
std::deque<std::string> lines;
std::vector<std::string> errors, expected;
bool anyError = false;

void Keep(engine::LogLevel level, std::string_view text) {
  constexpr size_t kKept = 50;
  std::lock_guard lock(mutex);
  if (level == engine::LogLevel::Error) errors.emplace_back(text);
  lines.push_back((level == engine::LogLevel::Error ? "ERROR: " : "") + std::string(text));
  // Errors have a list of their own without this limit, so an early one still counts after a long
  // log.
  if (lines.size() > kKept) lines.pop_front();
}

// Takes no lock itself: OnTestEnd calls it with the mutex held, and a std::mutex must not be
// locked twice by one thread.
void ShowLog() {
  constexpr size_t kLongest = 300;
  for (const std::string& line : lines) std::printf("  | %s\n", line.substr(0, kLongest).c_str());
  std::fflush(stdout);
}

// The program is about to end without a word.
void ShowCrash() {
  auto* test = testing::UnitTest::GetInstance()->current_test_info();
  if (test) std::printf("[  CRASHED ] %s.%s\n", test->test_suite_name(), test->name());
  ShowLog();
}
void Crashed(int signal) {
  // The default comes back first, so that raise ends the program with the same signal instead of
  // calling this again.
  std::signal(signal, SIG_DFL);
  ShowCrash();
  std::raise(signal);
}

// Every test's player has the same id, and would find what another one saved.
void ForgetSaves() {
  // Gathered first and removed afterwards, so that the folders don't change while they are walked.
  std::vector<std::filesystem::path> saves;
  for (const std::string& folder : {platform::CacheFolder(), platform::PersistentFolder()}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (file.path().extension() == ".sav") saves.push_back(file.path());
    }
  }
  for (const auto& save : saves) std::filesystem::remove(save);
}

class Watcher : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    game::BeginClock(kBeginning);
    setenv("TZ", "UTC", 1);
    tzset();
    game::Random::Seed(Seed());
    // Tests without a server may have left clients with a wrong address.
    game::GSHttp::Clear();
    game::GWHttp::Clear();
    game::GUCHttp::Clear();
    ForgetSaves();
    engine::ForgetMissingResources();  // each test hears of them
    // Locked only now, because Keep needs the same mutex if a step above logs something. Such
    // lines are dropped here.
    std::lock_guard lock(mutex);
    lines.clear();
    errors.clear();
    expected.clear();
    anyError = false;
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    std::lock_guard lock(mutex);
    // Each announcement uses up one line: "save" against "save lost" and "save late" leaves the
    // second, which fails the test below.
    for (auto& part : expected) {
      auto line =
          std::ranges::find_if(errors, [&](auto& text) { return text.find(part) != std::string::npos; });
      if (line == errors.end())
        ADD_FAILURE() << "no error line came with \"" << part << "\"";
      else
        errors.erase(line);
    }
    if (!anyError && !errors.empty())
      ADD_FAILURE() << errors.size() << " error lines in the log, the first: " << errors.front();
    if (!test.result()->Failed()) return;
    std::printf("The end of its log, with ISLAND_SEED=%u:\n", Seed());
    ShowLog();
  }
};

}  // namespace

void ExpectError(std::string_view part) {
  std::lock_guard lock(mutex);
  expected.emplace_back(part);
}
void ExpectErrors() {
  std::lock_guard lock(mutex);
  anyError = true;
}
uint32_t Seed() {
  // Read once, at the first call. "42" gives 42, and text without a number gives 0.
  static const char* chosen = getenv("ISLAND_SEED");
  return chosen ? uint32_t(strtoul(chosen, nullptr, 10)) : 1;
}

std::string FirstError() {
  std::lock_guard lock(mutex);
  return errors.empty() ? "" : errors.front();
}

void Watch() {
  engine::WriteLogToErrors(false);
  engine::SetLogListener(Keep);
  // GoogleTest owns the listener from here on. It calls the ends in reverse order, so the
  // Watcher's failures come before the default printer's result.
  testing::UnitTest::GetInstance()->listeners().Append(new Watcher);
  // A weak symbol's address is null when nothing defines it; then the signals are caught here
  // instead.
  if (__sanitizer_set_death_callback) return __sanitizer_set_death_callback(ShowCrash);
  for (int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS}) std::signal(signal, Crashed);
}

}  // namespace kit
