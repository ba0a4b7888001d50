/*
 * Registers the account and world records under full dotted names, unlike the panels, which use
 * their bare class names.
 */
#include "net/account_records.h"

namespace game {

REGISTER(GD_Account, "kestrin.palu.data.ksn.GD_Account")
REGISTER(UL_Account_login, "kestrin.palu.data.ksn.UL_Account_login")
REGISTER(UL_Account_register, "kestrin.palu.data.ksn.UL_Account_register")
REGISTER(TD_Account, "kestrin.palu.data.guc.TD_Account")
REGISTER(TD_World, "kestrin.palu.data.guc.TD_World")
REGISTER(RE_MapArean, "kestrin.palu.data.gw.RE_MapArean")

}  // namespace game
