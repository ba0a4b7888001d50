// The local server: everything that the client talks to.
#include <csignal>
#include <cstdio>
#include <map>
#include <string>

#include "engine/resource/resource.h"
#include "server/local_server.h"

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
    server::LocalServer server({.port = std::atoi(options["--port"].c_str()),
                                .data = options["--data"],
                                .file = options["--world"],
                                .content = options["--content"]});
    std::printf("%s\n", server.Host().c_str());
    std::fflush(stdout);
    int signal;
    sigwait(&ends, &signal);
    for (const std::string& route : server.Unanswered())
      std::fprintf(stderr, "not answered: %s\n", route.c_str());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "server: %s\n", error.what());
    return 1;
  }
}
