#pragma once

#include <optional>
#include <string>
#include <string_view>

// The save files' cipher: AES-256 as Base64 text, under the key and vector that the build sets.
namespace RijndaelCryptoAlgorithm
{
std::string Encrypt(std::string_view text);
std::optional<std::string> Decrypt(std::string_view text);  // none when it was not enciphered like that
}
