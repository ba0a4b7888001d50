/*
 * Takes an account and a server to a loaded player through a chain of requests: Start, OnSync,
 * OnBase, OnIndex and, if the stored tables have another version, OnTables. Each step sends the
 * next request out of its own reply, and a reply with a non-zero code ends the chain with
 * done(false). Steps leave their results in MainData for those after them, so their order matters.
 * The callbacks hold copies of the struct, so the caller's own may go once Start returns.
 */
#include "login/enter_game.h"

#include "core/calendar.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "engine/log.h"
#include "login/security/role_protection.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/world.h"
#include "net/response.h"
#include "net/urls.h"
#include "platform/device.h"

namespace game {

// The callback gets failed replies as well and has to check ctx.code before it reads the roles.
void EnterGame::GetRoles(const AccountSaveData& account, std::function<void(GameCmdContext&)> callback) {
  const auto& device = platform::Device::Instance();
  Ask(New<UL_user_base_getallmyroles>(account.platform, MainData::system, device.kBundleId, MainData::VERSION,
                                      0, account.auth, account.id, device.model, device.id),
      std::move(callback), {.to = Server::Accounts, .on = On::AnyReply});
}

// Without a world of the same wId it returns before it changes a URL or sends anything. `done` is
// then never called, so the caller must handle false itself, as LoginUI2 does with NoServer.
bool EnterGame::Start(const SD_Server& server) {
  Ref<SD_GW> world;
  for (const Ref<SD_GW>& candidate : MainData::sd_allseeds2->world) {
    if (!world && candidate->wId == server.wId) world = candidate;
  }
  if (!world) return false;
  Urls::gwUrl = Concat("http://", world->url, "/do.php");
  Urls::gsUrl = Concat("http://", server.url, "/do.php");
  LogInfo("selectedServer", server.serverId, " ", Urls::gsUrl);
  const auto& device = platform::Device::Instance();
  Ask(New<UL_user_base_syncLoginInsId>(account->platform, MainData::system, server.serverId, clientver,
                                       MainData::systemVer, account->auth, account->id, device.model,
                                       device.id),
      [step = *this](GameCmdContext& ctx) mutable { step.OnSync(ctx); },
      {.to = Server::Accounts, .on = On::AnyReply});
  return true;
}

void EnterGame::OnSync(GameCmdContext& ctx) {
  // A reply without userBase fails even with code 0, because the next steps dereference
  // MainData::role.
  if (ctx.code != 0 || !ctx.responseData->userBase) return done(false);
  MainData::role = ctx.responseData->userBase;
  MainData::auth = ctx.responseData->auth;
  Ask(New<UL_user_base_getMyUserBaseInfo>(MainData::role->serverId),
      [step = *this](GameCmdContext& ctx) mutable { step.OnBase(ctx); },
      {.to = Server::World, .on = On::AnyReply});
}

void EnterGame::OnBase(GameCmdContext& ctx) {
  if (ctx.code != 0) return done(false);
  BonDocument base = ctx.response.GetBonDocument("userBase");
  // A reply without the field leaves the protection as it was; with it, any number but 0 means
  // that there is a code.
  if (readsSecurityCode && base.Contains("haveSCode")) {
    auto protection = MainData::dataManager_RoleProtection();
    protection->has安全码 = base.GetInt("haveSCode") != 0;
    protection->Load();
  }
  const GD_Role& role = *MainData::role;
  // Whole hours, cut towards zero: an offset of 5 h 30 min is sent as 5.
  int zone = platform::UtcOffset(int64_t(TimeUtil::UnixTimestampNow())) / kHour;
  Ask(New<UL_manor_index>(account->platform, lang, role.uName, role.uAvatar, role.serverId, zone, role.sex, 1,
                          base.GetInt("level")),
      [step = *this](GameCmdContext& ctx) mutable { step.OnIndex(ctx); }, {.on = On::AnyReply});
}

void EnterGame::OnIndex(GameCmdContext& ctx) {
  if (ctx.code != 0) return done(false);
  if (setsLoginDay) MainData::LoginDay = TimeUtil::LocalMidnight(ctx.responseData->serverTime);
  // Tables stored with the current version spare the last request.
  if (SaveData::LoadSeed() == MainData::sd_allseeds2->SeedVersion) return done(true);
  // The tables are no part of the player's record, whatever their names.
  Ask(New<UL_manor_pet_allPet>(), [step = *this](GameCmdContext& ctx) mutable { step.OnTables(ctx); },
      {.on = On::AnyReply, .merges = false});
}

void EnterGame::OnTables(GameCmdContext& ctx) {
  if (ctx.code != 0) return done(false);
  // The version is stored with the tables, so that the next login can compare it in OnIndex.
  SaveData::SaveSeed(ctx.response, MainData::sd_allseeds2->SeedVersion);
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = ctx.response;
  MainData::SetSd_allseeds(seeds);
  done(true);
}

}  // namespace game
