#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/CharacterTables.h"

class CharacterEntity;

// Lets all heroes show their skills, one after the other, to friends who need help and foes who keep still. The arrow
// keys go on and back; who types the beginning of a skill's name, "Cyc", sees that one again and again.
class SkillShow : public Component
{
public:
    FIELDS_OF(Component, heroLevel, secondsForEach, caption)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    struct Act
    {
        std::string heroId;
        SkillIdentity skill;
    };
    Task<> Prepare();
    Task<> Show(Act act, uint32_t number);
    void Clear();
    void Begin(size_t act);

    int32_t heroLevel = 4;  // at which everybody has learnt two
    float secondsForEach = 4;
    Ref<Label> caption;

    std::vector<Act> _acts;
    size_t _current = 0;
    uint32_t _number = 0;  // of shows so far
    float _left = 0;
    std::string _typed;
};
