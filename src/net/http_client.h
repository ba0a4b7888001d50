// Carries requests to one server, one after the other, and brings the replies back.
//
// A request is tried three times at most; each time it is the same, down to its number, so that the server
// can tell a repetition. No progress for 20 seconds counts as lost. While MainData::isError is set, all that
// is queued is thrown away.
#pragma once

#include <deque>
#include <memory>

#include "engine/object/handler.h"
#include "engine/tree/node.h"
#include "engine/tree/routine.h"
#include "net/request.h"

namespace game {

class HttpClient : public Object {
 public:
  using Callback = GameCmdContext::Callback;
  explicit HttpClient(String url);

  // Settings may be chained on the result: nothing is sent before the next frame.
  Ref<GameCmdContext> Send(Ref<Base_Upload> ul, Callback callback = {}, bool isMode = false);
  void Send(Ref<GameCmdContext> ctx);
  void Destroy();                 // an exchange under way ends without a word
  static bool IsAnythingAsked();  // of any server, and not yet answered

  Event<GameCmdContext&> OnResult;

 protected:
  bool IsBusy() const { return busy || !sendQueue.empty(); }
  bool encryption = true;
  bool syncTime = false;
  bool adjustRespose = true;

 private:
  struct Form;
  struct Decoding;
  static Routine Exchange(Ref<HttpClient> client);
  void Step();
  void DropAll();
  void Prepare(GameCmdContext& ctx, Form& form);
  static void Begin(GameCmdContext& ctx, const String& url);
  static void Fail(GameCmdContext& ctx, const String& why);
  static std::shared_ptr<Decoding> Decode(std::vector<uint8_t> bytes);
  static void Take(GameCmdContext& ctx, Decoding& reply);
  void Finish(GameCmdContext& ctx);
  void QueueCommands(GameCmdContext& ctx);

  // Defined in ui/.
  void ShowWaiting();
  void HideWaiting(bool atOnce);

  std::deque<Ref<GameCmdContext>> sendQueue;
  bool busy = false;
  String url;
  bool destroyed = false;
  int rid = 0;
  Ptr<Node> waitingUI;
};

// Each is made on first use, for the address that Urls has then.
template <class Client>
class OneHttpClient : public HttpClient {
 public:
  static Client* Instance() {
    if (!instance) instance = new Client;
    return instance.Get();
  }
  static void Clear() {
    if (instance) instance->Destroy();
    instance = nullptr;
  }
  static bool IsAsked() { return instance && instance->IsBusy(); }

 protected:
  using HttpClient::HttpClient;

 private:
  static inline Ref<Client> instance;
};

class GSHttp : public OneHttpClient<GSHttp> {  // the game server
  friend OneHttpClient;
  GSHttp();
};

class GWHttp : public OneHttpClient<GWHttp> {  // the world server
  friend OneHttpClient;
  GWHttp();
};

class GUCHttp : public OneHttpClient<GUCHttp> {  // the user centre; only tests have more than one
  friend OneHttpClient;
  GUCHttp();
};

}  // namespace game
