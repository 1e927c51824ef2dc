/*
 * Gives the three settings their stored names, and asks for the system's language at each call
 * while the player has chosen none, so a later change of the system's language shows at once.
 */
#include "game/player/SettingsData.h"

#include "engine/app/Application.h"
#include "game/player/Player.h"

void PlayerSetting::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(hasEnableMusic, {"0", "music"});
    f.Add(hasEnableSound, {"1", "sfx"});
    f.Add(selectedLanguage, {"2", "language"});
}

PlayerSetting& SettingsData::Setting()
{
    return *Progress().Setting;
}

std::string SettingsData::SelectedLanguage() const
{
    return Setting().selectedLanguage.empty() ? Application::SystemLanguage() : Setting().selectedLanguage;
}
