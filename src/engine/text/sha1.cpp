/*
 * Computes plain and keyed SHA-1 digests with OpenSSL, which writes them straight into the
 * returned array of 20 bytes.
 */
#include "engine/text/sha1.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

namespace OrvikGames::Tamsic {
namespace {

const unsigned char* Data(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}

}  // namespace

Sha1Digest Sha1(std::string_view bytes) {
  Sha1Digest digest;
  SHA1(Data(bytes), bytes.size(), digest.data());
  return digest;
}

Sha1Digest HmacSha1(std::string_view secret, std::string_view bytes) {
  Sha1Digest digest;
  const char* const key = secret.empty() ? "" : secret.data();  // null would stand for the key of an earlier call
  // The key length is an int here, so a secret must not be longer than that holds. The last
  // argument would receive the digest's length, which is fixed for SHA-1.
  HMAC(EVP_sha1(), key, static_cast<int>(secret.size()), Data(bytes), bytes.size(), digest.data(), nullptr);
  return digest;
}

}  // namespace OrvikGames::Tamsic
