#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Crypto
{
// Lower-case hexadecimal.
std::string Sha256(std::string_view data);
std::string Sha512(std::string_view data);
std::string Md5(std::string_view data);

std::string ToBase64(std::string_view data);
std::optional<std::string> FromBase64(std::string_view text);  // nothing for broken text

// AES-256-CBC with PKCS#7 padding. The key has 32 bytes, the vector 16. Nothing when the text can't be deciphered.
std::optional<std::string> Encrypt(std::string_view plain, std::string_view key, std::string_view vector);
std::optional<std::string> Decrypt(std::string_view cipher, std::string_view key, std::string_view vector);

std::string RandomBytes(size_t count);
}
