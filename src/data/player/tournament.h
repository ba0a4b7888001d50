// The two knockout tournaments: schedule, entry and published reports, and what the screens ask of them.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Holds the records of two knockout tournaments and answers the screens' questions about them.
// Each tournament object keeps a schedule, its latest edition, the player's selection fights and
// the finals by size. The questions common to both live in the template Tournament, which reaches
// the derived object through Self() and reads schedule and edition by field name, so the two
// families of records have to keep those names alike. A schedule or edition that is null is
// replaced by a shared empty record, so the getters need no checks of their own.
class GD_Role;
class SD_MasterFightGroup;

class TD_MasterFight_Group : public Base_TickData {
  TYPE(TD_MasterFight_Group, Base_TickData)
  RECORD_KEY()
  FIELD(name, String);
  FIELD(mday, int);
  FIELD(MinLv, int);
  FIELD(MaxLv, int);
};

// Each round: preparation, then publication at the End.
class TD_MasterFight_MFTime : public Base_TickData {
  TYPE(TD_MasterFight_MFTime, Base_TickData)
  RECORD_KEY()
  FIELD(Enroll, int);
  FIELD(EnrollEnd, int);
  FIELD(MassStart, int);
  FIELD(MassShow, int);
  FIELD(MassEnd, int);
  // The numbers match the keys of Finals. The semifinal getters read _4 and those of the final
  // read _1, so there is no _2.
  FIELD(_16, int);
  FIELD(_16End, int);
  FIELD(_8, int);
  FIELD(_8End, int);
  FIELD(_4, int);
  FIELD(_4End, int);
  FIELD(_1, int);
  FIELD(_1End, int);
  FIELD(end, int);
  FIELD(nextEnroll, int);
  FIELD(group, Ref<TD_MasterFight_Group>);
};

class TD_MasterFight_MF : public Base_TickData {
  TYPE(TD_MasterFight_MF, Base_TickData)
  RECORD_KEY(periodId)
  FIELD(periodId, int);
  FIELD(periodNo, int);
  // A text here, while the schedule's group is a record with its own level bounds.
  FIELD(group, String);
  FIELD(eligibilityTime, int);
  FIELD(eligibilityTimeEnd, int);
  FIELD(enrollTime, int);
  FIELD(enrollTimeEnd, int);
  FIELD(enrollNum, int);
  FIELD(status, int);
  FIELD(roundNo, int);
  FIELD(heatsTimes, int);
  FIELD(uId1, int);
  FIELD(sId1, int);
};

class TD_MasterFight_MassReport_Init : public Base_TickData {
  TYPE(TD_MasterFight_MassReport_Init, Base_TickData)
  RECORD_KEY()
  FIELD(A, Ref<GD_Role>);
  FIELD(B, Ref<GD_Role>);  // none for a bye
};

class TD_MasterFight_MassReport_Result : public Base_TickData {
  TYPE(TD_MasterFight_MassReport_Result, Base_TickData)
  RECORD_KEY()
  FIELD(Win, bool);
};

class TD_MasterFight_MassReport : public Base_TickData {
  TYPE(TD_MasterFight_MassReport, Base_TickData)
  RECORD_KEY()
  FIELD(Init, Ref<TD_MasterFight_MassReport_Init>);
  FIELD(Result, Ref<TD_MasterFight_MassReport_Result>);
};

// One fight of the selection.
class TD_MasterFight_Mass : public Base_TickData {
  TYPE(TD_MasterFight_Mass, Base_TickData)
  RECORD_KEY()
  FIELD(isNull, bool);  // a placeholder that the screen adds
  FIELD(roundNo, int);
  FIELD(uIdA, int);
  FIELD(report, Ref<TD_MasterFight_MassReport>);
  FIELD(status, int);
  FIELD(rId, int);

  // A missing report or Init gives true as well, so true alone doesn't prove a bye.
  bool is轮空() const { return !report || !report->Init || !report->Init->B; }  // no opponent
  String uName() const;  // the opponent's; "" for a bye
  // False stands for a defeat and for a missing report or result alike, so whoever counts defeats
  // has to look at Result first.
  bool win() const { return report && report->Result && report->Result->Win; }
};

class TD_MasterFight_FinalReport : public Base_TickData {
  TYPE(TD_MasterFight_FinalReport, Base_TickData)
  RECORD_KEY()
  FIELD(A, Ref<GD_Role>);
  FIELD(B, Ref<GD_Role>);
  FIELD(win, int);  // 1: A won
  FIELD(frId, int);
  FIELD(gId, int);
};

class TD_MasterFight_Finals : public Base_TickData {
  TYPE(TD_MasterFight_Finals, Base_TickData)
  RECORD_KEY(periodId, id)
  FIELD(periodId, int);
  FIELD(id, int);
  FIELD(reports, List<Ref<TD_MasterFight_FinalReport>>);
  FIELD(done, bool);
};

