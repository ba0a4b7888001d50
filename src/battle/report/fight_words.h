// The words and numbers of battle reports.
#pragma once

namespace game {

// Keys and values that the game server may write. The client reads a part of them.
struct FightKeyword {
// The name is also the text: WORD(Init) defines Init as "Init". Renaming a constant therefore
// changes the key that is looked for in the report.
#define WORD(name) static constexpr const char* name = #name;
// Takes exactly eight names; those left over get a WORD of their own.
#define WORDS(a, b, c, d, e, f, g, h) WORD(a) WORD(b) WORD(c) WORD(d) WORD(e) WORD(f) WORD(g) WORD(h)
  WORDS(A, B, BBack, Init, Process, Result, Monsters, ResId)
  WORDS(Name, Level, HP, HPMax, QiShi, From, To, State)
  WORDS(Dot_ZhongDu, Target, BAll, AAll, BX, BY, JueZhaoId, Side)
  WORDS(Index, ShanBi, BaoJi, GeDang, FanJi, EffectA, DurationA, DurationB)
  WORDS(BuffA, WuZhiBaTi, YingZhiBaTi, TianLei, JiFeng, LiZhiBaTi, TianZhiBaTi, RenXing)
  WORDS(MingZhong, OverlayB, RateB, EffectB, BuffB, Clear, Yun, Shui)
  WORDS(ZhongDu, JueDuiFangYu, YinShen, Dong, PuTongGongJi, FaShuGongJi, JueJiGongJi, PuTongGongJiR)
  WORDS(FaShuGongJiR, JueJiGongJiR, PuTongFangYu, FaShuFangYu, JueJiFangYu, PuTongFangYuR, FaShuFangYuR, Type)
  WORDS(JueJiFangYuR, Recovery, KongZhi, XiXue, NoDamage, Win, XianGong, ZhiYeId)
  WORDS(HpRemain, RSkill, RSkills, RSId, CD, IndexTo, MaBi, Buff)
  WORDS(RSkillBuff, Id, Lv, Silence, HuiFu, PGFG, HuDun, PTHuDun)
  WORD(Link)
  WORD(JF)
  WORD(Round)
  WORD(ShiHua)
  WORD(ShiMing)
#undef WORDS
#undef WORD
  static constexpr const char* JiaGong = "GongJi";
  // From here on name and text differ, so these can't come from WORD.
  static constexpr const char* JiaFang = "FangYu";
  // Two words in one string, with FangYu first. A comparison of whole strings depends on this
  // order.
  static constexpr const char* JiaGF = "FangYu,GongJi";
  static constexpr const char* JiangGong = "-GongJi";
  static constexpr const char* JiangFang = "-FangYu";
  // Each of the two words carries its own minus.
  static constexpr const char* JiangGF = "-FangYu,-GongJi";
};

// What a buff entry does: its "Id".
struct FightEffect {
  enum {
    // The values count up from 0 without gaps, to 28 for Effects_Link. They are numbers in the
    // report, so a new one belongs at the end; one put in between would shift all that follow.
    Effects_None,
    Effects_Yun,
    Effects_Shui,
    Effects_KongZhi,
    Effects_ZhongDu,
    // Not the armour kinds of round_item.cpp: WuZhiBaTi is 5 here and 1 there, LiZhiBaTi 6 here
    // and 3 there.
    Effects_WuZhiBaTi,
    Effects_LiZhiBaTi,
    Effects_YingZhiBaTi,
    Effects_TianZhiBaTi,
    Effects_HPMax,
    Effects_HP,
    Effects_PuTongGongJi,
    Effects_PuTongFangYu,
    Effects_JueJiGongJi,
    Effects_JueJiFangYu,
    Effects_FaShuGongJi,
    Effects_FaShuFangYu,
    Effects_BaoJi,
    Effects_MingZhong,
    Effects_PoJi,
    Effects_BiSha,
    Effects_RenXing,
    Effects_ShanBi,
    Effects_GeDang,
    Effects_JueDuiFangYu,
    Effects_MaBi,
    Effects_JianShangR,
    Effects_HuiFu,
    Effects_Link
  };
};

}  // namespace game
