/*
 * Chooses the game's language and composes texts that depend on a kind, an id or an amount. Most
 * methods derive a key, from an enum's name in snake case or from LocalizeKeys, and pass it with
 * its arguments to one of the lookups by table. InitSelectedLocale decides the language, so texts
 * fetched before it may be in another one.
 */
#include "game/core/LocalizationUtils.h"

#include "game/core/AuthMethod.h"
#include "game/core/EntityIds.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/QuestKind.h"

namespace
{
// Selects the first language that fits and tells whether there was one; if not, the selection
// stays as it was.
template<class F> bool SelectFirst(const F& fits)
{
    auto& languages = Localization::Languages();
    auto found = std::find_if(languages.begin(), languages.end(), fits);
    if (found == languages.end())
        return false;
    Localization::Select(size_t(found - languages.begin()));
    return true;
}
}

void LocalizationUtils::InitSelectedLocale(std::string_view selectedLanguage, std::string_view systemLanguage)
{
    // The player's own choice goes before the system's. Empty wishes must be skipped, because an
    // empty text is found in every name and would select the first language of the list. A part of
    // the name is enough: "English" fits "English (US)".
    for (auto wanted : {selectedLanguage, systemLanguage})
        if (!wanted.empty() &&
            SelectFirst([&](auto& language) { return language.displayName.find(wanted) != std::string::npos; }))
            return;
    SelectFirst([](auto& language) { return language.displayName.starts_with("English"); });
}

std::string LocalizationUtils::GetResourceLocalized(ResourceType type, int32_t id)
{
    // Only hero fragments use the id, which is then the hero's; for the other types the name comes
    // from the type alone.
    return type == ResourceType::HeroFragment ? GetHeroLocalized(std::to_string(id))
                                              : GetResourceLocalized(StringExtensions::ToSnakeCase(type));
}

std::string LocalizationUtils::GetResourceDescriptionLocalized(ResourceType type, int32_t)
{
    return type == ResourceType::HeroFragment
               ? ""
               : GetResourceLocalized(StringExtensions::ToSnakeCase(type) + "_description");
}

std::string LocalizationUtils::GetArrivedLocalized(int64_t number)
{
    // Zero or less means that nothing could be taken in, so the text says that the stores are full
    // instead of "+0".
    return number > 0 ? fmt::format("+{}", number) : GetGeneralLocalized("stores_full");
}

std::string LocalizationUtils::GetShortageLocalized(ResourceType missing)
{
    return GetToastLocalized(LocalizeKeys::NOT_ENOUGH_RESOURCE_DESCRIPTION_IN_SPECIFIC,
                             GetResourceLocalized(missing, 0),
                             GetResourceLocalized(LocalizeKeys::GetResourceDescriptionKey(missing)));
}

std::string LocalizationUtils::GetResourceLocalizedForQuest(ResourceType type)
{
    if (type == ResourceType::Wood)
        return GetToastLocalized(LocalizeKeys::SEARCH_TREE);
    return type == ResourceType::Food ? GetToastLocalized(LocalizeKeys::HUNT_MONSTER) : "";
}

std::string LocalizationUtils::GetLoginSuccessLocalized(int32_t authMethod)
{
    switch (AuthMethod(authMethod))
    {
    case AuthMethod::LOGIN_GUEST:
        return GetToastLocalized(LocalizeKeys::LOGIN_GUEST_SUCCESS);
    case AuthMethod::LOGIN_GOOGLE:
        return GetToastLocalized(LocalizeKeys::LOGIN_GOOGLE_SUCCESS);
    case AuthMethod::LOGIN_APPLE:
        return GetToastLocalized(LocalizeKeys::LOGIN_APPLE_SUCCESS);
    // The binding methods, such as BINDING_GOOGLE, and unknown numbers all get the general text.
    default:
        return GetToastLocalized(LocalizeKeys::LOGIN_SUCCESS);
    }
}

std::string LocalizationUtils::GetQuestDescription(GameActionType type, const std::string& targetId, int64_t number)
{
    const std::string key = LocalizeKeys::GetQuestKey(type);
    auto& kind = QuestKind::Of(type);
    // Such quests return before the target is looked at, so their `targetId` may be empty or
    // unreadable.
    if (kind.words == QuestWords::Number)
        return GetQuestLocalized(key, number);
    switch (kind.target)
    {
    case QuestTarget::Enemy:
        if (kind.words == QuestWords::Target)
            return GetQuestLocalized(key, GetEnemyLocalized(targetId));
        if (auto id = ParseNumber<int32_t>(targetId))
        {
            // Whole division cuts off the id's lower digits and leaves its leading part; ids with
            // any other leading part are called bosses.
            bool isEnemy = *id / Constant::ENEMY_DIVIDE == Constant::ENEMY_FIRST_NUMBER;
            return GetQuestLocalized(key, number,
                                     GetGeneralLocalized(isEnemy ? LocalizeKeys::ENEMY_KEY : LocalizeKeys::BOSS_KEY));
        }
        break;
    case QuestTarget::Resource:
        if (auto resource = ParseEnum<ResourceType>(targetId))
            return GetQuestLocalized(key, fmt::format("{} {}", number, GetResourceLocalized(*resource, 0)));
        break;
    case QuestTarget::Captive:
        return GetQuestLocalized(key, GetHeroLocalized(targetId));
    case QuestTarget::Building:
        return GetQuestLocalized(key, GetEntityLocalized(StringExtensions::ToSnakeCase(targetId)));
    case QuestTarget::Portal:
        return GetQuestLocalized(key, GetEntityLocalized("teleportation_portal"));
    case QuestTarget::Nothing:
        return GetQuestLocalized(key, targetId);
    // Fog quests have texts only with a number, which were dealt with above; any other wording is
    // an error.
    case QuestTarget::Fog:
        break;
    }
    // Also reached by ids that can't be parsed. The player still gets a text, with the raw target
    // in it and an empty second argument for texts that take two.
    Log::Error("A quest of the kind {} can't have the target \"{}\"", ToText(type), targetId);
    return GetQuestLocalized(key, targetId, "");
}
