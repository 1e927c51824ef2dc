/*
 * Plays a list of acts, one per hero and skill, on a small stage that is emptied and set up again
 * for each act. Prepare fills the list once the game data has loaded; from then on OnUpdate picks
 * the next act by typed letters, arrow keys or elapsed time and hands it to Begin. Begin clears
 * the stage and starts Show, which loads its models asynchronously. The running number ties these
 * together: a Show that finishes loading after a newer act has begun gives up before it places
 * anybody.
 */
#include "game/gameplay/SkillShow.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/ShopTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/StringExtensions.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/DataManager.h"
#include "game/skills/SkillModel.h"

namespace
{
constexpr const char* FOE = "2006";
// There are three so that two remain when the caster is one of them: for 1005 the friends are 1001
// and 1008.
constexpr std::array FRIENDS{"1001", "1005", "1008"};  // two of these stand by
constexpr float FOE_HEALTH = 2000;
}

void SkillShow::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.GameStateEventType == GameStateEventType::DataLoaded)
                                            Prepare().Forget();
                                    });
    Listen<HeroDiedMessage>(*this,
                            [](auto& message) { EntitiesManager::Instance().HandleHeroDied(message.HeroModel); });
}

Task<> SkillShow::Prepare()
{
    auto heroes = DataManager::Config().GetData<HeroFragmentConfig>();
    for (auto& hero : heroes->items)
    {
        auto skills =
            co_await GameplayDataManager::Instance().GetHeroSkillIdentitiesAsync(hero.fragmentId, heroLevel, Life());
        // Acts keep the heroes in table order but take the skills of a hero from last to first.
        for (auto& skill : skills | std::views::reverse)
            _acts.push_back({hero.fragmentId, skill});
    }
    Begin(0);
}

void SkillShow::OnUpdate()
{
    // Until Prepare has added an act there is nothing to choose from, and the modulo below would
    // divide by zero.
    if (_acts.empty())
        return;
    if (auto& typed = Input::Typed(); !typed.empty())
    {
        // Letters add up over frames, and each match starts the act anew. Letters that match no
        // skill empty the text, so the next one typed begins a new name.
        _typed += typed;
        std::string name = StringExtensions::ToSnakeCase(_typed);
        auto found = std::ranges::find_if(
            _acts,
            [&](auto& act) { return StringExtensions::ToSnakeCase(ToText(act.skill.skillType)).starts_with(name); });
        if (found == _acts.end())
            return _typed.clear();
        return Begin(size_t(found - _acts.begin()));
    }
    // Left goes one back by going almost once round, which keeps the unsigned index from falling
    // below 0: with 5 acts, act 0 leads to (0 + 4) % 5 = 4.
    size_t step = Input::WentDown(Key::Right) ? 1 : Input::WentDown(Key::Left) ? _acts.size() - 1 : 0;
    if (step > 0)
        _typed.clear();
    else if ((_left -= Time::Delta()) > 0)
        return;
    else
        step = _typed.empty();
    // When the time has run out, step is 1 if nothing is typed and 0 otherwise, so a skill chosen
    // by name starts over instead of giving way to the next.
    Begin((_current + step) % _acts.size());
}

void SkillShow::Begin(size_t act)
{
    _current = act;
    _left = secondsForEach;
    Clear();
    // Show gets its own copy of the act, because it goes on after this call has returned. Raising
    // the number here makes an earlier Show that is still loading out of date.
    Show(_acts[act], ++_number).Forget();
}

void SkillShow::Clear()
{
    auto& entities = EntitiesManager::Instance();
    entities.RemoveAllHeroes();
    // The loop runs over a copy of the list, so that removing entities can't disturb it.
    for (auto& enemy : std::vector(entities.EnemyModels()))
        if (enemy->body)
            entities.RemoveEntity(*enemy->body);
}

// The caster stands on the right, the enemies on the left, and wounded friends behind the caster.
Task<> SkillShow::Show(Act act, uint32_t number)
{
    auto& data = GameplayDataManager::Instance();
    auto& entities = EntitiesManager::Instance();
    auto skills = co_await data.GetSkillModelsAsync({act.skill}, Life());
    auto caster = co_await data.GetHeroModelDataAsync(act.heroId, heroLevel, Life());
    std::vector<CharacterModelData> friends;
    for (auto* id : FRIENDS)
        if (id != act.heroId && friends.size() < 2)
            friends.push_back(co_await data.GetHeroModelDataAsync(id, heroLevel, Life()));
    // This check comes after the last wait. From here on the act is set up in one go, so no other
    // act can begin halfway through.
    if (number != _number || skills.empty())
        co_return;  // the next act has begun

    // Gives each act its own block of ids: act 3 uses 301 for the caster, 302 and 303 for the
    // friends and 304 to 306 for the enemies. An act may therefore place at most 99 entities.
    uint32_t uid = number * 100;
    auto& skill = *skills.front();
    float reach =
        skill.row->castRange > 0 ? skill.row->castRange : caster.stats.GetStatTotalValue(StatType::AttackRange);
    // The first enemy stands just within reach, but at most 3.4 units away to stay near. A reach
    // of 2 puts it at x = 1 - 1.85 = -0.85, a reach of 6 at x = -2.4.
    Vec2 at{1, 0}, foeAt = at - Vec2{std::min(reach - 0.15f, 3.4f), 0};
    caster.attackType = AttackType::None;
    caster.skillModels = skills;
    auto& hero = entities.Add(std::make_shared<HeroModel>(++uid, std::move(caster), at), at);
    Vec2 place = at + Vec2{1.3f, 1.2f};
    for (auto& friendly : friends)
    {
        friendly.attackType = AttackType::None;
        friendly.skillModels.clear();
        auto model = std::make_shared<HeroModel>(++uid, std::move(friendly), place);
        entities.Add(model, place);
        model->DeductHp(0.5f);
        place.y -= 2.4f;
    }
    CharacterEntity* target = nullptr;
    for (Vec2 beside : {Vec2{0, 0}, Vec2{-0.9f, 1.1f}, Vec2{-0.9f, -1.1f}})
    {
        CharacterModelData foe{.entityType = EntityType::Enemy, .characterId = FOE};
        foe.stats = CharacterStats({.moveSpeed = 0, .hp = FOE_HEALTH});
        auto& body =
            entities.Add(std::make_shared<EnemyModel>(++uid, std::move(foe), EnemySpawn{.id = FOE}), foeAt + beside);
        target = target ? target : &body;
    }
    // Counts the attacks that the skill waits for in advance, so that the caster needn't make them
    // first.
    for (int i = 0; i < skill.row->attackCountTrigger; i++)
        skill.CountAttack();
    if (!skill.IsReady(false))  // such a skill waits until an ally has fallen
        entities.Heroes().back()->Model().DeductHp(1);
    hero.Model().currentTargetedTarget = *target;
    if (caption)
        caption->SetText(LocalizedText("Skills", skill.row->name));
}
