// A player's settings on this device: MainData::gameSave().
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class GameSave : public Base_Data {
  TYPE(GameSave, Base_Data)
  static constexpr const char* fileName = "GameSave";
  static constexpr int FALSE = 0, TRUE = 1;

  FIELD_SET(lastUID, "", String);
  FIELD_SET(lastPsd, "", String);
  FIELD_SET(saveName, "ZUL_Save", String);
  FIELD_SET(renderOrnamental, true, bool);
  FIELD_SET(renderBackground, true, bool);
  FIELD(renderBackground_1x, bool);
  FIELD(saveLoginInf, int);
  FIELD_SET(nationVer, "", String);
  FIELD(LoginPassage, int);
  FIELD_SET(IS夜间不提醒, true, bool);
  FIELD(开启GPS, bool);
  FIELD_SET(OpenRemind收钱, true, bool);
  FIELD(OpenRemind收粮, bool);
  FIELD(OpenRemind收蛋, bool);
  FIELD(OpenRemind魔力空间, bool);
  FIELD(OpenRemind建筑修建完毕, bool);
  FIELD(OpenRemind建筑升级完毕, bool);
  FIELD(OpenRemind雷达, bool);
  FIELD(OpenRemind喂食, bool);
  FIELD(OpenRemind猎人屋, bool);
  FIELD(OpenRemind贸易站, bool);
  FIELD_SET(weddingSave, "", String);
  FIELD(sereachSex, int);
  FIELD(sereachLevel, int);
  FIELD_SET(auto怪兽球抓星级, 3, int);
  FIELD(auto怪兽球抓级别, int);
  FIELD_SET(auto怪兽球抓新怪, true, bool);
  FIELD_SET(auto怪兽球抓蓝怪, true, bool);
  FIELD_SET(auto怪兽球抓星级怪, true, bool);
  FIELD_SET(auto怪兽球抓级别怪, true, bool);
  FIELD(auto抓怪次数, int);
  FIELD_SET(开启音效, true, bool);
  FIELD_SET(开启背景音乐, true, bool);
  FIELD(副本场景, int);
  FIELD(劫镖场景, int);
  FIELD(历练塔场景, int);
  FIELD(天梯场景, int);
  FIELD(藏宝阁场景, int);
  FIELD(切磋场景, int);
  FIELD(天界历练场景, int);
  FIELD(要塞场景, int);
  FIELD_SET(孵化所父母mypId, "", String);
  FIELD_SET(魔力空间mypId, "", String);
  FIELD(全知馆显示时间, int);
  FIELD(交易所显示时间, int);
  FIELD(喂养宝宝显示时间, int);
  FIELD(师徒显示时间, int);
  FIELD(MapBtnLSTips, int);
  FIELD_SET(加速战斗倍数, 1, int);

  // Defined in data/, as are all of these: the file is the logged-in player's.
  void Load();  // keeps what is here when there is no file
  void Save();
  void Clear();  // deletes the file
  void Delete() {}
  static bool IsKept(std::string_view field);  // in the player's file

  // The two sound switches are the device's, not the player's.
  void LoadGlobalData();
  void SaveGlobalData();
  // For as long as nobody has logged in. What was never switched is on.
  static bool IsDeviceSoundOn();
  static bool IsDeviceMusicOn();

  bool 小岛特效() const;  // the island's background effect, for the picture quality in use
  void Set小岛特效(bool value);
};

}  // namespace game
