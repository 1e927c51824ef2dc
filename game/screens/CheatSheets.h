#pragma once

#include "engine/interface/DropDown.h"
#include "engine/interface/InputField.h"
#include "game/ui/Sheet.h"

struct UserHeroFragmentData;

// The pages of the cheat menu. Toasts in English say whether a page understood its input.

// Gives resources. For equipment, the number is the level of a zone, and the player gets an item as it drops there.
class CheatResourceSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _resourceTypeDropdown, _resourceValueInputField, _cheatButton, _cheaterResourcePackButton)

private:
    void Cheat();
    void CheatEquipment(int32_t zoneLevel);
    void CheatResourcePack();

    Ref<DropDown> _resourceTypeDropdown;
    Ref<InputField> _resourceValueInputField;
    Ref<Button> _cheatButton, _cheaterResourcePackButton;
};

// Adds, raises and removes heroes.
class CheatHeroFragmentSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _cheatFullHeroButton, _createNewHeroFragmentButton, _loadHeroFragmentsButton,
              _deleteHeroFragmentButton, _heroFragmentIdInput, _heroLevelInput, _heroFragmentsCountInput,
              _heroFragmentsListDropdown)

private:
    void Create();
    void Load();
    void Delete();
    void CheatFullHeroes();
    void ShowHero(int32_t index);
    void ClearFields();

    Ref<Button> _cheatFullHeroButton, _createNewHeroFragmentButton, _loadHeroFragmentsButton, _deleteHeroFragmentButton;
    Ref<InputField> _heroFragmentIdInput, _heroLevelInput, _heroFragmentsCountInput;
    Ref<DropDown> _heroFragmentsListDropdown;
};

// Only answers that the game's time can't be changed.
class CheatResetDataSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _cheatTimeInputField, _cheatTimeButton)

private:
    Ref<InputField> _cheatTimeInputField;
    Ref<Button> _cheatTimeButton;
};

class CheatHeroSlotSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _heroSlotInputField, _cheatButton)

private:
    Ref<InputField> _heroSlotInputField;
    Ref<Button> _cheatButton;
};

// Reports an action as if the player had done it, so that quests count it.
class CheatQuest : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _gameActionNotifiedTypeDropdown, _targetIdInputField, _valueInputField, _cheatButton)

private:
    Ref<DropDown> _gameActionNotifiedTypeDropdown;
    Ref<InputField> _targetIdInputField, _valueInputField;
    Ref<Button> _cheatButton;
};
