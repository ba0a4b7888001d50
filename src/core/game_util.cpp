/*
 * Small services on top of the engine and the game's singletons. Delayed work runs as routines on
 * the Updater's proxy, and work from other threads goes through its queue of actions. The sound
 * functions read the player's settings before each playback, and the text functions chain
 * encryption with Base64. The scene path, the layer names and the tap flag are state shared by all
 * callers.
 */
#include "core/game_util.h"

#include "core/codec/base64.h"
#include "core/codec/encrypt_decrypt.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/save/game_save.h"
#include "core/text/utf8.h"
#include "core/updater.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"

namespace game::GameUtil {

String currentSceneFullPath;

static Routine Delayed(float seconds, std::function<void()> action) {
  co_await Seconds(seconds);
  action();
}

static Routine AtFrameEnd(int frameNum, std::function<void()> action) {
  for (int i = 0; i < frameNum; ++i) co_await EndOfFrame();
  action();
}

RoutineHandle RunDelay(float seconds, std::function<void()> action) {
  return Updater::Instance()->proxy->StartRoutine(Delayed(seconds, std::move(action)));
}

RoutineHandle RunNextFrame(int frameNum, std::function<void()> action) {
  return Updater::Instance()->proxy->StartRoutine(AtFrameEnd(frameNum, std::move(action)));
}

void CancelRunDelay(RoutineHandle handle) {
  Updater::Instance()->proxy->StopRoutine(handle);
}

void RunInMainThread(std::function<void()> action) {
  // PickPhotoDlg::Show asks for the Instance before its answer can come on another thread, where
  // this line needs it.
  Updater::Instance()->actions.Enqueue(std::move(action));
}

static bool clicked = false;
void SetClicked() {
  clicked = true;
  RunNextFrame(1, [] { clicked = false; });
}
bool IsClicked() {
  return clicked;
}

void SetTimeScale(float scale) {
  Clock::SetScale(scale);
}
float GetTimeScale() {
  return Clock::Scale();
}

String currentSceneName() {
  std::string_view name = currentSceneFullPath;
  // Without a slash, rfind gives npos, and npos + 1 is 0, so nothing is cut. "a/b/Home.x" gives
  // "Home".
  name.remove_prefix(name.rfind('/') + 1);
  return name.substr(0, name.rfind('.'));
}

bool IsTouchOnUI() {
  return Input::IsTouchOnUI();
}
bool IsTouchOnUI(int fingerId) {
  return Input::IsTouchOnUI(fingerId);
}

int LayerByName(const String& name) {
  constexpr size_t kMost = 32;  // as many as a mask has bits
  // Names are only appended, so a number once given stays the same while the game runs.
  static std::vector<String> names{"Default"};
  size_t layer = size_t(std::find(names.begin(), names.end(), name) - names.begin());
  // Reached when 32 names are taken and this one is not among them; number 32 would shift out of
  // the mask in GetMask.
  if (layer == kMost) throw Fault(Concat("no number is left for the layer ", name));
  if (layer == names.size()) names.push_back(name);
  return int(layer);
}

int GetMask(std::initializer_list<const char*> layers) {
  uint32_t mask = 0;
  for (const char* name : layers) mask |= 1u << LayerByName(name);
  return int(mask);
}

void SetLayer(Node* node, int layer) {
  node->SetLayer(layer);
  for (Node* child : node->Children()) SetLayer(child, layer);
}

bool IsSoundOn() {
  return MainData::role ? MainData::gameSave()->开启音效 : GameSave::IsDeviceSoundOn();
}
bool IsMusicOn() {
  return MainData::role ? MainData::gameSave()->开启背景音乐 : GameSave::IsDeviceMusicOn();
}

String 字符串加密(const String& text) {
  return ToBase64(EncryptDecrypt::Encrypt(AsBytes(text)));
}

String 字符串解密(const String& text) {
  Bytes bytes;
  if (!FromBase64(text, bytes)) throw CodecError("no Base64");
  return TextFromBytes(AsText(EncryptDecrypt::Decrypt(std::move(bytes))));
}

void PlaySound(const Ref<AudioClip>& clip) {
  AudioSource* source = StaticRoot::Instance()->GlobleAudioSource();
  source->mute = !IsSoundOn();
  if (clip) source->PlayOnce(clip);
}

void PlaySoundBackground(const Ref<AudioClip>& clip) {
  AudioSource* source = StaticRoot::Instance()->GlobleAudioSourceBackground();
  // Comes before the comparison, so that calling this again with the running clip applies a
  // changed setting without starting the music over.
  source->mute = !IsMusicOn();
  if (source->clip == clip) return;
  source->clip = clip;
  source->Play();
}

}  // namespace game::GameUtil
