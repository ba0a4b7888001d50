/*
 * Sends queued requests to a chat server, one at a time. Send queues a context with the address of
 * that moment, Step starts the next one on a frame when none is under way, and Exchange posts it,
 * repeats it after a failure and reports. The outcome travels in the context: code and error are
 * set before the callback and then OnResult get it.
 */
#include "chat/im/http_client.h"

#include "chat/im/im.h"
#include "core/codec/compression.h"
#include "core/codec/encrypt_decrypt.h"
#include "core/lng.h"
#include "core/reflect/bon_util.h"
#include "core/time_util.h"
#include "core/updater.h"
#include "platform/http.h"

namespace game {

BonDocument IMHttpContext::Part(const char* name) const {
  BonDocument part = response.GetBonDocument(name);
  if (part.IsNone()) throw BonException(Concat("a reply without ", name));
  return part;
}

IMHttpClient::IMHttpClient(String address) : url(std::move(address)) {
  Updater::Instance()->OnPreUpdate.Add(Handler<>(this, &IMHttpClient::Step));
}

Ref<IMHttpContext> IMHttpClient::Send(Ref<IMUpload> ul, std::function<void(IMHttpContext&)> callback) {
  auto ctx = New<IMHttpContext>();
  ctx->url = url;
  ctx->ul = std::move(ul);
  ctx->callback = std::move(callback);
  sendQueue.push_back(ctx);
  return ctx;
}

void IMHttpClient::Destroy() {
  // A running Exchange holds a Ref to the client, so it can outlive this call; it sees the flag
  // after its wait and ends without calling back.
  destroyed = true;
  Updater::Instance()->OnPreUpdate.Remove(Handler<>(this, &IMHttpClient::Step));
}

void IMHttpClient::Step() {
  if (busy || sendQueue.empty()) return;
  busy = true;
  Updater::Instance()->proxy->StartRoutine(Exchange(this));
}

// Numbers never repeat, even after a restart: they start at the seconds since 2015.
static int NextNumber() {
  constexpr double kStartOf2015 = 1420070400;
  // The clock is read on the first call only, and later calls add one. A first call at 1420070460
  // makes the seed 60 and returns 61.
  static int snoSeed = int(TimeUtil::UnixTimestampNow() - kStartOf2015);
  return ++snoSeed;
}

std::string IMHttpClient::Body(IMHttpContext& ctx) {
  ctx.sno = NextNumber();
  BonDocument p = BonUtil::ToBon(*ctx.ul, nullptr, true);
  ctx.request = BonDocument{{"ul", String(ctx.ul->GetType().Name())}, {"p", p}, {"sno", ctx.sno}};
  if (const Ref<IMMe>& me = IM::Instance()->me) {
    p.Set("uid", me->id);
    if (!me->auth.IsNone()) ctx.request.Set("auth", me->auth);
  }
  Bytes sealed = EncryptDecrypt::Encrypt(ctx.request.ToBonBytes());
  return std::string(sealed.begin(), sealed.end());
}

void IMHttpClient::Take(IMHttpContext& ctx, std::vector<uint8_t> bytes) {
  try {
    // A gzip stream begins with 0x1F, but a plain document might too. The bytes are replaced only
    // once Decompress returns, so after a CodecError the original is still there to parse.
    if (!bytes.empty() && bytes[0] == 0x1F) {
      try {
        bytes = GZip::Decompress(bytes);
      } catch (const CodecError&) {  // then it may be plain
      }
    }
    ctx.response = BonDocument::FromBonBytes(bytes);
    if (ctx.response.IsNone()) throw BonException("no document");
    ctx.code = ctx.response.GetInt("code");
    ctx.error = nullptr;
    // Any readable reply, whatever its code, ends the loop in Exchange, which counts this down to
    // -1. It comes after the parsing, so a throw above leaves the remaining attempts.
    ctx.retry = 0;
  } catch (const std::exception& fault) {
    ctx.error = Lng::GetText("数据解析错误");
    ctx.code = -1;
    LogWarning("下行数据解析错误 ", fault.what());
  }
}

Routine IMHttpClient::Exchange(Ref<IMHttpClient> client) {
  constexpr double kFirst = 10, kPatience = 20;  // seconds to the first sign, and without progress
  Ref<IMHttpContext> ctx = client->sendQueue.front();
  client->sendQueue.pop_front();
  // Built once, before the loop, so the up to three attempts (retry 2, 1, 0) carry the same bytes
  // and the same sno.
  std::string body = Body(*ctx);
  platform::HttpOptions options;
  options.headers = {"Content-Type: application/octet-stream"};
  for (; ctx->retry >= 0; --ctx->retry) {
    ctx->sendTime = TimeUtil::UnixTimestampNow();
    platform::HttpRequest transfer = platform::HttpRequest::PostBytes(ctx->url.view(), body, options);
    float progress = 0;
    double deadline = ctx->sendTime + kFirst;
    while (!transfer.IsDone() && TimeUtil::UnixTimestampNow() < deadline) {
      if (transfer.GetProgress() != progress) {
        progress = transfer.GetProgress();
        // Progress moves the deadline on from now: a change at 8 s puts it at 28 s instead of 10
        // s.
        deadline = TimeUtil::UnixTimestampNow() + kPatience;
      }
      co_await NextFrame();
    }
    if (client->destroyed) break;
    if (transfer.IsDone() && transfer.GetError().empty()) {
      Take(*ctx, transfer.TakeBytes());
      continue;
    }
    ctx->code = -1;
    ctx->error = Lng::GetText("UI.网络错误");
    LogWarning(transfer.IsDone() ? "Err:" + transfer.GetError() : "访问超时");
  }
  // Cleared before the callback, so IsBusy there no longer counts this exchange.
  client->busy = false;
  if (client->destroyed) co_return;
  if (ctx->callback) Guard("chat reply", [&] { ctx->callback(*ctx); });
  client->OnResult(*ctx);
}

}  // namespace game
