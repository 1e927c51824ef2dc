#pragma once

#include <optional>
#include <string>
#include <string_view>

// The cipher of saved games: AES-256 as Base64 text, with the key and vector that the build sets.
namespace RijndaelCryptoAlgorithm
{
std::string Encrypt(std::string_view text);
std::optional<std::string> Decrypt(std::string_view text);  // none when this cipher did not write the text
}
