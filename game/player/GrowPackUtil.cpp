/*
 * Finds the grow pack that the player can have now. The remote setting lists the allowed ids, and
 * its parsed form is kept until the text changes. FindRunning relies on FeatureUnlockChecker,
 * which itself calls FindUnlocked, so FindUnlocked must never ask IsGrowPackActive.
 */
#include "game/player/GrowPackUtil.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"
#include "game/player/ShopData.h"

namespace
{
std::string s_read;  // the text from which the list was read
std::vector<int32_t> s_enabledPacks;

void Read(const std::string& text)
{
    // Remembered even if the text turns out to be no list, so a bad setting is logged once and not
    // at every query.
    s_read = text;
    s_enabledPacks.clear();
    // With false as the last argument, broken JSON gives a discarded value instead of an
    // exception, and the next check catches it.
    Json packs = Json::parse(text.empty() ? "[]" : text, nullptr, false);
    if (!packs.is_array())
        return Log::Error("the remote setting of the grow packs is no list: {}", text);
    for (auto& pack : packs)
        if (pack.is_number_integer())
            s_enabledPacks.push_back(pack.get<int32_t>());
}
}

bool GrowPackUtil::IsEnablePack(int32_t packId)
{
    auto* settings = FirebaseManager::Existing();
    if (!settings || !settings->GetConfigSuccess())
        return false;
    if (auto text = settings->GetValueAsString(FirebaseRemoteConfigKey::GROW_PACK_CONFIG); text != s_read)
        Read(text);
    return std::ranges::find(s_enabledPacks, packId) != s_enabledPacks.end();
}

RowRef<GrowPackData> GrowPackUtil::FindUnlocked()
{
    if (auto table = DataManager::Config().Loaded<GrowPackConfig>())
        for (auto& chain : table->items)
            if (IsEnablePack(chain.dataId) && DataManager::Local<MapData>().IsFogUnlocked(chain.trigger))
                return DataManager::Config().Find<GrowPackConfig>(chain.dataId);
    return {};
}

GrowPackUtil::Running GrowPackUtil::FindRunning()
{
    // Passing this proves that a chain is unlocked and has a start time, so both are dereferenced
    // below without a check.
    if (!FeatureUnlockChecker::IsGrowPackActive())
        return {};
    auto& shop = DataManager::Local<ShopData>();
    auto chain = FindUnlocked();
    auto left = chain->GetListActive(shop.GrowPackIndex(chain->dataId), 1);
    return left.empty() ? Running() : Running{chain, *shop.GrowPackStartTime(chain->dataId), left.front()};
}
