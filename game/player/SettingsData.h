#pragma once

#include "game/player/PlayerData.h"

class PlayerSetting : public BasePlayerComponent
{
public:
    bool hasEnableMusic = true;
    bool hasEnableSound = true;
    std::string selectedLanguage;  // empty: the system's language

    void Describe(Fields& f) override;
};

class SettingsData : public PlayerData
{
public:
    std::string SelectedLanguage() const;  // if none was chosen: the system's, by its English name
    void SetSelectedLanguage(const std::string& selectedLanguage)
    {
        Store(Setting().selectedLanguage, selectedLanguage);
    }
    bool HasEnableMusic() const { return Setting().hasEnableMusic; }
    bool HasEnableSound() const { return Setting().hasEnableSound; }
    void SetEnableMusic() { Store(Setting().hasEnableMusic, !HasEnableMusic()); }  // switches between on and off
    void SetEnableSound() { Store(Setting().hasEnableSound, !HasEnableSound()); }  // switches between on and off

protected:
    static PlayerSetting& Setting();
};