// What both tournaments answer alike. Times are the server's; a record without its schedule has 0 for all.
template <class Fight, class Mass>
class Tournament : public Base_TickData {
 public:
  // Compared with the clock, the 0 of a missing schedule looks like a time long past, so a caller
  // has to tell it apart first.
  int time_enroll_报名开始() const { return Times().Enroll; }
  int time_enroll_报名结束() const { return Times().EnrollEnd; }
  int time_mass_海选准备() const { return Times().MassStart; }
  int time_mass_海选开始公布战报() const { return Times().MassShow; }
  int time_mass_海选结束() const { return Times().MassEnd; }
  int time_finals_16进8准备() const { return Times()._16; }
  int time_finals_16进8公布战报() const { return Times()._16End; }
  int time_finals_8进4准备() const { return Times()._8; }
  int time_finals_8进4公布战报() const { return Times()._8End; }
  int time_finals_半决赛准备() const { return Times()._4; }
  int time_finals_半决赛公布战报() const { return Times()._4End; }
  int time_finals_总决赛准备() const { return Times()._1; }
  int time_finals_总决赛公布战报() const { return Times()._1End; }
  int time_finals_本届结束() const { return Times().end; }
  int time_下一届报名开始() const { return Times().nextEnroll; }

  // These read the edition in Last, not the schedule, and either can be there without the other:
  // with mfTime set and Last null, time_enroll_报名开始() gives the schedule's time and
  // d_Last_enrollTime() gives 0.
  int d_Last_periodNo() const { return Period().periodNo; }
  int d_Last_eligibilityTime() const { return Period().eligibilityTime; }
  int d_Last_eligibilityTimeEnd() const { return Period().eligibilityTimeEnd; }
  int d_Last_enrollTime() const { return Period().enrollTime; }
  int d_Last_enrollTimeEnd() const { return Period().enrollTimeEnd; }
  int d_Last_status() const { return Period().status; }
  int d_Last_heatsTimes() const { return Period().heatsTimes; }
  int d_Last_enrollNum() const { return Period().enrollNum; }
  int d_Last_roundNo() const { return Period().roundNo; }
  int d_Last_sId1() const { return Period().sId1; }
  int d_Last_uId1() const { return Period().uId1; }
  int d_Last_uIdNo1() const { return Period().uId1; }  // the winner
  // In this template Mass is the type of one fight, while in the derived classes the same name is
  // the field with the list, so code here gets at the list through Self().Mass.
  List<Ref<Mass>> d_MassLogbuchList() const;           // the player's selection fights, put in order

  bool s_isOpen() const;
  int s_Mass_Step() const;  // minutes between two publications of the selection
  int Time海选下次刷战报时间() const;
  List<int> Get累计奖励() const;  // gold and reputation won in the selection
  bool Is海选被淘汰() const;      // after the third defeat
  bool Is海选进级() const;
  bool NeedShow小助手图标() const;
  // The int is a point in time or a span depending on the phase, so a caller has to know which
  // before it formats or subtracts it.
  int Get决赛下一轮时间() const;  // the time when a round starts; while it runs, the seconds that are left
  bool IsNeed决赛刷新() const;    // in the second in which a round is published
  bool Is决赛时间段() const;

 private:
  // The cast holds because both tournaments pass themselves as Fight. A class that passed another
  // tournament instead would make it undefined behaviour.
  const Fight& Self() const { return static_cast<const Fight&>(*this); }
  // The return type is deduced, as the two schedules are different classes. Deduction waits until
  // a getter is used, when Fight is complete; where the base is named it isn't yet.
  const auto& Times() const { return OrEmpty(Self().Schedule()); }
  const auto& Period() const { return OrEmpty(Self().Last); }
  template <class Record>
  static const Record& OrEmpty(const Ref<Record>& record) {
    // One empty record for each Record type, built on first use and kept to the end of the
    // program, so a reference to it doesn't dangle. Later callers share it, hence const.
    static const Ref<Record> empty = New<Record>();
    // What comes back is a reference, not a copy: use it at once and don't hold it across an
    // update that replaces mfTime, nfTime or Last.
    return record ? *record : *empty;
  }
};

class TD_MasterFight : public Tournament<TD_MasterFight, TD_MasterFight_Mass> {
  TYPE(TD_MasterFight, Base_TickData)
  RECORD_KEY()
  FIELD(mfTime, Ref<TD_MasterFight_MFTime>);
  FIELD(Last, Ref<TD_MasterFight_MF>);
  FIELD(Enrolled, bool);
  FIELD(Mass, List<Ref<TD_MasterFight_Mass>>);
  FIELD(Finals, Map<int, Ref<TD_MasterFight_Finals>>);  // by size: 16, 8, 4, 1

  static void Show();  // the screen of the present phase
  const Ref<TD_MasterFight_MFTime>& Schedule() const { return mfTime; }
  bool Is绝对不显示图标时间() const;  // outside the edition, whoever the player is
  bool Is围观者() const;              // the player only watches
  bool Is我的组() const;              // the server's group is that of the player's level
  Ref<SD_MasterFightGroup> Get我的组() const;
};

