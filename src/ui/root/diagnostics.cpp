/*
 * Draws a developer overlay from a prefab: Show copies it under the static root, and Frame counts
 * frames and rewrites the text each time, while the rate itself is renewed about twice a second.
 */
#include "ui/root/diagnostics.h"

#include <cstdio>

#include "core/main_data.h"
#include "core/root/static_root.h"
#include "engine/draw/text.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "platform/device.h"

namespace game {

REGISTER(GameTestUI, "GameTestUI")
REGISTER(TestPointClick, "TestPointClick")

void GameTestUI::Show() {
  if (Ref<Template> seed = Load<Template>("UI/Common/GameTestUI.prefab"))
    seed->Copy(StaticRoot::Instance()->root());
}

void GameTestUI::Started() {
  // Otherwise the first rate would be taken over all the time since the clock's zero.
  lastInterval = Clock::RealTime();
}

void GameTestUI::Frame() {
  ++frames;
  double now = Clock::RealTime();
  if (now > lastInterval + updateInterval) {
    // Divides by the time that really passed: 31 frames in 0.51 s give 60.78.
    currFPS = float(frames / (now - lastInterval));
    frames = 0;
    lastInterval = now;
  }
  platform::Heap heap = platform::HeapUse();
  // Cuts to one decimal, a third becoming 33.3; nothing reserved gives 0 instead of a division by
  // zero.
  float share = heap.reserved ? float(int(float(heap.used) / float(heap.reserved) * 1000)) / 10 : 0;
  char text[160];
  std::snprintf(text, sizeof text, "\nFPS: %.2f\n内存: %.1f%%\n%zuK/%zuK", double(currFPS), double(share),
                heap.used / 1000, heap.reserved / 1000);
  info->SetText(Concat("服务器时间: ", TimeUtil::GetDateText_YYMMDD_HHMMSS(MainData::ServerTimeInt()), text));
}

void TestPointClick::OnPointerClick(PointerEvent*) {
  LogInfo("abc");
}
void TestPointClick::OnPointerUp(PointerEvent*) {
  LogInfo("Cliced me~~");
}

}  // namespace game
