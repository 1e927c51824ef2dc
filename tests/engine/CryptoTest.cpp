/*
 * Holds hashes, Base64 and encryption against fixed results, then checks that preferences last
 * through saving, reloading and a damaged file. The crypto tests share nothing. The preferences
 * test points Files at a folder of its own before the first reload, because Preferences keeps its
 * values between calls.
 */
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"

#include "tests/Common.h"

#include <filesystem>

TEST(CryptoTest, HashesAreThePublishedOnes)
{
    EXPECT_EQ(Crypto::Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Crypto::Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Crypto::Sha512("abc").substr(0, 32), "ddaf35a193617abacc417349ae204131");
}

TEST(CryptoTest, Base64IsReadBackAndBrokenTextIsNone)
{
    // Lengths 0 to 3 go through each kind of padding; the explicit 3 keeps the zero byte from
    // ending the string.
    for (auto data : {std::string(), std::string("f"), std::string("fo"), std::string("\0\xff\x10", 3)})
        EXPECT_EQ(Crypto::FromBase64(Crypto::ToBase64(data)), data);
    EXPECT_EQ(Crypto::ToBase64("fo"), "Zm8=");
    // In turn: padding missing, a line break in its place, too much padding, padding inside,
    // nothing but padding, a foreign character.
    for (const char* broken : {"Zm8", "Zm8\n", "Z===", "Zm=v", "====", "Zm8*"})
        EXPECT_FALSE(Crypto::FromBase64(broken)) << broken;
}

TEST(CryptoTest, CiphersFollowTheStandardAndOnlyTheirKeyOpensThem)
{
    auto bytes = [](int from, int count)
    {
        std::string text;
        for (int i = 0; i < count; i++)
            text += char(from + i);
        return text;
    };
    std::string key = bytes(0, 32), vector = bytes(0, 16), plain = "a lantern in the vale";
    auto cipher = Crypto::Encrypt(plain, key, vector);
    ASSERT_TRUE(cipher);
    EXPECT_EQ(Crypto::ToBase64(*cipher), "cPX6nt4GsB+qwo9RIv6bTyrJ3cziKezQ18fOADfk7Qo=");
    EXPECT_EQ(Crypto::Decrypt(*cipher, key, vector), plain);
    // A wrong key need not be noticed as such, so all that is asked is that the plain text does
    // not come back.
    EXPECT_NE(Crypto::Decrypt(*cipher, bytes(1, 32), vector), plain);
    // Of the 32 bytes 31 are left, which is no whole number of 16-byte blocks.
    EXPECT_FALSE(Crypto::Decrypt(cipher->substr(1), key, vector));
    EXPECT_FALSE(Crypto::Decrypt(*cipher, "short", vector));
    EXPECT_NE(Crypto::RandomBytes(16), Crypto::RandomBytes(16));
}

TEST(PreferencesTest, StayWhenSavedAndSurviveABrokenFile)
{
    std::string folder = testing::TempDir() + "/preferences";
    std::filesystem::create_directories(folder);
    Files::SetFolders(folder, "");
    Preferences::Reload();
    Preferences::SetText("name", "Ash \"the\" Lamp");
    Preferences::SetNumber("count", -3);
    Preferences::Save();
    // Set but not saved, so the reload has to bring back -3.
    Preferences::SetNumber("count", 4);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetText("name"), "Ash \"the\" Lamp");
    EXPECT_EQ(Preferences::GetNumber("count", 7), -3);
    // A text where a number is asked for gives the fallback.
    EXPECT_EQ(Preferences::GetNumber("name", 7), 7);
    EXPECT_FALSE(Preferences::Has("other"));

    Files::Write(folder + "/preferences.json", "{\"count\": ");
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetNumber("count", 7), 7);
    Preferences::Reload();
    std::filesystem::remove_all(folder);
}
