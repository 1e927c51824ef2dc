/*
 * Shows one level bonus of a hero, either a skill step or a stat increase, as locked or unlocked.
 * Init fills the line and can be called again with other data, and PlayShine then highlights it.
 */
#pragma once

#include "engine/interface/CanvasParticles.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/Shine.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/CharacterTables.h"

// A line that tells what a hero learns at a level.
class ItemUnlockUpgradeHeroInfo : public Component
{
public:
    // Written by Init and read by PlayShine. Until Init has run it is false, so nothing shines.
    bool IsUnlock = false;

    void Init(bool isUnlock, int32_t upgradedLevel, const BuffTargetStatItem& buffTargetStatItem,
              const SkillIdentity& skillIdentity, const std::string& skillNameId);
    void PlayShine();  // only if the line's bonus is learnt

    FIELDS_OF(Component, _background, _unlockColor, _lockColor, _lockIcon, _unlockedSprite, _lockedSprite, _levelText,
              _caption, _shadow, _skillColor, _particles, _shine)

private:
    std::string SkillCaption(const SkillIdentity& skill, const std::string& skillNameId) const;

    Ref<Image> _background, _lockIcon;
    Color _unlockColor, _lockColor, _skillColor;
    SpriteRef _unlockedSprite, _lockedSprite;
    Ref<Label> _levelText, _caption;
    Ref<SceneObject> _shadow;
    Ref<CanvasParticles> _particles;  // may be absent
    Ref<Shine> _shine;
};
