#include "data/player/marriage_message.h"

namespace game {

REGISTER(TD_CsMsgArgsBase, "kestrin.palu.data.gs.TD_CsMsgArgsBase")
REGISTER(TD_CsMsgA2BArgs, "kestrin.palu.data.gs.TD_CsMsgA2BArgs")
REGISTER(TD_CsMsgProposeArgs, "kestrin.palu.data.gs.TD_CsMsgProposeArgs")
REGISTER(TD_CsMsgWeddingArgs, "kestrin.palu.data.gs.TD_CsMsgWeddingArgs")
REGISTER(TD_CsMsg, "kestrin.palu.data.gs.TD_CsMsg")
REGISTER(TD_CsMsg_Common, "kestrin.palu.data.gs.TD_CsMsg_Common")
REGISTER(TD_CsMsg_Propose, "kestrin.palu.data.gs.TD_CsMsg_Propose")
REGISTER(TD_CsMsg_Wedding, "kestrin.palu.data.gs.TD_CsMsg_Wedding")

}  // namespace game
