/*
 * Checks a detached signature over a whole block of bytes against the public key in the client's
 * own resources; whatever goes wrong on the way, from a missing key to a malformed signature,
 * gives false.
 */
#include "res/signature.h"

#include <openssl/evp.h>
#include <openssl/pem.h>

#include <memory>
#include <string>

#include "engine/resource/resource.h"

namespace game {

bool IsSigned(std::string_view bytes, std::string_view signature) {
  std::string pem;
  if (!ReadResource("builtin/maker.pem", pem)) return false;  // no package can hold "builtin/"
  std::unique_ptr<BIO, int (*)(BIO*)> text(BIO_new_mem_buf(pem.data(), int(pem.size())), &BIO_free);
  std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(
      PEM_read_bio_PUBKEY(text.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  auto data = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  // EVP_DigestVerify can also return a negative number for an error, so only exactly 1 counts as a
  // match.
  return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), data(signature), signature.size(), data(bytes), bytes.size()) == 1;
}

}  // namespace game
