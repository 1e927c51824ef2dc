#include "engine/drawing/AtlasFile.h"

#include "engine/base/Files.h"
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
    AtlasFile atlas;
    std::ifstream pixels;  // stands where they begin
};

File Open(const std::string& path)
{
    File file{.pixels = std::ifstream(path, std::ios::binary)};
    std::string magic(MAGIC.size(), '\0'), description;
    uint32_t length = 0;
    file.pixels.read(magic.data(), std::streamsize(magic.size()));
    file.pixels.read(reinterpret_cast<char*>(&length), sizeof(length));
    if (!file.pixels || magic != MAGIC || length > (1 << 28))
        throw AssetError(path + " is no atlas");
    description.resize(length);
    file.pixels.read(description.data(), length);
    try
    {
        ReadFields(Json::parse(description), file.atlas, Fields::For::Content);
    }
    catch (const std::exception& error)
    {
        throw AssetError(path + " is damaged: " + error.what());
    }
    if (file.atlas.width < 0 || file.atlas.height < 0 || int64_t(file.atlas.width) * file.atlas.height > (1 << 28))
        throw AssetError(path + " has an impossible size");
    return file;
}
}

AtlasFile AtlasFile::Read(const std::string& path)
{
    return Open(path).atlas;
}

std::vector<uint8_t> AtlasFile::ReadPixels(const std::string& path, bool withWhite, bool withGrey)
{
    File file = Open(path);
    AtlasFile& atlas = file.atlas;
    atlas.hasWhite &= withWhite;
    atlas.hasGrey &= withGrey;
    std::string packed(std::filesystem::file_size(path) - size_t(file.pixels.tellg()), '\0');
    file.pixels.read(packed.data(), std::streamsize(packed.size()));
    size_t row = size_t(atlas.width) * 4, size = row * size_t(atlas.height);
    std::vector<uint8_t> rgba(row * size_t(atlas.FullHeight()));
    if (ZSTD_decompress(rgba.data(), size, packed.data(), packed.size()) != size)
        throw AssetError(path + " is damaged: its pixels can't be unpacked");

    if (atlas.hasWhite)
    {
        uint8_t* white = rgba.data() + row * size_t(atlas.WhiteOffset());
        for (size_t i = 0; i < size; i += 4)
        {
            white[i] = white[i + 1] = white[i + 2] = 255;
            white[i + 3] = rgba[i + 3];
        }
    }
    if (atlas.hasGrey)
    {
        uint8_t* grey = rgba.data() + row * size_t(atlas.GreyOffset());
        for (size_t i = 0; i < size; i += 4)
        {
            grey[i] = grey[i + 1] = grey[i + 2] = uint8_t((rgba[i] * 77 + rgba[i + 1] * 150 + rgba[i + 2] * 29) >> 8);
            grey[i + 3] = rgba[i + 3];
        }
    }
    return rgba;
}

std::string AtlasFile::Pack(std::vector<uint8_t> rgba) const
{
    std::string description;
    WriteFields(description, *this, Fields::For::Content);
    uint32_t length = uint32_t(description.size());
    std::string file(MAGIC);
    file.append(reinterpret_cast<const char*>(&length), sizeof(length)).append(description);
    size_t head = file.size();
    file.resize(head + ZSTD_compressBound(rgba.size()));
    size_t size = ZSTD_compress(file.data() + head, file.size() - head, rgba.data(), rgba.size(), PACKING_LEVEL);
    if (ZSTD_isError(size))
        throw std::runtime_error(ZSTD_getErrorName(size));
    file.resize(head + size);
    return file;
}
