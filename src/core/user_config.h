// The build's fixed switches and numbers.
#pragma once

namespace game {

// Gives the build its constants: switches as bool; sizes, versions and numbered choices as int.
// They are constexpr, so no object is needed, nothing sets them at run time and a new value takes
// a rebuild. Languages and regions each count from 0, and the current one is chosen by naming
// another constant: LANGUAGE_当前语种 is LANGUAGE_简体中文, thus 0.
struct UserConfig_H {
  static constexpr int STATIC_ITEM_MAINDATA = 0;
  static constexpr int STATIC_ITEM_GUCDATA = 1;
  // One more than the highest index above, 1; a new item must raise it.
  static constexpr int STATIC_COUNT_静态对像个数 = 2;
  static constexpr bool IS_打印建筑覆盖 = true;
  static constexpr bool IS_本地完整资源 = false;
  static constexpr int CAMERA_SCALE_NUMBER = 75;
  static constexpr int LANGUAGE_简体中文 = 0;
  static constexpr int LANGUAGE_繁体中文 = 1;
  static constexpr int LANGUAGE_英语 = 2;
  static constexpr int LANGUAGE_当前语种 = LANGUAGE_简体中文;
  static constexpr int 默认位置_latitude = 6007420;
  static constexpr int 默认位置_longitude = 11631509;
  static constexpr bool 允许选择地理位置 = false;
  static constexpr int SIZE_好手机 = 480;
  static constexpr bool IS_跳过教学 = false;
  static constexpr bool IS_画红线 = false;
  static constexpr bool IS_画建筑坐标 = false;
  static constexpr bool IS_RELEASE = true;
  static constexpr bool IS_画大岛 = true;
  static constexpr bool IS_画云 = true;
  static constexpr bool IS_画建筑 = true;
  static constexpr bool IS_登录测试服务器 = true;
  static constexpr bool IS_跑圈地图可编辑 = false;
  static constexpr bool IS_摆障碍 = false;
  static constexpr bool IS_查找重叠建筑 = false;
  static constexpr int Encoding_VER = 1;
  static constexpr int GAME_VER = 36;
  static constexpr int SENSITIVE_WORD_VER = 2;
  static constexpr int 行政区域_中国内地 = 0;
  static constexpr int 行政区域_中国台湾 = 1;
  static constexpr int 行政区域_韩国 = 2;
  static constexpr int 行政区域_当前区域 = 行政区域_中国内地;
  static constexpr bool IS_APPSTORE开服 = false;
  static constexpr bool IS_通知 = true;
  static constexpr bool IS_截屏 = true;
  static constexpr bool IS_缓冲种子信息 = true;
};

}  // namespace game
