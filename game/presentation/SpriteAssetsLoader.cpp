/*
 * Answers a request from the scene's dictionary if the key is known, and otherwise loads the
 * sprite and remembers it.
 */
#include "game/presentation/SpriteAssetsLoader.h"

Task<Asset<Sprite>> SpriteAssetsLoader::LoadAsset(std::string assetId, CancelToken token)
{
    Ref<SpriteAssetsLoader> loader = Instance();
    auto known = loader->_spriteAssetsDictionary.find(assetId);
    if (known != loader->_spriteAssetsDictionary.end())
        co_return known->second;
    Asset<Sprite> sprite = co_await Assets::Load<Sprite>(assetId, token);
    // The loader may be gone after the wait. If two loads of one key overlapped, the first entry
    // stays.
    if (loader)
        loader->_spriteAssetsDictionary.try_emplace(assetId, sprite);
    co_return sprite;
}
