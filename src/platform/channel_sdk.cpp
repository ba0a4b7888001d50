/*
 * Logs a desktop player in without a channel, by answering with the JSON of a guest account. The
 * account is the device's id together with a token from the credential store, and the answer comes
 * inside the call to login.
 */
#include "platform/channel_sdk.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "platform/credentials.h"
#include "platform/device.h"

namespace platform {

// The same account at every start.
static std::string Guest() {
  const std::string& id = Device::Instance().id;
  engine::String token = LoadCredential("channel", id);
  // A token is drawn only when no stored one can be had, and is kept under the device's id for the
  // next start.
  if (token.IsNone()) {
    token = NewGuid();
    SaveCredential("channel", id, token);
  }
  rapidjson::StringBuffer json;
  rapidjson::Writer writer(json);
  writer.StartObject();
  writer.Key("isSuc");
  writer.Bool(true);
  writer.Key("isSwitchAccount");
  writer.Bool(false);
  // A guest has no name of its own, so the id fills all four fields.
  for (const char* name : {"userID", "sdkUserID", "username", "sdkUsername"}) {
    writer.Key(name);
    writer.String(id.c_str());
  }
  writer.Key("token");
  writer.String(token.c_str());
  writer.EndObject();
  return json.GetString();
}

void DesktopChannelSdk::login() {
  answer_("OnLoginSuc", Guest());
}

}  // namespace platform
