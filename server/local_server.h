// All the servers that the client talks to, in one process, on this machine only.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "server/world.h"

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace server {

struct Call;
using LastAnswers = std::deque<std::pair<std::string, std::string>>;  // by their requests, latest first

class LocalServer {
 public:
  struct Options {
    int port = 0;                   // 0: a free one
    std::filesystem::path data;     // tables and settings
    std::filesystem::path file;     // the saved world; empty: nothing is kept
    std::filesystem::path content;  // packages for the client's updates; may be empty
    // For tests: all routes are remembered, and there is an error line for each piece of a reply that the
    // client couldn't read.
    bool isWatched = false;
  };
  explicit LocalServer(const Options& options);
  ~LocalServer();

  std::string Host() const;  // "127.0.0.1:port"

  // For tests: the next `times` answers to a route go wrong.
  enum class Fault { Late, Dropped, CutOff, Garbage, Refused, Denied, Empty, OnlyTime };
  void Misbehave(const std::string& route, Fault fault, int times = 1);

  // Runs `look` while no request is at work.
  template <class Look>
  void WithWorld(Look look) {
    std::lock_guard lock(mutex_);
    look(world_);
  }
  std::vector<std::string> Asked();       // all routes since the start, "gs manor/index"; when it is watched
  std::vector<std::string> Unanswered();  // those that nobody has written yet
  struct Heard {
    std::vector<std::string> changes;   // requested changes, each once, however often it was sent
    std::vector<std::string> refusals;  // until it misbehaves: then the client may believe what isn't so
  };
  Heard TakeHeard();  // since the last call; when it is watched

 private:
  struct Mishap {
    Fault fault;
    int times;
  };
  void Note(const std::string& route);
  void NoteChange(const std::string& route, const BonDocument& p);
  void Answer(const std::string& server, const httplib::Request& request, httplib::Response& response);
  template <class Work>
  std::string AllOrNothing(const std::string& route, int failed, Work work,
                           const BonDocument& evenRefused = BonDocument());
  void Save(int refusal);  // refuses with that code when it can't
  std::string AnswerOnce(const std::string& server, const std::string& route,
                         const httplib::Request& request);
  BonDocument Handle(const std::string& server, const std::string& route, Call& call);
  std::string AnswerSpeaker(const std::string& place, const std::string& body, std::string& route);
  void AnswerChat(const std::string& place, const httplib::Request& request, httplib::Response& response);
  BonDocument PlayerOf(const std::string& server, const httplib::Request& request, const BonDocument& p);
  void AnswerAccounts(const std::string& platform, const httplib::Request& request,
                      httplib::Response& response);
  bool TakeMishap(const std::string& route, Fault& fault);

  std::mutex mutex_;
  World world_;
  std::map<std::string, Mishap> mishaps_;
  std::vector<std::string> asked_, unanswered_;
  Heard heard_;
  bool hasMisbehaved_ = false;
  std::map<int, LastAnswers> answered_;  // by player
  LastAnswers said_;                     // to those who spoke in channels
  std::unique_ptr<httplib::Server> http_;
  bool isWatched_ = false;
  int port_ = 0;
  std::thread thread_;
};

}  // namespace server
