#pragma once

#include "game/config/BuildingType.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/presentation/SpriteAnimator.h"

class BuildingGate;
struct GameActionNotifiedMessage;
struct ResourceUpdatedMessage;

// First steps that progress remembers as done. The numbers are stored.
ENUM(SoftTutorialStep, TrainingGround = 0, Gacha, DungeonPortal, ChallengeTower, ChallengeMimic, EquipmentEquip)

// A mark over a building where the player can afford something that he has never done. It blocks nothing, and
// disappears for good when he has done it. At the door it gives way to the building's sign: only that can be tapped.
class SoftTutorialHint : public Component
{
public:
    FIELDS_OF(Component, _spriteAnimation, _buildingType)

protected:
    explicit SoftTutorialHint(SoftTutorialStep softTutId) : _softTutId(softTutId) {}

    void OnCreated() override;
    void OnStarted() override;
    void OnLateUpdate() override;

    virtual bool IsComplete() const = 0;
    virtual bool EnoughResource() const = 0;
    virtual void OnResourceUpdated(const ResourceUpdatedMessage& message) = 0;
    virtual bool StaysWhenPoor() const { return false; }

    void CheckShow();
    void Complete();

private:
    void OnGameActionNotified(const GameActionNotifiedMessage& message);

    const SoftTutorialStep _softTutId;
    Ref<SpriteAnimator> _spriteAnimation;
    BuildingType _buildingType = BuildingType::Pub;
    Ref<BuildingGate> _building;
    bool _isWanted = false;
    MessageRegistry _resourceUpdatedMessageRegistry, _gameActionNotifiedMessageRegistry;
};

// Points at the pub until the player has hired a hero.
class SoftTutGachaHero : public SoftTutorialHint
{
public:
    SoftTutGachaHero() : SoftTutorialHint(SoftTutorialStep::Gacha) {}
    FIELDS_OF(SoftTutorialHint, _resourceData)

protected:
    bool IsComplete() const override;
    bool EnoughResource() const override;
    void OnResourceUpdated(const ResourceUpdatedMessage& message) override;
    bool StaysWhenPoor() const override { return true; }

private:
    ResourceData _resourceData;
};

// Points at the dungeon portal until the player has used a scroll.
class SoftTutDungeonScroll : public SoftTutorialHint
{
public:
    SoftTutDungeonScroll() : SoftTutorialHint(SoftTutorialStep::DungeonPortal) {}

protected:
    bool IsComplete() const override;
    bool EnoughResource() const override;
    void OnResourceUpdated(const ResourceUpdatedMessage& message) override;
};

// Points at the training ground until the player has learnt the first step of each branch.
class SoftTutorialTrainingGround : public SoftTutorialHint
{
public:
    SoftTutorialTrainingGround() : SoftTutorialHint(SoftTutorialStep::TrainingGround) {}
    FIELDS_OF(SoftTutorialHint, _resourceGreen, _resourceRed)

protected:
    bool IsComplete() const override;
    bool EnoughResource() const override;
    void OnResourceUpdated(const ResourceUpdatedMessage& message) override;

private:
    ResourceData _resourceGreen, _resourceRed;
};
