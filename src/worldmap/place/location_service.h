// Where the player is: runs the device's location service while the player's switch is on. Without it the
// player is where he last was.
#pragma once

#include "core/game.h"
#include "engine/tree/node.h"

namespace game {

struct LngLat {
  float lng = 0, lat = 0;
};

struct LocationManagerX {
  static void Start();
  static void Stop();
  static int Status();
  static LngLat LastLocation();  // 0 for what cannot be read
  static LngLat Parse(std::string_view text);
};

class CustomLocationService : public Component {
  TYPE(CustomLocationService, Component)
  enum State { LS_State_无定位, LS_State_定位初始化, LS_State_定位中, LS_State_未知, LS_State_选择重新定位 };
  static inline Ptr<CustomLocationService> instance;
  static Vec2 Position();  // longitude, latitude; even without a service

  Vec2 position() const;
  bool IsLocationEnable() const { return curState == LS_State_定位中; }
  bool is定位失败() const { return curState == LS_State_无定位; }
  bool is正在定位() const { return curState == LS_State_定位初始化; }
  void Init() { curState = LS_State_未知; }  // after the switch has changed
  bool is教学 = false;                       // a lesson about it is under way

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  void Enter(int state);
  void Watch();
  void GiveUp();
  int curState = LS_State_未知, nextState = -1;
  bool 开启GPSBackup = false, 地图GPS提示过 = false;
  float timer = 0;
  int maxWait = 20;  // seconds for the first fix
};

// Turns it on and off.
class ButtonGPS : public Component {
  TYPE(ButtonGPS, Component)
  FIELD(trsBtn开启, Ptr<Node>);
  FIELD(trsBtn关闭, Ptr<Node>);
  ACTION(Callback_Btn_开启) { Switch(true); }
  ACTION(Callback_Btn_关闭) { Switch(false); }
  void SetIsOpen(bool open);
  void Started() override;
  void Frame() override;

 private:
  void Switch(bool on);
  bool isOpen = false;
};

}  // namespace game
