/*
 * Sends logins and registrations to an account centre over HTTP and hands what came back to a
 * callback. Login and Register build the payload, Ask wraps it in a form with a salted signature,
 * and the Exchange routine waits frame by frame, so the game keeps running. The callback gets an
 * Answer with a transport error, with a parsed reply, or with neither when the bytes could not be
 * read. Addresses and keys come from settings/accounts.json.
 */
#include "login/accounts/account_centre.h"

#include "core/codec/base64.h"
#include "core/codec/compression.h"
#include "core/codec/md5.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text_util.h"
#include "core/updater.h"
#include "engine/log.h"
#include "engine/resource/resource.h"
#include "net/request.h"
#include "net/urls.h"
#include "platform/http.h"

namespace game {
namespace {

constexpr int kAppId = 17;

// Loaded at the first call and kept. If loading throws, the static stays unset and the next call
// tries again.
const BonDocument& Settings() {
  static const BonDocument settings = [] {
    std::string text;
    if (!ReadResource("settings/accounts.json", text)) throw Fault("no settings/accounts.json");
    return BonDocument::FromJsonString(text);
  }();
  return settings;
}

// The same fields travel either as the body of a POST or behind the "?" of a GET.
platform::HttpRequest Start(const String& url, bool usesForm, const platform::HttpForm& form) {
  if (usesForm) return platform::HttpRequest::Post(url, form);
  return platform::HttpRequest::Get(Concat(url, "?", platform::UrlEncode(form)));
}

AccountCentre::Answer Read(std::vector<uint8_t> bytes) {
  AccountCentre::Answer answer;
  try {
    // 0x1F is the first byte of a gzip header and can't begin JSON text, so an uncompressed reply
    // passes through unchanged.
    if (!bytes.empty() && bytes[0] == 0x1F) bytes = GZip::Decompress(std::move(bytes));
    answer.reply = BonDocument::FromJsonString(AsText(bytes));
  } catch (const std::exception& error) {
    // The reply stays none, which is how Says and Complaint recognise an unreadable answer.
    LogWarning("account centre: ", error.what());
  }
  return answer;
}

// Takes its arguments by value: the routine goes on after Ask has returned and its locals are
// gone.
Routine Exchange(String url, bool usesForm, platform::HttpForm form, AccountCentre::Callback callback) {
  platform::HttpRequest request = Start(url, usesForm, form);
  while (!request.IsDone()) co_await NextFrame();
  AccountCentre::Answer answer;
  if (request.GetError().empty()) {
    answer = Read(request.TakeBytes());
  } else {
    answer.transportError = request.GetError();
  }
  co_await NextFrame();
  callback(answer);
}

}  // namespace

bool AccountCentre::Answer::Says(int code) const {
  // An unreadable reply matches no code, whichever is asked for.
  return !reply.IsNone() && reply.GetInt("code") == code;
}

// The transport error comes first, then the centre's own message, then a fixed text when there is
// neither.
String AccountCentre::Answer::Complaint() const {
  if (!transportError.IsNone()) return transportError;
  String message = reply.IsNone() ? String() : reply.GetString("message");
  return message.IsEmpty() ? String("未知的错误") : message;
}

const AccountCentre AccountCentre::kKestrin{"kestrinUrl", true};
const AccountCentre AccountCentre::kTollvane{"tollvaneUrl", false};

void AccountCentre::Ask(const char* operation, const BonDocument& payload, Callback callback) const {
  // The salt goes into the form beside the hash, as the hash can't be recomputed without it.
  // signKey goes into the hash only.
  std::string salt = Concat(Random::Below(65536));
  String signature = MD5::CalcMD5(Concat("&jq_sig_s=", salt, "&", Settings().GetString("signKey")));
  platform::HttpForm form = {{"m", "user"},
                             {"a", operation},
                             {"p", payload.ToJsonString()},
                             {"jq_sig_s", salt},
                             {"jq_sig_key", signature.str()}};
  // The member url is a key of the settings, not an address: kTollvane looks up "tollvaneUrl"
  // here.
  Updater::Instance()->proxy->StartRoutine(
      Exchange(Urls::ForSecrets(Settings().GetString(url)), usesForm, form, std::move(callback)));
}

void AccountCentre::Login(const String& name, const String& password, const String& model,
                          Callback callback) const {
  BonDocument payload{{"platform", MainData::system},
                      {"uname", name},
                      {"model", model},
                      {"source", BonDocument{{"app", BonDocument{{"appid", kAppId}}}}},
                      {"lang", MainData::lang},
                      {"upwd", password}};
  Ask("login", payload, std::move(callback));
}

void AccountCentre::Register(const String& name, const String& password, Callback callback) const {
  // Unlike a login, a registration also sends appSecret, next to the appid.
  BonDocument app{{"appid", kAppId}, {"appsecret", Settings().GetString("appSecret")}};
  BonDocument payload{
      {"uname", name}, {"upwd", password}, {"from", "kardun"}, {"source", BonDocument{{"app", app}}}};
  Ask("register", payload, std::move(callback));
}

}  // namespace game
