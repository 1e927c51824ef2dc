#pragma once

#include "engine/drawing/Sprite.h"
#include "game/core/Singleton.h"

// The sprites that interface and visuals asked for by key, kept for the life of the scene.
class SpriteAssetsLoader : public SceneSingleton<SpriteAssetsLoader>
{
public:
    // Keys look like "SpriteIconAtlas[Gold]". A failed load throws; the next call tries again.
    static Task<Asset<Sprite>> LoadAsset(std::string assetId, CancelToken token = {});

private:
    std::map<std::string, Asset<Sprite>, std::less<>> _spriteAssetsDictionary;
};
