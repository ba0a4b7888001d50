/*
 * Lets a download start at once, asks the player first, or refuses it, and returns the box it
 * opened, or null if it went straight on.
 */
#include "core/game_util.h"
#include "platform/device.h"
#include "ui/boxes/message_box.h"

namespace game::GameUtil {

constexpr int kLarge = 3 * 1024 * 1024;  // above this a phone's data network is not used unasked

Node* CheckNetWork(int totalSize, std::function<void()> ok, std::function<void()> cancel) {
  platform::Network network = platform::Device::Instance().network;
  // Nothing to fetch passes even without a network.
  if (totalSize > 0 && network == platform::Network::None) {
    return MessageBox::Show("无法连接网络", "无法连接网络", std::move(cancel));
  }
  if (totalSize > kLarge && network == platform::Network::Mobile) {
    return MessageBox::Show("警告", "建议在WIFI环境下下载数据，是否继续？", std::move(ok), std::move(cancel));
  }
  if (ok) ok();
  return nullptr;
}

}  // namespace game::GameUtil
