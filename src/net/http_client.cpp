/*
 * Takes requests through their whole exchange with one server. Send puts a context in the queue,
 * and Step, run before each update, starts the Exchange routine when no other is under way.
 * Exchange has Prepare build the form once and posts it until Take accepts a reply or the tries
 * run out; Finish then merges the reply and runs commands, callback and listeners in that order.
 * `busy` is held from the start of Exchange to Finish, so replies are merged in the order of the
 * queue.
 */
#include "net/http_client.h"

#include "core/codec/base64.h"
#include "core/codec/compression.h"
#include "core/codec/md5.h"
#include "core/codec/protocol_settings.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/updater.h"
#include "core/workers.h"
#include "data/player/role.h"
#include "engine/log_output.h"
#include "net/commands.h"
#include "net/needed_pieces.h"
#include "net/response.h"
#include "net/secrets.h"
#include "net/urls.h"
#include "platform/http.h"

namespace game {
namespace {

constexpr double kPatience = 20;            // seconds without progress
constexpr size_t kDecodedAtOnce = 1 << 20;  // more bytes go to a worker, packed or not

}  // namespace

struct HttpClient::Form {
  platform::HttpForm fields;
};

// A reply on its way from bytes to a document, maybe in a worker. It is read only once `done` is set.
struct HttpClient::Decoding {
  std::vector<uint8_t> bytes;
  BonDocument document = nullptr;
  std::string shown;  // for the log
  std::string error;
  std::atomic<bool> done = false;

  void Run() {
    try {
      // 0x1F is the first byte of a gzip header, and no JSON text starts with it.
      if (!bytes.empty() && bytes[0] == 0x1F) Unzip();
      document = BonDocument::FromJsonString(AsText(bytes));
      if (document.IsNone()) error = "no document";
      if (IsLogRead()) shown = HideSecrets(document.ToJsonString());
    } catch (const std::exception& fault) {
      // The fault is kept as text so that Run still gets to `done`; without that Exchange would
      // wait for ever.
      error = fault.what();
    }
    // Pairs with the acquire in Exchange: whoever sees `done` set sees the other fields complete
    // too.
    done.store(true, std::memory_order_release);
  }

