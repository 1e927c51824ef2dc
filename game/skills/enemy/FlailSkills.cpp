/*
 * Drops a series of flails on the target during one long motion of the boss. The shared base runs
 * the whole cast, choosing place and prefab anew for each flail, and plays the backswing once the
 * last spawned flail is gone. The dark variant changes only how long a flail warns.
 */
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/config/EnemySkillTables.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/DamageBox.h"
#include "game/skills/enemy/BossSkillAction.h"

// Wardens whirl a flail above their heads and let it fall on their target, again and again, wherever the target goes.
namespace
{
template<class Row> class FlailSkillAction : public BossSkillActionOf<Row>
{
protected:
    using BossSkillActionOf<Row>::BossSkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        co_await this->Prepare(token);
        this->Commit();
        this->Animator().ActOn(ToText(this->model.skillType));
        UseRef<SpriteAnimatorDamageBox> last;
        for (int i = 0; i < this->row.numberOfFlails; i++)
        {
            // The wait also comes before the first flail: three flails with a delay of 0.5 are due
            // at 0.5, 1 and 1.5 seconds.
            co_await Delay(int64_t(this->row.delayBetweenFlails * 1000), token);
            // Without a target or a key this turn is lost but still counted, so the cast doesn't
            // grow longer.
            if (std::string key = NextFlail(); !key.empty() && this->Target())
                last = SpriteAnimatorDamageBox::Spawn(key, this->TargetPosition(),
                                                      this->Blow(this->row.flailDamageFactorValue), true, nullptr,
                                                      WarningOfOne());
        }
        co_await Until([&] { return !last; }, token);
        co_await this->Play(SkillActionPhase::Backswing, token);
    }
    virtual float WarningOfOne() { return 1; }

private:
    // With four flails, there is one for each quarter around the boss. Otherwise any will do.
    std::string NextFlail()
    {
        auto keys = Split(this->row.flailPrefabNames, ',');
        size_t quarter = FlailDamageBox::QuarterOf(this->WayTo(this->TargetPosition()));
        // Four names must stand in the table in the order in which QuarterOf numbers the quarters,
        // since its result is the index.
        return std::string(keys.size() == 4 ? keys[quarter] : keys[size_t(Random::Range(0, int32_t(keys.size())))]);
    }
};

using SpawnFlailSkillAction = FlailSkillAction<SpawnFlailSkillDataConfigItem>;

class SpawnDarkFlailSkillAction : public FlailSkillAction<SpawnDarkFlailSkillDataConfigItem>
{
    using FlailSkillAction::FlailSkillAction;
    // Asked anew for each spawned flail, so a gain in speed lengthens one warning and not the
    // whole series.
    float WarningOfOne() override { return WarningTime(1); }
};
}

SkillList FlailSkills()
{
    return {SKILL(SpawnFlail), SKILL(SpawnDarkFlail)};
}
