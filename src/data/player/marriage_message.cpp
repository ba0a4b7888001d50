/*
 * Makes the sentence that players read for proposals, weddings and partings. Each GetInfo chooses
 * a text key by the message type, and Fill translates it and puts in the names of the two players.
 * A null key means that the class has no text for the message, and the result is empty.
 */
#include "data/player/marriage_message.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/social.h"

namespace game {

REGISTER(TD_CsMsgArgsBase, "kestrin.palu.data.gs.TD_CsMsgArgsBase")
REGISTER(TD_CsMsgA2BArgs, "kestrin.palu.data.gs.TD_CsMsgA2BArgs")
REGISTER(TD_CsMsgProposeArgs, "kestrin.palu.data.gs.TD_CsMsgProposeArgs")
REGISTER(TD_CsMsgWeddingArgs, "kestrin.palu.data.gs.TD_CsMsgWeddingArgs")
REGISTER(TD_CsMsg, "kestrin.palu.data.gs.TD_CsMsg")
REGISTER(TD_CsMsg_Common, "kestrin.palu.data.gs.TD_CsMsg_Common")
REGISTER(TD_CsMsg_Propose, "kestrin.palu.data.gs.TD_CsMsg_Propose")
REGISTER(TD_CsMsg_Wedding, "kestrin.palu.data.gs.TD_CsMsg_Wedding")

namespace {

// The player reads "you" in place of their own name.
String Fill(const char* key, const Ref<TD_CsMsgA2BArgs>& args) {
  if (!key) return "";
  String text = Lng::GetText(key);
  // Without arguments the text is returned with its placeholders still in it.
  if (!args) return text;
  auto name = [](int uId, const String& uName) {
    // Goes by the id and not the name, so a player with the same name is not taken for "you".
    return uId == MainData::role->uId ? Lng::GetText("Main.你") : uName;
  };
  text = Replace(text, "$0", name(args->uId1, args->uName1));
  return Replace(text, "$1", name(args->uId2, args->uName2));
}

}  // namespace

String TD_CsMsg_Common::GetInfo() const {
  // Proposals and weddings end at null here, as they have classes of their own.
  const char* key = type == TYPE_REFUSE_PROPOSE      ? "Marry.M拒绝n的求婚"
                    : type == TYPE_AGREE_PROPOSE     ? "Marry.M同意N的求婚"
                    : type == TYPE_REMOVE_ENGAGEMENT ? "Marry.M与N解除婚约"
                    : type == TYPE_DIVORCE           ? "Marry.M与N离婚了"
                                                     : nullptr;
  return Fill(key, args);
}

String TD_CsMsg_Propose::GetInfo() const {
  static constexpr const char* kByRing[] = {"Marry.令人感动的求婚", "Marry.浪漫的求婚", "Marry.华丽的求婚"};
  // The order matters: `args` is tested before it is read, and the range before the index is used.
  // Rings 0, 1 and 2 have a text; 3 gives an empty one.
  bool known = type == TYPE_PROPOSE && args && args->ring >= 0 && args->ring <= 2;
  return Fill(known ? kByRing[args->ring] : nullptr, args);
}

String TD_CsMsg_Wedding::GetInfo() const {
  if (!(type == TYPE_WEDDING)) return "";
  const Ref<SD_Couple>& rules = MainData::sd_allseeds()->couple();
  // The -1 fails the range test below, so missing arguments lead to an empty wedding name.
  int size = args ? args->wSize : -1;
  String name =
      rules && size >= 0 && size < rules->weddingNames.Count() ? rules->weddingNames[size] : String("");
  // Fill handles only $0 and $1, which leaves $2 for the name of the wedding.
  return Replace(Fill("Marry.M与M的W已经开始", args), "$2", name);
}

}  // namespace game
