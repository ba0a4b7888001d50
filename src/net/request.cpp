/*
 * Turns a request object into the context that an HTTP client sends: the address comes from the
 * class name, the parameters from the fields.
 */
#include "net/request.h"

#include "core/main_data.h"
#include "core/random.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "net/response.h"

namespace game {

REGISTER(Base_Upload, "kestrin.data.Base_Upload")
REGISTER(Base_UploadWithRId, "kestrin.palu.data.Base_UploadWithRId")
REGISTER(Base_Cmd, "kestrin.data.Base_Cmd")

Ref<GameCmdContext> Base_Upload::ToCTX() {
  auto ctx = New<GameCmdContext>();
  ctx->ul = this;
  auto parts = Split(GetType().Name(), '_');
  // UL_villagecp_user_save gives m "villagecp", a "user" and op "save"; UL_manor_index has no op.
  // With fewer than three parts at() throws.
  ctx->m = parts.at(1);
  ctx->a = parts.at(2);
  if (parts.size() > 3) ctx->op = parts[3];
  ctx->serialNumber = Concat(Random::Below(65536));
  ctx->p = ToBon();
  if (!ctx->op.IsEmpty()) ctx->p.Set("op", ctx->op);
  if (MainData::role) ctx->p.Set("uid", MainData::role->uId);
  if (!NoResponse()) ctx->callback = GameCmdContext::dummyCallback;
  return ctx;
}

GameCmdContext::GameCmdContext() = default;
GameCmdContext::~GameCmdContext() = default;

String GameCmdContext::ToString() const {
  return Concat("m=", m, "&a=", a, "&p=", p.ToJsonString());
}

}  // namespace game
