#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/CharacterTables.h"

class CharacterEntity;

// All heroes show their skills, one after the other, to friends who need help and enemies who keep still. The arrow
// keys change to the next or previous skill. Typing the beginning of a skill's name, such as "Cyc", repeats that skill.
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

    int32_t heroLevel = 4;  // a level at which every hero has two skills
    float secondsForEach = 4;
    Ref<Label> caption;

    std::vector<Act> _acts;
    size_t _current = 0;
    uint32_t _number = 0;  // number of the present act, counted from 1
    float _left = 0;
    std::string _typed;
};
