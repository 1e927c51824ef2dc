#pragma once

#include "engine/drawing/AtlasFile.h"
#include "engine/drawing/Sprite.h"

#include <functional>

// The pixels of one baked file, on the graphics side.
struct Atlas
{
    std::string key;  // the file's name, "World_village", and which of its twins are on the texture: "+white+grey"
    std::shared_ptr<Texture> texture;
    bool hasWhite = false, hasGrey = false;

    static constexpr const char *WHITE = "+white", *GREY = "+grey";
};

// A baked picture. Its measures are known from the start; its pixels come when it is first drawn, in the size that
// suits the window. An animated strip's later frames are pictures of their own: "World[fire]", "World[fire/1]",
// "World[fire/2]".
class AtlasPicture : public Sprite
{
public:
    struct File  // a baked file, used or not
    {
        // Windows up to 720 pixels high use files with less than half as many pixels: "World_village@small".
        static constexpr const char* SMALL = "@small";
        static constexpr float SMALL_SCALE = 2.0f / 3;

        std::string key, path;
        AtlasFile about;  // the descriptions of its pictures have moved to the pictures
        bool isSmall = false;
        // Empty while nothing on the screen needs it. The white and grey twins are loaded when a picture first flashes
        // or turns grey.
        Asset<Atlas> atlas;
        bool isAskedFor = false, needsWhite = false, needsGrey = false;
        int64_t seenIn = 0;  // the last frame
    };
    struct Version
    {
        std::shared_ptr<File> file;
        AtlasFile::Frame frame;
        float scale = 1;  // pixels per art pixel
    };

    void Paint(Painter& painter, const Matrix& toSpace, const Look& look) const override;
    void PaintInto(Painter& painter, const Box& box, float scale, const Look& look) const override;
    Patch FindPatch(float pixelsPerArtPixel) const override;
    bool Covers(Vec2 point) const override;

    // The version for so many pixels per art pixel, or another one until that is loaded; null while there is none at
    // all.
    const Version* Choose(float pixels, bool needsWhite = false, bool needsGrey = false) const;

    std::vector<Version> versions;   // the smallest first
    std::vector<std::string> shape;  // see AtlasFile::Picture
};

namespace Atlases
{
// None for a key that no file holds.
std::shared_ptr<const AtlasPicture> Find(std::string_view key);

// A file's pixels, by the atlas's key. Throws AssetError.
Asset<Atlas> Load(const std::string& key);

// The handler is called for each atlas that something on the screen lacks, and gives the atlas to `answer`, now or
// later. Requests wait until a handler is set.
using Answer = std::function<void(Asset<Atlas>)>;
void SetRequestHandler(std::function<void(std::string key, Answer answer)> handler);
// A simple handler, for scenes that run without the rest of the game.
Task<> Bring(std::string key, Answer answer);

// Whether everything that the screen needs is loaded.
bool AreComplete();

// Loads everything that was asked for so far, at once; false when there was nothing to load. For pictures taken without
// a player.
bool FinishRequests();

// Releases an atlas that nothing has shown for a while, at most one a frame. Effects stay as long as their scene: they
// are small, and needed again in the middle of a fight.
void ReleaseUnseen();

// A little in each frame of what the next scenes will ask for: the title doesn't wait for it.
void ReadAhead();

// Reads anew which pictures there are. Those on the screen become the new ones of their name.
void Reload();
}
