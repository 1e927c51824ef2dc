/*
 * Turns a text into its digest with the chosen algorithm, or with SHA-256 when the caller names
 * none; Crypto does the computing and the service keeps no state.
 */
#pragma once

#include "engine/base/Crypto.h"
#include "engine/base/Enum.h"
#include "game/core/Singleton.h"

#include <stdexcept>

ENUM(HashType, MD5 = 0, SHA_256, SHA_512)

// Digests of the game's texts, in lower-case hexadecimal: Singleton::Of<HashService>().Hash(text).
class HashService
{
public:
    std::string Hash(std::string_view text) const { return Hash(HashType::SHA_256, text); }

    std::string Hash(HashType type, std::string_view text) const
    {
        switch (type)
        {
        case HashType::MD5:
            return Crypto::Md5(text);
        case HashType::SHA_256:
            return Crypto::Sha256(text);
        case HashType::SHA_512:
            return Crypto::Sha512(text);
        }
        // Reached only by a number cast to HashType that is none of the three kinds.
        throw std::invalid_argument("there is no such kind of hash");
    }
};
