// The chat client's voice messages: recorded, written down by the speech service, sent, fetched and played.
#include "chat/im/im.h"
#include "chat/voice/amr_recorder_player.h"
#include "chat/voice/speech.h"
#include "core/codec/base64.h"
#include "core/save/expire_cache.h"
#include "core/time_util.h"
#include "core/updater.h"
#include "engine/tree/stage.h"
#include "platform/device.h"
#include "platform/http.h"

namespace game {

using platform::HttpRequest;

// A key becomes part of a file path and of a download address, so nothing but 32 lowercase hex
// digits passes. PlayMsg also relies on the length when it cuts out the first four characters.
bool IM::IsVoiceKey(const String& key) {
  constexpr size_t kLength = 32;
  return key.size() == kLength && key.view().find_first_not_of("0123456789abcdef") == std::string::npos;
}

String IM::VoiceKeyToPath(const String& key) {
  return Concat("voice/", key, ".amr");
}

// The returned key names the recording's file, and is what SendVoiceMsg later takes to find the
// bytes. None means that no path could be had and nothing is being recorded. A maxTime of 60 is
// cut to 30.
String IM::StartTalk(int maxTime) {
  constexpr int kLongest = 30;
  String key = platform::NewGuid(), path;
  if (!Guard("recording", [&] { path = ExpireCache::GetPath(VoiceKeyToPath(key)); })) return nullptr;
  AmrRecorderPlayer::StartRecord(path, std::min(maxTime, kLongest));
  return key;
}

bool IM::StopTalk() {
  return AmrRecorderPlayer::StopRecord();
}

bool IM::IsVoiceDownloaded(const String& key) const {
  String path;
  bool isToday;
  return IsVoiceKey(key) && ExpireCache::TryGetPath(VoiceKeyToPath(key), path, isToday);
}

// A recording that is not in the cache does not stop the message: it goes out at once with its key
// and extra but no voice data, and without a try at writing it down.
void IM::SendVoiceMsg(const Ref<IIMChatTarget>& target, const String& voiceKey, bool voiceToText,
                      const String& extra) {
  auto msg = New<IMMsgForSend>();
  msg->voice = voiceKey;
  msg->extra = extra;
  bool hasBytes = !voiceKey.IsNone() && ExpireCache::TryLoad(VoiceKeyToPath(voiceKey), msg->voiceData);
  if (voiceToText && hasBytes)
    Updater::Instance()->proxy->StartRoutine(Transcribe(this, target, msg));
  else
    SendMsg(target, msg);
}

// The message goes out however this ends, with what text it has by then.
Routine IM::Transcribe(Ref<IM> im, Ref<IIMChatTarget> target, Ref<IMMsgForSend> msg) {
  // The routine lasts over many frames, so im, target and msg are held by counted references of
  // its own. Each step that fails clears good or leaves the text unset, and control still falls
  // through to SendMsg.
  SpeechSettings service;
  bool good = Guard("speech", [&] { service = SpeechSettings::Read(); });
  // The token is kept on the IM and serves later messages too. One fetched at real time 100 with
  // expires_in 3600 is used until 3700, then asked for anew.
  if (good && (im->access_token.IsNone() || Clock::RealTime() > im->expiresTime)) {
    platform::HttpForm query = {{"grant_type", "client_credentials"},
                                {"client_id", service.clientId.str()},
                                {"client_secret", service.clientSecret.str()}};
    HttpRequest asked = HttpRequest::Get(service.tokenUrl.str() + "?" + platform::UrlEncode(query));
    while (!asked.IsDone()) co_await NextFrame();
    good = asked.GetError().empty() && Guard("speech", [&] {
             auto token = BonDocument::FromJsonString(AsText(asked.GetBytes()));
             im->access_token = token.GetString("access_token");
             im->expiresTime = Clock::RealTime() + token.GetInt("expires_in");
             if (im->access_token.IsEmpty()) throw Fault("no token");
           });
  }
  if (good) {
    platform::HttpForm query = {{"cuid", platform::Device::Instance().id}, {"token", im->access_token.str()}};
    platform::HttpOptions options;
    options.headers = {"Content-Type: audio/amr;rate=8000"};
    std::string url = service.recogniseUrl.str() + "?" + platform::UrlEncode(query);
    // The body is the bare recording, not a form, so the id and the token travel in the address
    // and the header tells the format.
    HttpRequest asked = HttpRequest::PostBytes(url, std::string(AsText(msg->voiceData)), options);
    while (!asked.IsDone()) co_await NextFrame();
    if (asked.GetError().empty())
      Guard("speech", [&] { msg->text = BestGuess(String(AsText(asked.GetBytes()))); });
  }
  im->SendMsg(target, msg);
}

// --- listening ---

void IM::PlayMsg(const IMMsg& msg) {
  if (msg.voice.IsEmpty()) return;
  if (!IsVoiceKey(msg.voice)) return LogWarning("下载语音出错：", msg.voice);
  // Noted before the cache and the running downloads are looked at, because Download plays only
  // the voice asked for last. If A is still loading when B is chosen, A is saved on arrival but
  // stays silent.
  lastVoice = msg.voice;
  if (Bytes kept; ExpireCache::TryLoad(VoiceKeyToPath(msg.voice), kept)) {
    AmrRecorderPlayer::Play(kept);
    return;
  }
  // A second press while the same voice is loading starts no second request. The first one still
  // plays it, as lastVoice names it again.
  if (!downloadingVoices.insert(msg.voice.str()).second) return;
  std::string_view key = msg.voice;
  DateTime day = TimeUtil::Timestamp2DateTime(msg.time);
  char date[16];
  std::snprintf(date, sizeof date, "%04d%02d%02d", day.year, day.month, day.day);
  // Files lie by day and then by the key's first two pairs of digits: a key that begins with 3fa9
  // is under 3f/a9/ in the folder of the message's day.
  String url = Concat(voiceUrlRoot, date, "/", key.substr(0, 2), "/", key.substr(2, 2), "/", key, ".amr");
  Updater::Instance()->proxy->StartRoutine(Download(this, msg.voice, url));
}

Routine IM::Download(Ref<IM> im, String key, String url) {
  HttpRequest asked = HttpRequest::Get(url);
  while (!asked.IsDone()) co_await NextFrame();
  // Taken out before the error is looked at; otherwise a failed download would block every later
  // try for this key.
  im->downloadingVoices.erase(key.str());
  if (!asked.GetError().empty()) {
    LogWarning("下载语音出错：", asked.GetError());
    co_return;
  }
  Guard("voice", [&] { ExpireCache::Save(VoiceKeyToPath(key), asked.GetBytes()); });
  if (key == im->lastVoice) AmrRecorderPlayer::Play(asked.GetBytes());  // though the disk may be full
}

}  // namespace game
