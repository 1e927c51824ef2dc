/*
 * Wraps OpenSSL's hashes, base64, AES and random bytes. The hash functions share Hash, and Encrypt
 * and Decrypt share Cipher, where a flag sets the direction. Strings serve as byte buffers and may
 * hold zeros. Input that can't be used gives an empty optional, while a failure in Hash or
 * RandomBytes throws.
 */
#include "engine/base/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace
{
constexpr size_t KEY_BYTES = 32, BLOCK_BYTES = 16;

const unsigned char* Bytes(std::string_view text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text)
{
    return reinterpret_cast<unsigned char*>(text.data());
}

std::string Hash(std::string_view data, const EVP_MD* kind)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(data.data(), data.size(), digest, &size, kind, nullptr))
        throw std::runtime_error("the library can't hash");
    constexpr char DIGITS[] = "0123456789abcdef";
    std::string text;
    // Two digits a byte, high half first: 0xA5 gives 10 and 5, so "a5". SHA-256 thus has 64
    // characters.
    for (unsigned int i = 0; i < size; i++)
        text += {DIGITS[digest[i] >> 4], DIGITS[digest[i] & 15]};
    return text;
}

std::optional<std::string> Cipher(bool encrypts, std::string_view from, std::string_view key, std::string_view vector)
{
    // The library gets bare pointers for key and vector and would read past shorter ones. It takes
    // lengths as int, so text and one more block must fit into that.
    if (key.size() != KEY_BYTES || vector.size() != BLOCK_BYTES || from.size() > INT_MAX - BLOCK_BYTES)
        return std::nullopt;
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so one spare block is enough: 20 bytes become 32, and 16 become
    // 32 as well.
    std::string to(from.size() + BLOCK_BYTES, '\0');
    int size = 0, rest = 0;
    // Final writes behind the size bytes from Update. When deciphering, it also checks the
    // padding, so broken text often fails only there. The context is freed on every way out.
    if (!EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(vector), encrypts) ||
        !EVP_CipherUpdate(context.get(), Bytes(to), &size, Bytes(from), int(from.size())) ||
        !EVP_CipherFinal_ex(context.get(), Bytes(to) + size, &rest))
        return std::nullopt;
    // Cuts the spare room: deciphering those 32 bytes leaves the 20 of the plain text.
    to.resize(size_t(size + rest));
    return to;
}
}

std::string Crypto::Sha256(std::string_view data)
{
    return Hash(data, EVP_sha256());
}
std::string Crypto::Sha512(std::string_view data)
{
    return Hash(data, EVP_sha512());
}
std::string Crypto::Md5(std::string_view data)
{
    return Hash(data, EVP_md5());
}

std::string Crypto::ToBase64(std::string_view data)
{
    // Every 3 bytes or part of them become 4 characters: 5 bytes need (5 + 2) / 3 * 4 = 8, and 9
    // with the zero.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');  // one more byte, as the library ends the text with a zero
    text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(data), int(data.size()))));
    return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text)
{
    size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    auto isDigit = [](char c) { return std::isalnum(uint8_t(c)) || c == '+' || c == '/'; };
    // Checked here because the library skips white space at the ends, which counts as broken text
    // in this function. Each '=' is allowed only as padding at the end.
    if (text.size() % 4 || !std::all_of(text.begin(), text.end() - long(padding), isDigit))
        return std::nullopt;
    std::string data(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(Bytes(data), Bytes(text), int(text.size())) != int(data.size()))
        return std::nullopt;
    // The library decodes padding as zero bytes: "TWE=" gives 3 bytes, of which the 2 of "Ma"
    // stay.
    data.resize(data.size() - padding);
    return data;
}

std::optional<std::string> Crypto::Encrypt(std::string_view plain, std::string_view key, std::string_view vector)
{
    return Cipher(true, plain, key, vector);
}

std::optional<std::string> Crypto::Decrypt(std::string_view cipher, std::string_view key, std::string_view vector)
{
    return Cipher(false, cipher, key, vector);
}

std::string Crypto::RandomBytes(size_t count)
{
    std::string bytes(count, '\0');
    // Throws, so that the string of zeros never goes out as random bytes.
    if (RAND_bytes(Bytes(bytes), int(count)) != 1)
        throw std::runtime_error("the system gives no random bytes");
    return bytes;
}
