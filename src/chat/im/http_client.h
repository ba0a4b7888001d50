// Carries requests to one chat server, one after the other: each a POST of one enciphered binary document,
// answered by one, packed or not. It shows nothing to the player; the code tells the sender how it went.
#pragma once

#include <deque>
#include <functional>

#include "chat/im/requests.h"
#include "core/bon/bon.h"
#include "engine/object/handler.h"
#include "engine/tree/routine.h"

namespace game {

class IMHttpContext : public Object {
 public:
  String url;
  Ref<IMUpload> ul;
  int sno = 0;
  BonDocument request = nullptr;
  int retry = 2;  // attempts that may follow the current one
  BonDocument response = nullptr;
  int code = 0;  // the reply's, or -1 when none came that could be read
  String error;
  std::function<void(IMHttpContext&)> callback;
  double sendTime = 0;

  BonDocument Part(const char* name) const;  // of the response; throws when it is missing
};

class IMHttpClient : public Object {
 public:
  explicit IMHttpClient(String url);

  Ref<IMHttpContext> Send(Ref<IMUpload> ul, std::function<void(IMHttpContext&)> callback);
  bool IsBusy() const { return busy || !sendQueue.empty(); }
  void CancelAll() { sendQueue.clear(); }  // an exchange under way goes on
  void Destroy();                          // nobody is called any more

  String url;  // queued requests keep the one they were queued with
  Event<IMHttpContext&> OnResult;

 private:
  static Routine Exchange(Ref<IMHttpClient> client);
  void Step();
  static std::string Body(IMHttpContext& ctx);
  static void Take(IMHttpContext& ctx, std::vector<uint8_t> bytes);

  std::deque<Ref<IMHttpContext>> sendQueue;
  bool busy = false, destroyed = false;
};

}  // namespace game
