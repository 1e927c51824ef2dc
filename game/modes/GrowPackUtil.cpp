/*
 * Tells which packs are on from a list in the remote settings, parsed at the first question after
 * they have arrived. Until then all packs are off and each question tries again.
 */
#include "game/modes/GrowPackUtil.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "game/player/FirebaseManager.h"

#include <optional>

namespace
{
// Once it was read it stays for the run.
std::optional<std::vector<int32_t>> s_enabledPacks;

void Read(const std::string& text)
{
    // Set before parsing, so a malformed text leaves an empty list and isn't parsed and logged
    // again at each question.
    s_enabledPacks.emplace();
    Json packs = Json::parse(text.empty() ? "[]" : text, nullptr, false);
    if (!packs.is_array())
        return Log::Error("the remote setting of the grow packs is no list: {}", text);
    for (auto& pack : packs)
        if (pack.is_number_integer())
            s_enabledPacks->push_back(pack.get<int32_t>());
}
}

bool GrowPackUtil::IsEnablePack(int32_t packId)
{
    auto* settings = FirebaseManager::Existing();
    if (!s_enabledPacks && settings && settings->GetConfigSuccess())
        Read(settings->GetValueAsString(FirebaseRemoteConfigKey::GROW_PACK_CONFIG));
    return s_enabledPacks && std::ranges::find(*s_enabledPacks, packId) != s_enabledPacks->end();
}