class TD_NewFight_NFTime : public Base_TickData {
  // Eligibility and EligibilityEnd have no counterpart in the other schedule, so the shared
  // getters leave them out; time_Eligibility_结束() reads the second one.
  TYPE(TD_NewFight_NFTime, Base_TickData)
  RECORD_KEY()
  FIELD(Eligibility, int);
  FIELD(EligibilityEnd, int);
  FIELD(Enroll, int);
  FIELD(EnrollEnd, int);
  FIELD(MassStart, int);
  FIELD(MassShow, int);
  FIELD(MassEnd, int);
  FIELD(_16, int);
  FIELD(_16End, int);
  FIELD(_8, int);
  FIELD(_8End, int);
  FIELD(_4, int);
  FIELD(_4End, int);
  FIELD(_1, int);
  FIELD(_1End, int);
  FIELD(end, int);
  FIELD(nextEnroll, int);
};

class TD_NewFight_NF : public Base_TickData {
  TYPE(TD_NewFight_NF, Base_TickData)
  RECORD_KEY()
  FIELD(periodNo, int);
  FIELD(eligibilityTime, int);
  FIELD(eligibilityTimeEnd, int);
  FIELD(enrollTime, int);
  FIELD(enrollTimeEnd, int);
  FIELD(enrollNum, int);
  FIELD(status, int);
  FIELD(roundNo, int);
  FIELD(heatsTimes, int);
  FIELD(uId1, int);
  FIELD(sId1, int);
};

class TD_NewFight_MassReport_Init : public Base_TickData {
  TYPE(TD_NewFight_MassReport_Init, Base_TickData)
  RECORD_KEY()
  FIELD(A, Ref<GD_Role>);
  FIELD(B, Ref<GD_Role>);
};

class TD_NewFight_MassReport_Result : public Base_TickData {
  TYPE(TD_NewFight_MassReport_Result, Base_TickData)
  RECORD_KEY()
  FIELD(Win, bool);
};

class TD_NewFight_MassReport : public Base_TickData {
  TYPE(TD_NewFight_MassReport, Base_TickData)
  RECORD_KEY()
  FIELD(Init, Ref<TD_NewFight_MassReport_Init>);
  FIELD(Result, Ref<TD_NewFight_MassReport_Result>);
};

class TD_NewFight_Mass : public Base_TickData {
  TYPE(TD_NewFight_Mass, Base_TickData)
  RECORD_KEY()
  FIELD(isNull, bool);
  FIELD(roundNo, int);
  FIELD(uIdA, int);
  FIELD(report, Ref<TD_NewFight_MassReport>);
  FIELD(status, int);

  bool is轮空() const { return !report || !report->Init || !report->Init->B; }  // no opponent
  String uName() const;  // the opponent's; "" for a bye
  bool win() const { return report && report->Result && report->Result->Win; }
};

class TD_NewFight_FinalReport : public Base_TickData {
  TYPE(TD_NewFight_FinalReport, Base_TickData)
  RECORD_KEY()
  FIELD(A, Ref<GD_Role>);
  FIELD(B, Ref<GD_Role>);
  FIELD(win, int);
  FIELD(frId, int);
  FIELD(gId, int);
};

// Keyed by periodNo where TD_MasterFight_Finals uses periodId, as TD_NewFight_NF has no periodId
// to match.
class TD_NewFight_Finals : public Base_TickData {
  TYPE(TD_NewFight_Finals, Base_TickData)
  RECORD_KEY(periodNo, id)
  FIELD(periodNo, int);
  FIELD(id, int);
  FIELD(reports, List<Ref<TD_NewFight_FinalReport>>);
  FIELD(done, bool);
};

class TD_NewFight : public Tournament<TD_NewFight, TD_NewFight_Mass> {
  TYPE(TD_NewFight, Base_TickData)
  RECORD_KEY()
  FIELD(nfTime, Ref<TD_NewFight_NFTime>);
  FIELD(Last, Ref<TD_NewFight_NF>);
  FIELD(Enrolled, bool);
  FIELD(Mass, List<Ref<TD_NewFight_Mass>>);
  FIELD(Finals, Map<int, Ref<TD_NewFight_Finals>>);
  // Distinct from Last->eligibilityTime, which belongs to the edition.
  FIELD(EligibilityTime, int);  // the player's own

  static void Show();
  const Ref<TD_NewFight_NFTime>& Schedule() const { return nfTime; }
  // Tests nfTime itself, since Times() is private to the base, and returns the same 0 for a
  // missing schedule.
  int time_Eligibility_结束() const { return nfTime ? nfTime->EligibilityEnd : 0; }
  bool Is绝对不显示图标时间() const;
  bool Is围观者() const;
};

}  // namespace game
