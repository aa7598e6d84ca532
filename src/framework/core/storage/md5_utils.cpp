/*
 * Computes MD5 digests through OpenSSL's EVP interface, either of bytes in memory or of a file
 * read in pieces, so that a large file is not held in memory whole. Both ways feed a Digest and
 * end with Hex.
 */
#include "framework/core/storage/md5_utils.h"

#include <openssl/evp.h>

#include <array>
#include <cerrno>
#include <fstream>
#include <memory>
#include <system_error>

namespace GameFrame {
namespace {

// Good for one digest: construct, Add as often as needed, then Hex once, since EVP_DigestFinal_ex
// closes the context to further updates.
class Digest {
 public:
  Digest() { EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr); }
  void Add(const char* bytes, size_t count) { EVP_DigestUpdate(context_.get(), bytes, count); }
  std::string Hex() {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned size = 0;
    EVP_DigestFinal_ex(context_.get(), digest.data(), &size);
    std::string hex;
    for (unsigned i = 0; i < size; ++i) {
      hex += "0123456789abcdef"[digest[i] >> 4];
      hex += "0123456789abcdef"[digest[i] & 15];
    }
    return hex;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

}  // namespace

std::string MD5Utils::MD5File(const std::string& path, int64_t& size) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::system_error(errno, std::generic_category(), "open " + path);
  Digest digest;
  std::array<char, 65536> part;
  size = 0;
  // A short last read sets the fail state, yet gcount still holds its bytes; without the second
  // test the file's tail would be lost.
  while (file.read(part.data(), part.size()) || file.gcount() > 0) {
    digest.Add(part.data(), static_cast<size_t>(file.gcount()));
    size += file.gcount();
  }
  return digest.Hex();
}

std::string MD5Utils::MD5(std::string_view bytes) {
  Digest digest;
  digest.Add(bytes.data(), bytes.size());
  return digest.Hex();
}

}  // namespace GameFrame
