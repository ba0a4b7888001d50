/*
 * Answers the client's game, account, chat, voice and map requests over HTTP, all from one world
 * in memory. Handlers run on many threads, and whatever touches the world or the notes for tests
 * holds one mutex. A game request is checked, looked up among the player's latest answers, and
 * otherwise worked between BeginCall and Commit; a refusal or failure rolls the world back. Saving
 * comes before Commit, so that a change that can't be kept is undone as well. Faults ordered by
 * tests spoil an answer mostly after the work is done, so that the client's second attempt meets a
 * changed world.
 */
#include "server/local_server.h"

#include <algorithm>

#include "core/random.h"
#include "server/purchases/diamond_log.h"

#include "core/codec/base64.h"
#include "core/codec/compression.h"
#include "core/codec/md5.h"
#include "core/codec/protocol_settings.h"
#include "core/text/split.h"
#include "engine/log.h"
#include "server/account_centre.h"
#include "server/call.h"
#include "server/http.h"
#include "server/map_tiles.h"
#include "server/reply_check.h"
#include "server/talk/chat_servers.h"
#include "server/tasks/lessons.h"

namespace server {

using game::Concat;

// Routes come first, then the port, then the thread, so that the first request finds everything in
// place.
LocalServer::LocalServer(const Options& options)
    : world_(options.data, options.file),
      http_(std::make_unique<httplib::Server>()),
      isWatched_(options.isWatched) {
  // Makes now, while no other thread is at work, what would be made at its first use.
  game::ProtocolSettings::Get();
  for (const engine::Type* type : engine::Type::All()) type->Fields();
  CatchUpOnLessons(world_);
  // The handlers keep their own copy of the name, since the loop's variable is gone when they run.
  for (std::string server : {"guc", "gw", "gs"}) {
    AnswerPosts(*http_, "/" + server + "/do.php",
                [this, server](const auto& request, auto& response) { Answer(server, request, response); });
  }
  // Makes a handler for one platform. It keeps only the pointer, so the name must be a literal or
  // live as long as the server.
  auto accounts = [this](const char* platform) {
    return [this, platform](const auto& request, auto& response) {
      AnswerAccounts(platform, request, response);
    };
  };
  AnswerPosts(*http_, "/kestrin/do.php", accounts("Kestrin"));
  http_->Get("/tollvane/do.php", accounts("JQ"));
  for (std::string place : {"us.ashx", "private", "channel"}) {
    AnswerPosts(*http_, "/im/" + place,
                [this, place](const auto& request, auto& response) { AnswerChat(place, request, response); });
  }
  // The captured part, the path without ".amr", is what VoiceFile gets. The lock is needed because
  // the voice is looked up in the world.
  http_->Get("/im/voice/(\\d+/\\w+/\\w+/\\w+)\\.amr", [this](const auto& request, auto& response) {
    std::lock_guard lock(mutex_);
    std::string voice = VoiceFile(world_, request.matches[1].str());
    if (voice.empty()) response.status = 404;
    response.set_content(voice, "audio/amr");
  });
  // Needs no lock, as it doesn't touch the world. A coordinate that is absent or no number counts
  // as 0, and z is held between 0 and 18.
  http_->Get("/map.ashx", [](const httplib::Request& request, httplib::Response& response) {
    auto number = [&](const char* name) { return game::ParseInt(request.get_param_value(name)).value_or(0); };
    response.set_content(MapTile(number("x"), number("y"), std::clamp(number("z"), 0, 18)), "image/png");
  });
  http_->new_task_queue = MakeGuestThreads;
  http_->set_keep_alive_max_count(1);  // an open connection would hold up the shutdown
  if (!options.content.empty()) {
    http_->set_mount_point("/", options.content.string());         // packages, as on a content server
    http_->set_mount_point("/content", options.content.string());  // installers
  }
  port_ = Bind(*http_, options.port);
  // Throwing is still possible here because the thread hasn't started: the destructor, which would
  // join it, doesn't run for a half-built object.
  if (port_ <= 0) throw std::runtime_error("the local server's port is taken");
  // Listening blocks until the server is stopped, hence a thread of its own. The constructor then
  // waits until it runs, because a stop before that would have no effect and the join would hang.
  thread_ = std::thread([this] { http_->listen_after_bind(); });
  while (!http_->is_running()) std::this_thread::yield();
}

// The order matters: joining waits until the connections' threads are done too, so the last save
// needs no lock and misses no change.
LocalServer::~LocalServer() {
  http_->stop();
  thread_.join();
  world_.Save();
}

std::string LocalServer::Host() const {
  return "127.0.0.1:" + std::to_string(port_);
}

// A new fault replaces the one that the route had. The route goes without its server,
// "manor/index", unlike in Asked; chat places are written "im/channel".
void LocalServer::Misbehave(const std::string& route, Fault fault, int times) {
  std::lock_guard lock(mutex_);
  mishaps_[route] = {fault, times};
  hasMisbehaved_ = true;
}

std::vector<std::string> LocalServer::Asked() {
  std::lock_guard lock(mutex_);
  return asked_;
}

std::vector<std::string> LocalServer::Unanswered() {
  std::lock_guard lock(mutex_);
  return unanswered_;
}

// Hands over what was gathered and starts again with nothing, in one step under the lock.
LocalServer::Heard LocalServer::TakeHeard() {
  std::lock_guard lock(mutex_);
  return std::exchange(heard_, {});
}

// The caller must hold the mutex already.
void LocalServer::Note(const std::string& route) {
  if (isWatched_) asked_.push_back(route);
}

// Only a request with a "rid" counts as a change. The text is cut before that number, so that
// equal changes read the same whatever their numbers are.
void LocalServer::NoteChange(const std::string& route, const BonDocument& p) {
  if (!isWatched_ || !p.Contains("rid")) return;
  std::string asked = p.ToJsonString();
  heard_.changes.push_back(route + " " + asked.substr(0, asked.find("\"rid\"")));  // its number comes last
}

// Takes the mutex itself, so it must not be called by one who holds it. `fault` is set only when
// the result is true.
bool LocalServer::TakeMishap(const std::string& route, Fault& fault) {
  std::lock_guard lock(mutex_);
  auto found = mishaps_.find(route);
  if (found == mishaps_.end() || found->second.times <= 0) return false;
  --found->second.times;
  fault = found->second.fault;
  return true;
}

namespace {

// Two sums must agree: "v" covers the route and the salt "s", "jq_sig_key" covers the salt
// "jq_sig_s", each with a key from the settings. The refusal becomes an ordinary reply in
// AllOrNothing.
void CheckSignature(const httplib::Request& request) {
  const auto& settings = game::ProtocolSettings::Get();
  auto field = [&](const char* name) { return request.get_param_value(name); };
  String check = game::MD5::CalcMD5(Concat(field("m"), field("a"), field("s"), settings.checkKey));
  String sign = game::MD5::CalcMD5(Concat("&jq_sig_s=", field("jq_sig_s"), "&", settings.signKey));
  if (check.view() != field("v") || sign.view() != field("jq_sig_key")) throw Refusal(-1, "签名错误");
}

BonDocument Parameters(const httplib::Request& request) {
  game::Bytes bytes = game::QVBase64::decodeEx(request.get_param_value("p"), true, true);
  return BonDocument::FromJsonString(game::AsText(bytes));
}

// As the real servers do: large answers are packed.
void Send(httplib::Response& response, std::string json) {
  constexpr size_t kLarge = 1024;
  // Exactly 1024 bytes still go plain. The content type is the same either way, so the client has
  // to tell packed answers by their bytes.
  if (json.size() > kLarge) {
    game::Bytes packed = game::GZip::Compress(game::AsBytes(json));
    json.assign(packed.begin(), packed.end());
  }
  response.set_content(std::move(json), "application/octet-stream");
}

// Works on a finished response, and without the mutex, so that a late answer holds up nobody else.
// Late leaves the content as it was.
void Spoil(httplib::Response& response, LocalServer::Fault fault) {
  using Fault = LocalServer::Fault;
  if (fault == Fault::Late) std::this_thread::sleep_for(std::chrono::milliseconds(300));
  if (fault == Fault::Garbage) response.set_content("\x1F<html>", "text/html");
  if (fault == Fault::Denied) response.set_content(R"({"code":1,"message":"现在不行"})", "text/plain");
  if (fault == Fault::Empty) response.set_content(R"({"code":0})", "text/plain");
  if (fault == Fault::OnlyTime)
    response.set_content(Concat(R"({"code":0,"serverTime":)", Now(), "}"), "text/plain");
  if (fault == Fault::Refused) response.set_content(R"({"code":-5,"message":"服务器正忙"})", "text/plain");
  if (fault != Fault::Dropped && fault != Fault::CutOff) return;
  std::string part = fault == Fault::CutOff ? response.body.substr(0, response.body.size() / 2) : "";
  // Promises one byte more than there was, so that the answer can't be complete. Of 100 bytes, 101
  // are announced; CutOff sends 50 and Dropped none, then the provider gives up. Size and part
  // must be taken before the body is cleared.
  size_t whole = response.body.size() + 1;
  response.body.clear();
  response.set_content_provider(whole, "text/plain", [part](size_t at, size_t, httplib::DataSink& sink) {
    return at == 0 && !part.empty() && sink.write(part.data(), part.size());
  });
}

}  // namespace

// Neighbours have no token: nobody acts for them. The user centre also answers those who have none yet.
BonDocument LocalServer::PlayerOf(const std::string& server, const httplib::Request& request,
                                  const BonDocument& p) {
  BonDocument player = world_.Player(p.GetInt("uid"));
  String auth = player.IsNone() ? nullptr : player[kPrivate]["auth"].AsString();
  std::string shown = request.get_param_value("auth");
  // An empty token in the world matches nothing, not even an empty one in the request.
  if (!auth.IsEmpty() && auth.view() == shown) return player;
  if (server == "guc") return nullptr;
  // Someone who shows an outdated token is told of a login elsewhere; one who shows none is merely
  // asked to log in.
  bool hadOne = !auth.IsEmpty() && !shown.empty();  // each login makes a new one
  throw Refusal(-2, hadOne ? "你的帐号在别处登录了，请重新登录" : "请重新登录");
}

// Runs the route's function and completes its reply. It relies on the caller for the lock, for
// BeginCall and for catching refusals.
BonDocument LocalServer::Handle(const std::string& server, const std::string& route, Call& call) {
  const server::Answer* answer = FindRoute(server, route);
  if (!answer) {
    unanswered_.push_back(server + " " + route);
    engine::LogError("the server has no route for ", server, " ", route);
    throw Refusal(1, kClosed);
  }
  // Taken before the route runs, so that NoteDiamonds can compare it with what the player has
  // afterwards.
  int diamonds = call.me.IsNone() ? 0 : DiamondsToNote(call.me);
  BonDocument reply = (*answer)(call);
  if (!call.me.IsNone()) NoteDiamonds(call.me, diamonds, route);
  // Faults in a reply are only logged; it is sent all the same.
  if (isWatched_ && server == "gs" && route != "manor/pet/allPet") {
    for (const std::string& fault : FaultsOfReply(route, reply))
      engine::LogError("reply to ", route, ": ", fault);
  }
  // A route that sets its own code or time keeps it.
  if (!reply.Contains("code")) reply.Set("code", 0);
  if (server == "gs" && !reply.Contains("serverTime")) reply.Set("serverTime", Now());
  return reply;
}

// Whoever refuses or fails leaves the world as it was.
template <class Work>
std::string LocalServer::AllOrNothing(const std::string& route, int failed, Work work,
                                      const BonDocument& evenRefused) {
  // Also runs when the work failed before BeginCall, at a wrong signature for instance, so
  // RollBack must bear having nothing to undo. The fields of `evenRefused` are read only now,
  // after the work had its chance to fill them.
  auto refuse = [&](int code, const char* message) {
    if (isWatched_ && !hasMisbehaved_) heard_.refusals.push_back(route + ": " + message);
    world_.RollBack();
    BonDocument reply{{"code", code}, {"message", message}};
    for (const BonElement& told : evenRefused) reply.Add(told);
    return reply.ToJsonString();
  };
  try {
    return work();
  } catch (const Refusal& refusal) {
    // A refusal keeps its own code and text. Other exceptions are logged with their details, while
    // the client gets the code `failed` and a general message.
    return refuse(refusal.code, refusal.what());
  } catch (const std::exception& error) {
    engine::LogError("server: ", route, ": ", error.what());
    return refuse(failed, "服务器出错了");
  }
}

// Must come before Commit, so that the refusal thrown here still rolls the change back. The flag
// is set first, which keeps this refusal and later ones out of what tests hear. A negative code
// goes without a text.
void LocalServer::Save(int refusal) {
  constexpr const char* kFull = "磁盘已满或不能写入，刚才的改动没能保存";
  if (world_.Save()) return;
  hasMisbehaved_ = true;
  throw Refusal(refusal, refusal < 0 ? "" : kFull);
}

namespace {

// All attempts of a request send the same form; one without a number is told from others by its salts.
std::string NumberOf(const httplib::Request& request, const BonDocument& p) {
  std::string number = p.GetString("rid", "").str();
  return number.empty() ? request.get_param_value("s") + "|" + request.get_param_value("jq_sig_s") : number;
}

// The pointer leads into the list and holds only until the list changes, so callers copy the
// answer at once.
const std::string* Find(const LastAnswers& answers, const std::string& request) {
  auto found = std::ranges::find(answers, request, &LastAnswers::value_type::first);
  return found == answers.end() ? nullptr : &found->second;
}

// The newest stands in front; the twenty-first pushes out the oldest.
void Remember(LastAnswers& answers, const std::string& request, const std::string& reply) {
  constexpr size_t kKept = 20;
  answers.emplace_front(request, reply);
  if (answers.size() > kKept) answers.pop_back();
}

}  // namespace

// Idempotent: a request that comes again gets the answer that it had, and changes nothing.
std::string LocalServer::AnswerOnce(const std::string& server, const std::string& route,
                                    const httplib::Request& request) {
  // Held for the whole request: if the same one arrives twice at once, the second waits and then
  // finds the first one's answer.
  std::lock_guard lock(mutex_);
  game::Random::Dice dice(route);  // so that no other request changes what this one draws
  // Noted before the checks, so refused requests are listed too.
  Note(server + " " + route);
  BonDocument evenRefused;  // the call's own, which a refusal outlives
  auto answer = [&] {
    CheckSignature(request);
    Call call{world_, Parameters(request), nullptr, Host()};
    call.evenRefused = evenRefused;
    call.me = PlayerOf(server, request, call.p);
    // The route is part of the key, so the same number on another route is another request.
    std::string number = NumberOf(request, call.p) + route;
    LastAnswers& known = answered_[call.uId()];
    // Looked up before BeginCall: a repeated request touches neither the world nor the list of
    // changes.
    if (const std::string* before = Find(known, number)) return *before;
    NoteChange(route, call.p);
    world_.BeginCall(call.me);
    std::string reply = Handle(server, route, call).ToJsonString();
    // Requests that merely read skip the disk, unless their route reports a change.
    if (call.p.Contains("rid") || server == "guc" || call.hasChanged) Save(call.refusal);
    world_.Commit();
    // Only after Commit. A refused request never gets here, so its next attempt is worked anew.
    Remember(known, number, reply);
    return reply;
  };
  return AllOrNothing(route, -1, answer, evenRefused);
}

// The route is "m/a", or "m/a/op" when the parameters name an op; FindRoute and the ordered faults
// go by this name.
void LocalServer::Answer(const std::string& server, const httplib::Request& request,
                         httplib::Response& response) {
  std::string route = request.get_param_value("m") + "/" + request.get_param_value("a");
  try {
    String op = Parameters(request).GetString("op");
    if (!op.IsEmpty()) route += "/" + op.str();
  } catch (const std::exception&) {  // AnswerOnce says so
  }
  // Has no value until TakeMishap returns true, so it may be read only when `spoil` is set.
  Fault fault;
  bool spoil = TakeMishap(route, fault);
  if (spoil && (fault == Fault::Denied || fault == Fault::Refused)) {  // that leaves the world as it was
    std::lock_guard lock(mutex_);
    Note(server + " " + route);
  } else {
    // With the other faults the work is really done and remembered, and only the answer suffers;
    // sent again, the request gets the good one.
    Send(response, AnswerOnce(server, route, request));
  }
  if (spoil) Spoil(response, fault);
}

// Chat answers are binary documents, not JSON, so AllOrNothing's refusals wouldn't do here.
static std::string ChatRefusal() {
  return std::string(game::AsText(BonDocument{{"code", 1}}.ToBonBytes()));
}

// A message comes again in the same bytes when its answer was lost, and appears in the channel only once.
std::string LocalServer::AnswerSpeaker(const std::string& place, const std::string& body,
                                       std::string& route) {
  constexpr const char* kSays = "im UL_Chat_sendChannelMsg";
  std::lock_guard lock(mutex_);
  // The whole body serves as the key, since a message is repeated byte for byte. The route is set
  // here as well, because AnswerChat looks for faults by it.
  if (const std::string* before = Find(said_, body)) {
    Note(route = kSays);
    return *before;
  }
  game::Random::Dice dice(place);
  world_.BeginCall(nullptr);
  std::string reply = AnswerChatServer(world_, place, body, Host(), route);
  Note(route);
  // Only channel messages are written to disk at once. A failure is answered in the chat's own
  // form, hence the world's Save and not the one that throws.
  if (route == kSays && !world_.Save()) {
    world_.RollBack();
    return ChatRefusal();
  }
  world_.Commit();
  if (route == kSays) Remember(said_, body, reply);
  return reply;
}

void LocalServer::AnswerChat(const std::string& place, const httplib::Request& request,
                             httplib::Response& response) {
  std::string route;
  std::string reply = AnswerSpeaker(place, request.body, route);
  Fault fault;
  // A fault of the place goes before one of the route, and only one of them is used up. Both are
  // looked up after the work, as the route is known only then.
  bool spoil = TakeMishap("im/" + place, fault) || TakeMishap(route, fault);
  if (spoil && fault == Fault::Denied) reply = ChatRefusal();
  // Must come before Spoil, which cuts or replaces the body that is set here.
  response.set_content(std::move(reply), "application/octet-stream");
  if (spoil && fault != Fault::Denied) Spoil(response, fault);
}

// Account requests aren't remembered: one that comes again is worked again. The platform stands in
// for the route in notes and log lines.
void LocalServer::AnswerAccounts(const std::string& platform, const httplib::Request& request,
                                 httplib::Response& response) {
  std::lock_guard lock(mutex_);
  Note(platform + " " + request.get_param_value("a"));
  // The library allows a name several times; the map keeps the first value of each.
  std::map<std::string, std::string> form(request.params.begin(), request.params.end());
  // Here 0 means failure, whereas in game replies it means success. As it isn't negative, a failed
  // save also brings its text.
  constexpr int kRefused = 0;
  Send(response, AllOrNothing(platform, kRefused, [&] {
         world_.BeginCall(nullptr);
         std::string reply = AnswerAccountCentre(world_, platform, form).ToJsonString();
         Save(kRefused);
         world_.Commit();
         return reply;
       }));
}

}  // namespace server
