// The local server: everything that the client talks to. It writes its address, and ends by itself once
// nobody is left who could read more: whoever started it, and the client that inherited that pipe.
#include <poll.h>
#include <sys/signalfd.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <map>
#include <memory>
#include <string>
#include <thread>

#include "engine/resource/resource.h"
#include "server/local_server.h"

namespace {

// The server of a game that was just killed may still be saving.
std::unique_ptr<server::LocalServer> Start(const server::LocalServer::Options& options) {
  for (int tries = 50; tries > 0; --tries) {
    try {
      return std::make_unique<server::LocalServer>(options);
    } catch (const server::WorldIsOpen&) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
  }
  return std::make_unique<server::LocalServer>(options);
}

void WaitForEnd(const sigset_t& signals) {
  pollfd ends[] = {{signalfd(-1, &signals, SFD_CLOEXEC), POLLIN, 0}, {STDOUT_FILENO, 0, 0}};
  while (poll(ends, 2, -1) < 0 && errno == EINTR) continue;
}

}  // namespace

int main(int count, char** arguments) {
  std::map<std::string, std::string> options;
  for (int i = 1; i + 1 < count; i += 2) options[arguments[i]] = arguments[i + 1];
  if (count % 2 == 0 || !options.contains("--data") || !options.contains("--resources")) {
    std::fprintf(stderr,
                 "usage: server --data folder --resources folder [--port number] [--world file] "
                 "[--content folder]\n");
    return 2;
  }
  sigset_t ends;
  sigemptyset(&ends);
  for (int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // of all threads

  engine::AddResourceSource(engine::FolderSource(options["--resources"]));
  try {
    auto server = Start({.port = std::atoi(options["--port"].c_str()),
                         .data = options["--data"],
                         .file = options["--world"],
                         .content = options["--content"]});
    std::printf("%s\n", server->Host().c_str());
    std::fflush(stdout);
    WaitForEnd(ends);
    for (const std::string& route : server->Unanswered())
      std::fprintf(stderr, "not answered: %s\n", route.c_str());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "server: %s\n", error.what());
    return 1;
  }
}
