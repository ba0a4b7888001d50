// The run-time side of the toolbox: running things later, switching scenes, sounds, touches, layers.
#pragma once

#include <functional>

#include "core/text_util.h"
#include "engine/tree/node.h"

namespace engine {
class AudioClip;
}

namespace game::GameUtil {

// Runs it once, after this many seconds of game time.
RoutineHandle RunDelay(float seconds, std::function<void()> action);
// At the end of the frameNum-th frame from now, this one counting; 0 or less: at once.
RoutineHandle RunNextFrame(int frameNum, std::function<void()> action);
void CancelRunDelay(RoutineHandle handle);
void RunInMainThread(std::function<void()> action);  // from any thread

// True from SetClicked to the end of the frame: only one of several widgets answers a tap.
void SetClicked();
bool IsClicked();

void SetTimeScale(float scale);
float GetTimeScale();

// Through the loading scene, which then loads `path`. Defined in res/.
void LoadScene(const String& path);
extern String currentSceneFullPath;
String currentSceneName();  // without folder and extension

// Asks before a large download over mobile data. Returns the box, or none when it went on at once. Defined in
// ui/.
Node* CheckNetWork(int totalSize, std::function<void()> ok, std::function<void()> cancel);

// As the player has set it; on before there is a player.
bool IsSoundOn();
bool IsMusicOn();
void PlaySound(const Ref<AudioClip>& clip);
void PlaySoundBackground(const Ref<AudioClip>& clip);  // goes on when it is the same clip

bool IsTouchOnUI();
bool IsTouchOnUI(int fingerId);
// Layers have numbers and names: "Default" is 0, any other name gets the next number when it is first used.
int LayerByName(const String& name);
int GetMask(std::initializer_list<const char*> layers);  // a bit for each
void SetLayer(Node* node, int layer);                    // of all below, too
inline void SetLayer(Node* node, const String& layer) {
  SetLayer(node, LayerByName(layer));
}

// The chat channel of the player's guild. Defined in chat/.
void EnterGuildIM();
void ExitGuildIM();

String 字符串加密(const String& text);
String 字符串解密(const String& text);

}  // namespace game::GameUtil