 private:
  void Unzip() {
    try {
      bytes = GZip::Decompress(bytes);
    } catch (const CodecError&) {  // perhaps it isn't packed after all
    }
  }
};

HttpClient::HttpClient(String address) : url(std::move(address)) {
  Updater::Instance()->OnPreUpdate.Add(Handler<>(this, &HttpClient::Step));
}

Ref<GameCmdContext> HttpClient::Send(Ref<Base_Upload> ul, Callback callback, bool isMode) {
  Ref<GameCmdContext> ctx = ul->ToCTX();
  ctx->callback = std::move(callback);
  ctx->isMode = isMode;
  // The tries left after the first: the loop in Exchange runs with 2, 1 and 0.
  ctx->retry = 2;
  ctx->adjustRespose = adjustRespose;
  Send(ctx);
  return ctx;
}

void HttpClient::Send(Ref<GameCmdContext> ctx) {
  if (MainData::isError) return DropAll();
  if (ctx->isMode) ShowWaiting();
  sendQueue.push_back(std::move(ctx));
}

// What is dropped here gets neither callback nor OnResult. An exchange already under way goes on
// to its end.
void HttpClient::DropAll() {
  sendQueue.clear();
  HideWaiting(false);
}

void HttpClient::Destroy() {
  // Exchange holds a Ref to the client and looks at this flag after its waits; once it is set, the
  // routine returns before Finish.
  destroyed = true;
  HideWaiting(false);
  Updater::Instance()->OnPreUpdate.Remove(Handler<>(this, &HttpClient::Step));
}

void HttpClient::Step() {
  if (MainData::isError) return DropAll();
  Component* host = Updater::Instance()->proxy.Get();
  if (!busy && !sendQueue.empty() && host) host->StartRoutine(Exchange(this));
}

void HttpClient::Prepare(GameCmdContext& ctx, Form& form) {
  const ProtocolSettings& settings = ProtocolSettings::Get();
  // The request number must be in `p` before the body is made from it. Player 42's eighth such
  // request, at server time 5000, gets "42|5000|7".
  if (As<Base_UploadWithRId>(ctx.ul.Get())) {
    ctx.p.Set("rid",
              Concat(MainData::role ? MainData::role->uId : 0, "|", MainData::ServerTimeInt(), "|", rid++));
  }
  std::string body = ctx.p.ToJsonString();
  if (encryption) body = QVBase64::encodeEx(body, true, true).str();
  std::string salt = Concat(Random::Below(65536));
  form.fields = {{"m", ctx.m.str()},
                 {"a", ctx.a.str()},
                 {"s", ctx.serialNumber.str()},
                 {"p", std::move(body)},
                 {"v", MD5::CalcMD5(Concat(ctx.m, ctx.a, ctx.serialNumber, settings.checkKey)).str()}};
  if (!MainData::auth.IsNone()) form.fields.emplace_back("auth", MainData::auth.str());
  form.fields.emplace_back("jq_sig_s", salt);
  form.fields.emplace_back("jq_sig_key",
                           MD5::CalcMD5(Concat("&jq_sig_s=", salt, "&", settings.signKey)).str());
}

void HttpClient::Begin(GameCmdContext& ctx, const String& url) {
  LogInfo("发送数据: ", HideSecrets(ctx.ToString()), "到: ", url);
  // Set anew for each try, so that CMD_SyncTime measures the last try alone and not the failed
  // ones before it.
  ctx.sendTime = TimeUtil::UnixTimestampNow();
}

void HttpClient::Fail(GameCmdContext& ctx, const String& why) {
  ctx.error = Lng::GetText("UI.网络错误");
  ctx.code = -1;
  LogError(why);
}

std::shared_ptr<HttpClient::Decoding> HttpClient::Decode(std::vector<uint8_t> bytes) {
  auto reply = std::make_shared<Decoding>();
  reply->bytes = std::move(bytes);
  if (reply->bytes.size() > kDecodedAtOnce) {
    // The lambda shares ownership of `reply`, which thus outlives an Exchange that ends before the
    // worker does.
    RunInWorker([reply] { reply->Run(); });
  } else {
    reply->Run();
  }
  return reply;
}

void HttpClient::Take(GameCmdContext& ctx, Decoding& reply) {
  ctx.response = std::move(reply.document);
  // Success without the pieces asked for is made unreadable, so that the request is tried again
  // while tries are left. A reply with another code needs no pieces.
  if (!ctx.response.IsNone() && ctx.response.GetInt("code") == 0 && !HasNeededPieces(*ctx.ul, ctx.response)) {
    reply.error = Concat("nothing of what was asked for: ", reply.shown);
    ctx.response = nullptr;
  }
  if (ctx.response.IsNone()) {
    LogError("下行数据解析错误 ", reply.error);
    ctx.error = Lng::GetText("数据解析错误");
    ctx.code = -1;
    return;
  }
  LogInfo("收到数据: ", reply.shown);
  ctx.code = ctx.response.GetInt("code");
  ctx.error = nullptr;
  // Ends the loop in Exchange, where --retry makes this -1. A refusal ends it too; only lost or
  // unreadable replies are repeated.
  ctx.retry = 0;
}

Routine HttpClient::Exchange(Ref<HttpClient> client) {
  client->busy = true;
  Ref<GameCmdContext> ctx = client->sendQueue.front();
  client->sendQueue.pop_front();
  Form form;
  client->Prepare(*ctx, form);
  for (; ctx->retry >= 0; --ctx->retry) {
    Begin(*ctx, client->url);
    platform::HttpRequest transfer = platform::HttpRequest::Post(client->url, form.fields);
    float progress = 0;
    double deadline = TimeUtil::UnixTimestampNow() + kPatience;
    while (!transfer.IsDone() && TimeUtil::UnixTimestampNow() < deadline) {
      if (transfer.GetProgress() != progress) {
        progress = transfer.GetProgress();
        // Progress moves the deadline: a transfer that advances every 15 seconds may take minutes,
        // one that stands still is given up after 20 seconds.
        deadline = TimeUtil::UnixTimestampNow() + kPatience;
      }
      co_await NextFrame();
    }
    if (client->destroyed) co_return;
    if (!transfer.IsDone()) {
      Fail(*ctx, "访问超时");
    } else if (!transfer.GetError().empty()) {
      Fail(*ctx, Concat("Err:", transfer.GetError()));
    } else {
      std::shared_ptr<Decoding> reply = Decode(transfer.TakeBytes());
      while (!reply->done.load(std::memory_order_acquire)) co_await NextFrame();
      if (client->destroyed) co_return;
      Take(*ctx, *reply);
    }
  }
  client->Finish(*ctx);
}

void HttpClient::QueueCommands(GameCmdContext& ctx) {
  // Merging comes before the commands and the callback, so that these see the new state.
  if (!ctx.response.IsNone()) {
    // A reply that can't be merged counts as unreadable.
    if (!Guard("reply", [&] { ctx.GenResponseData(); })) {
      ctx.code = -1;
      ctx.error = Lng::GetText("数据解析错误");
    }
  }
  if (!ctx.error.IsEmpty() && !ctx.isPoll) MainData::cmds.push_back(New<CMD_ShowMsg>(ctx.error));
  if (ctx.response.IsNone() || !ctx.error.IsEmpty()) return;
  if (syncTime && ctx.responseData->serverTime != 0) {
    MainData::cmds.push_back(New<CMD_SyncTime>(double(ctx.responseData->serverTime)));
  }
  bool isRefusedPoll = ctx.isPoll && ctx.code > 0;  // every poll would say so again
  if (!ctx.responseData->message.IsEmpty() && !isRefusedPoll) {
    MainData::cmds.push_back(New<CMD_ShowMsg>(ctx.responseData->message));
  }
}

void HttpClient::Finish(GameCmdContext& ctx) {
  busy = false;
  QueueCommands(ctx);
  while (!MainData::cmds.empty()) {
    Ref<Base_Cmd> command = MainData::cmds.front();
    // Taken off before it runs, so that a command that fails isn't met again.
    MainData::cmds.pop_front();
    Guard("command", [&] { command->Exec(ctx); });
  }
  // Requests that the commands have just queued count too, so the waiting display stays up between
  // two modal requests.
  bool moreModal = std::any_of(sendQueue.begin(), sendQueue.end(), [](auto& next) { return next->isMode; });
  if (ctx.isMode && !moreModal) HideWaiting(true);
  if (ctx.dontCallbackOnError && ctx.code != 0) return;
  if (ctx.callback) Guard("callback", [&] { ctx.callback(ctx); });
  OnResult(ctx);
}

bool HttpClient::IsAnythingAsked() {
  return GSHttp::IsAsked() || GWHttp::IsAsked() || GUCHttp::IsAsked();
}

GSHttp::GSHttp() : OneHttpClient(Urls::gsUrl) {
  syncTime = true;
}
GWHttp::GWHttp() : OneHttpClient(Urls::gwUrl) {}
GUCHttp::GUCHttp() : OneHttpClient(Urls::gucUrl()) {}

}  // namespace game
