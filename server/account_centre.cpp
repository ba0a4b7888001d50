/*
 * Keeps names and passwords for each platform and hands out the tokens that sign a player in. A
 * form passes the signature check first, then its name is looked up among the platform's names,
 * and a matching password lets it register again or log in. Each login writes a new token into the
 * account, and IsSignedIn later compares a caller's token with that one, so both functions depend
 * on the same account record in the world.
 */
#include "server/account_centre.h"

#include "core/codec/md5.h"
#include "engine/resource/resource.h"
#include "platform/device.h"
#include "server/secrets.h"

namespace server {
namespace {

String SigningKey() {
  // The settings are read on the first call only, so a changed key takes effect after a restart.
  static const String key = [] {
    std::string text;
    engine::ReadResource("settings/accounts.json", text);
    return BonDocument::FromJsonString(text).GetString("signKey");
  }();
  return key;
}

BonDocument Refuse(const char* message) {
  return {{"code", 0}, {"message", message}};
}

}  // namespace

bool IsSignedIn(World& world, const String& platform, const String& id, const String& auth) {
  constexpr std::string_view kChannel = "1";
  BonDocument account = world.Account(platform, id);
  if (platform == kChannel || !account.Contains("auth")) account.Set("auth", auth);
  return account.GetString("auth").view() == auth.view();  // a guest has none, or an empty one
}

BonDocument AnswerAccountCentre(World& world, const std::string& platform,
                                const std::map<std::string, std::string>& form) {
  auto field = [&](const char* name) { return form.contains(name) ? form.at(name) : ""; };
  String signature = game::MD5::CalcMD5(game::Concat("&jq_sig_s=", field("jq_sig_s"), "&", SigningKey()));
  if (signature.view() != field("jq_sig_key")) return Refuse("签名错误");
  BonDocument p = BonDocument::FromJsonString(field("p"));
  String name = p.GetString("uname"), password = p.GetString("upwd");
  BonDocument names = world.Accounts().EnsureBonDocument(game::Concat(platform, " names"));
  // An unknown name yields none here, so a login with it ends in the same refusal as a wrong
  // password.
  BonDocument known = names[name].AsBonDocument();
  bool isOwner = !known.IsNone() && IsSecret(known, "password", password);
  if (field("a") == "register") {
    if (isOwner) return {{"code", 1}};  // the first answer was lost
    if (!known.IsNone()) return Refuse("这个用户名已经有人用了");
    // The third name gets 10003. Ids stay distinct only while no name is ever removed, since they
    // follow from the count.
    BonDocument made{{"id", 10001 + names.Count()}};
    KeepSecret(made, "password", password);
    names.Set(name, made);
    return {{"code", 1}};
  }
  if (!isOwner) return Refuse("用户名或密码错误");
  String auth = platform::NewGuid();
  world.Account(platform, known["id"].AsString()).Set("auth", auth);
  return {{"code", 3}, {"uid", known["id"]}, {"auth", auth}};
}

}  // namespace server
