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
        // For windows up to 720 pixels high all is baked at less than half as many pixels: "World_village@small".
        static constexpr const char* SMALL = "@small";
        static constexpr float SMALL_SCALE = 2.0f / 3;

        std::string key;
        AtlasFile about;  // without its pictures
        bool isSmall = false;
        // None while nothing of it is on the screen. Its twins come when something first flashes, or turns grey.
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

    // The version for so many pixels per art pixel; none while it is on its way.
    const Version* Choose(float pixels, bool needsWhite = false, bool needsGrey = false) const;

    std::vector<Version> versions;  // the smallest first
};

namespace Atlases
{
// None for a key that no file holds.
std::shared_ptr<const AtlasPicture> Find(std::string_view key);

// A file's pixels, by the atlas's key. Throws AssetError.
Asset<Atlas> Load(const std::string& key);

// Brings an atlas that something on the screen lacks: it answers with the atlas, now or later. Requests wait until a
// handler is set.
using Answer = std::function<void(Asset<Atlas>)>;
void SetRequestHandler(std::function<void(std::string key, Answer answer)> handler);
// A handler that simply loads them: for scenes that run without the game around them.
Task<> Bring(std::string key, Answer answer);

// Whether all has come that the screen asked for.
bool AreComplete();

// Brings at once what has been asked for so far; false when there was nothing. For pictures taken without a player.
bool FinishRequests();

// Lets go what has not been on the screen for a while, one a frame. Effects are small and come again in the middle of a
// fight: they stay as long as their scene.
void ReleaseUnseen();

// Reads anew which pictures there are.
void Reload();
}
