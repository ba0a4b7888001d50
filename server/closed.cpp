// Requests that the client knows but never sends, and that this server has no answer to.
#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "server/call.h"

namespace server {
namespace {

using namespace game;

// The fold over the comma operator registers one handler for each type in the list. Each handler
// ignores its request and throws, so the player's data stays untouched. The unary plus turns the
// lambda, which captures nothing, into a plain function pointer.
template <class... Requests>
void Close() {
  (RouteRegistration(+[](Call&, const Requests&) { throw Refusal(1, kClosed); }), ...);
}

// The value itself means nothing: initialising it is what runs Close, while the program's static
// objects are set up. A further request to refuse needs its type in this list and its header
// above; one that gets a real handler should leave the list.
const bool closed = [] {
  Close<UL_user_avatar_upload, UL_user_couple_getInfop, UL_user_friend_myFriend, UL_manor_pet_myAllPet,
        UL_village_handbook_mypets, UL_user_base_getbpuser, UL_user_base_getServerList,
        UL_user_base_retrieveRole, UL_villagecp_activities_getMyLevelRushRank,
        UL_villagecp_artifacts2_refresh, UL_villagecp_caishen_getHistory, UL_villagecp_caishen_getReward,
        UL_villagecp_catch2_abandon, UL_villagecp_catchcat_reborn, UL_villagecp_chat_sendSysMsg,
        UL_villagecp_dailytarget_reset, UL_villagecp_dragon_getVenationInfo, UL_villagecp_fruit_getFruit,
        UL_villagecp_fruit_luckyDraw, UL_villagecp_petfragment_fusion, UL_villagecp_treasure2_updatMapSeed,
        UL_villagecp_user_getServerTime, UL_villagecp_vipreward_receiveVip1, UL_villagecp_yellow_exchangeFB,
        UL_villagecp_gboss_addbuff, UL_villagecp_gboss_clearcd, UL_villagecp_gboss_enter,
        UL_villagecp_gboss_prepare, UL_villagecp_gboss_quickstart, UL_villagecp_gboss_reset,
        UL_villagecp_gboss_start, UL_villagecp_invi_getMyInvi, UL_villagecp_invi_receive>();
  return true;
}();

}  // namespace
}  // namespace server
