// The two knockout tournaments: schedule, entry and published reports.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class GD_Role;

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

class TD_MasterFight : public Base_TickData {
  TYPE(TD_MasterFight, Base_TickData)
  RECORD_KEY()
  FIELD(mfTime, Ref<TD_MasterFight_MFTime>);
  FIELD(Last, Ref<TD_MasterFight_MF>);
  FIELD(Enrolled, bool);
  FIELD(Mass, List<Ref<TD_MasterFight_Mass>>);
  FIELD(Finals, Map<int, Ref<TD_MasterFight_Finals>>);  // by size: 16, 8, 4, 1
};

class TD_NewFight_NFTime : public Base_TickData {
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

class TD_NewFight_Finals : public Base_TickData {
  TYPE(TD_NewFight_Finals, Base_TickData)
  RECORD_KEY(periodNo, id)
  FIELD(periodNo, int);
  FIELD(id, int);
  FIELD(reports, List<Ref<TD_NewFight_FinalReport>>);
  FIELD(done, bool);
};

class TD_NewFight : public Base_TickData {
  TYPE(TD_NewFight, Base_TickData)
  RECORD_KEY()
  FIELD(nfTime, Ref<TD_NewFight_NFTime>);
  FIELD(Last, Ref<TD_NewFight_NF>);
  FIELD(Enrolled, bool);
  FIELD(Mass, List<Ref<TD_NewFight_Mass>>);
  FIELD(Finals, Map<int, Ref<TD_NewFight_Finals>>);
  FIELD(EligibilityTime, int);  // the player's own
};

}  // namespace game
