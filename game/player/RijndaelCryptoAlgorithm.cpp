/*
 * Enciphers text and wraps the result in Base64, and undoes both steps in reverse order. Key and
 * vector are decoded at first use and then kept.
 */
#include "game/player/RijndaelCryptoAlgorithm.h"

#include "engine/base/Crypto.h"

namespace
{
const std::string& Key()
{
    static const std::string key = Crypto::FromBase64(SAVE_KEY).value();
    return key;
}

const std::string& Vector()
{
    static const std::string vector = Crypto::FromBase64(SAVE_VECTOR).value();
    return vector;
}
}

std::string RijndaelCryptoAlgorithm::Encrypt(std::string_view text)
{
    return Crypto::ToBase64(Crypto::Encrypt(text, Key(), Vector()).value());
}

std::optional<std::string> RijndaelCryptoAlgorithm::Decrypt(std::string_view text)
{
    auto cipher = Crypto::FromBase64(text);
    // Text that isn't Base64 ends here without a result, which LoadFromDevice takes as a hint of
    // plain text.
    return cipher ? Crypto::Decrypt(*cipher, Key(), Vector()) : std::nullopt;
}
