/*
 * Reads and writes atlas files, whose pixels are packed with zstd. Open checks the head and leaves
 * the stream where the pixels begin, so Read can stop after the description while ReadPixels goes
 * on to unpack. The white and grey twins are not stored: ReadPixels computes them from the
 * unpacked texture. Pack writes the layout that Open expects.
 */
#include "engine/drawing/AtlasFile.h"

#include "engine/content/Assets.h"

#include <cstring>
#include <filesystem>
#include <fstream>
#include <zstd.h>

// The file: MAGIC, the length of the description as four bytes, the description as JSON, the packed pixels.
namespace
{
constexpr std::string_view MAGIC = "ATLAS-1\n";
constexpr int PACKING_LEVEL = 17;

struct File
{
    std::string description;
    std::ifstream pixels;  // positioned where the pixels begin
};

File Open(const std::string& path)
{
    File file{.pixels = std::ifstream(path, std::ios::binary)};
    std::string magic(MAGIC.size(), '\0');
    uint32_t length = 0;
    file.pixels.read(magic.data(), std::streamsize(magic.size()));
    file.pixels.read(reinterpret_cast<char*>(&length), sizeof(length));
    // The length is checked before the resize below, so that a damaged one can't ask for up to 4
    // GB.
    if (!file.pixels || magic != MAGIC || length > (1 << 28))
        throw AssetError(path + " is no atlas");
    file.description.resize(length);
    if (!file.pixels.read(file.description.data(), length))
        throw AssetError(path + " is damaged: it ends too early");
    return file;
}
}

std::string_view AtlasFile::FamilyOf(std::string_view name)
{
    // "World_village@small" and "World[pub]" both give "World". A figure's number belongs to its
    // family, so "Figure_1001[weapon]" gives "Figure_1001". A name without any of these characters
    // is returned whole.
    return name.substr(0, name.find_first_of(name.starts_with("Figure_") ? "[@" : "_[@"));
}

AtlasFile AtlasFile::Read(const std::string& path)
{
    AtlasFile atlas;
    File file = Open(path);
    try
    {
        ReadFields(Json::parse(file.description), atlas, Fields::For::Content);
    }
    catch (const std::exception& error)
    {
        // Callers such as ReadNext catch only AssetError, so parsing errors are turned into it.
        throw AssetError(path + " is damaged: " + error.what());
    }
    // Multiplied in 64 bits, since two large 32-bit sides would overflow.
    if (atlas.width < 0 || atlas.height < 0 || int64_t(atlas.width) * atlas.height > (1 << 28))
        throw AssetError(path + " has an impossible size");
    return atlas;
}

std::vector<uint8_t> AtlasFile::ReadPixels(const std::string& path)
{
    AtlasFile atlas = Read(path);
    std::vector<uint8_t> rgba(size_t(atlas.width) * size_t(atlas.FullHeight()) * 4);
    atlas.ReadPixels(path, rgba.data());
    return rgba;
}

void AtlasFile::ReadPixels(const std::string& path, uint8_t* rgba) const
{
    File file = Open(path);
    std::string packed(std::filesystem::file_size(path) - size_t(file.pixels.tellg()), '\0');
    file.pixels.read(packed.data(), std::streamsize(packed.size()));
    size_t row = size_t(width) * 4, size = row * size_t(height);
    // On failure zstd returns an error code in place of the size, so this one comparison catches
    // broken data as well as too few pixels.
    if (ZSTD_decompress(rgba, size, packed.data(), packed.size()) != size)
        throw AssetError(path + " is damaged: its pixels can't be unpacked");

    if (hasWhite)
    {
        uint8_t* white = rgba + row * size_t(WhiteOffset());
        for (size_t i = 0; i < size; i += 4)
        {
            white[i] = white[i + 1] = white[i + 2] = 255;
            white[i + 3] = rgba[i + 3];
        }
    }
    if (hasGrey)
    {
        uint8_t* grey = rgba + row * size_t(GreyOffset());
        for (size_t i = 0; i < size; i += 4)
        {
            // The weights add up to 256, so the shift keeps the range: white gives 255 * 256 >> 8
            // = 255.
            grey[i] = grey[i + 1] = grey[i + 2] = uint8_t((rgba[i] * 77 + rgba[i + 1] * 150 + rgba[i + 2] * 29) >> 8);
            grey[i + 3] = rgba[i + 3];
        }
    }
}

std::string AtlasFile::Pack(std::vector<uint8_t> rgba) const
{
    std::string description;
    WriteFields(description, *this, Fields::For::Content);
    uint32_t length = uint32_t(description.size());
    std::string file(MAGIC);
    file.append(reinterpret_cast<const char*>(&length), sizeof(length)).append(description);
    size_t head = file.size();
    // Room for the worst case; the resize after packing cuts off what was not used.
    file.resize(head + ZSTD_compressBound(rgba.size()));
    size_t size = ZSTD_compress(file.data() + head, file.size() - head, rgba.data(), rgba.size(), PACKING_LEVEL);
    if (ZSTD_isError(size))
        throw std::runtime_error(ZSTD_getErrorName(size));
    file.resize(head + size);
    return file;
}
