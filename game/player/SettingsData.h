#pragma once

#include "game/player/PlayerData.h"

class PlayerSetting : public BasePlayerComponent
{
public:
    bool hasEnableMusic = true;
    bool hasEnableSound = true;
    std::string selectedLanguage;  // empty: the system's

    void Describe(Fields& f) override;
};

class SettingsData : public PlayerData
{
public:
    std::string SelectedLanguage() const;  // else the system's, in English
    void SetSelectedLanguage(const std::string& selectedLanguage)
    {
        Store(Setting().selectedLanguage, selectedLanguage);
    }
    bool HasEnableMusic() const { return Setting().hasEnableMusic; }
    bool HasEnableSound() const { return Setting().hasEnableSound; }
    void SetEnableMusic() { Store(Setting().hasEnableMusic, !HasEnableMusic()); }  // switches over
    void SetEnableSound() { Store(Setting().hasEnableSound, !HasEnableSound()); }  // switches over

protected:
    static PlayerSetting& Setting();
};
