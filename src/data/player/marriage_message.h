// News about proposals and weddings, as players read them.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Has no fields; it gives the argument records a common base.
class TD_CsMsgArgsBase : public Base_TickData {
  TYPE(TD_CsMsgArgsBase, Base_TickData)
  RECORD_KEY()
};

// The two players of a message. Fill puts uName1 in place of $0 and uName2 in place of $1, so
// swapping them changes who did what in the sentence.
class TD_CsMsgA2BArgs : public TD_CsMsgArgsBase {
  TYPE(TD_CsMsgA2BArgs, TD_CsMsgArgsBase)
  RECORD_KEY()
  FIELD(sId1, int);
  FIELD(uId1, int);
  FIELD(uName1, String);
  FIELD(sId2, int);
  FIELD(uId2, int);
  FIELD(uName2, String);
};

// The ring chooses the wording of the proposal, from 0 to 2.
class TD_CsMsgProposeArgs : public TD_CsMsgA2BArgs {
  TYPE(TD_CsMsgProposeArgs, TD_CsMsgA2BArgs)
  RECORD_KEY()
  FIELD(ring, int);
};

class TD_CsMsgWeddingArgs : public TD_CsMsgA2BArgs {
  TYPE(TD_CsMsgWeddingArgs, TD_CsMsgA2BArgs)
  RECORD_KEY()
  FIELD(cId, int);
  FIELD(wsTime, int);
  FIELD(weTime, int);
  // Index into the weddingNames of the couple table, counted from 0. Outside the list the sentence
  // still appears, without a name.
  FIELD(wSize, int);
};

// Holds no arguments itself, since each subclass declares `args` with its own type; Pair makes
// them readable through this base.
class TD_CsMsg : public Base_TickData {
  TYPE(TD_CsMsg, Base_TickData)
  RECORD_KEY()
  FIELD(Id, int);
  FIELD(cTime, int);
  FIELD(eTime, int);
  // Compared as text with the TYPE_ constants; a subclass gives empty text for a type it does not
  // handle.
  FIELD(type, String);

  static constexpr const char* TYPE_PROPOSE = "Propose";
  static constexpr const char* TYPE_REFUSE_PROPOSE = "RefusePropose";
  static constexpr const char* TYPE_AGREE_PROPOSE = "AgreePropose";
  static constexpr const char* TYPE_REMOVE_ENGAGEMENT = "RemoveEngagement";
  static constexpr const char* TYPE_WEDDING = "Wedding";
  static constexpr const char* TYPE_DIVORCE = "Divorce";
  static constexpr const char* TARGET_ALL = "All";
  static constexpr const char* TARGET_SERVER = "Server";
  static constexpr const char* TARGET_USER = "User";

  virtual String GetInfo() const { return ""; }  // what players read
  // Null here and also wherever a subclass has no arguments, so callers test the result.
  virtual Ref<TD_CsMsgA2BArgs> Pair() const { return nullptr; }
};

class TD_CsMsg_Common : public TD_CsMsg {
  TYPE(TD_CsMsg_Common, TD_CsMsg)
  RECORD_KEY()
  FIELD(args, Ref<TD_CsMsgA2BArgs>);

  String GetInfo() const override;
  Ref<TD_CsMsgA2BArgs> Pair() const override { return args; }
};

class TD_CsMsg_Propose : public TD_CsMsg {
  TYPE(TD_CsMsg_Propose, TD_CsMsg)
  RECORD_KEY()
  FIELD(args, Ref<TD_CsMsgProposeArgs>);

  String GetInfo() const override;
  // The reference converts to the base type, so callers reach both players without knowing the
  // kind of message; the ring is not visible through it.
  Ref<TD_CsMsgA2BArgs> Pair() const override { return args; }
};

class TD_CsMsg_Wedding : public TD_CsMsg {
  TYPE(TD_CsMsg_Wedding, TD_CsMsg)
  RECORD_KEY()
  FIELD(args, Ref<TD_CsMsgWeddingArgs>);

  // Gives text for TYPE_WEDDING alone.
  String GetInfo() const override;
  Ref<TD_CsMsgA2BArgs> Pair() const override { return args; }
};

}  // namespace game
