#include "game/config/EnemySkillTables.h"
#include "game/config/HeroSkillTables.h"
#include "game/config/TableFiles.h"

namespace
{
using SkillReader = std::shared_ptr<ISkillDataConfig> (*)(const Json& lists, const std::string& path,
                                                          std::vector<std::string>& problems);

template<class Row> std::shared_ptr<ISkillDataConfig> ReadSkill(const Json& lists, const std::string& path,
                                                                std::vector<std::string>& problems)
{
    auto table = std::make_shared<SkillDataConfig<Row>>();
    ReadTable(lists, path, *table, problems);
    return table;
}

#define SKILL(Name) {SkillType::Name, &ReadSkill<Name##SkillDataConfigItem>}

const std::map<SkillType, SkillReader>& SkillReaders()
{
    static const std::map<SkillType, SkillReader> readers{SKILL(HeavyStrike),
                                                          SKILL(Encourage),
                                                          SKILL(Carpenter),
                                                          SKILL(AxeStrike),
                                                          SKILL(TreasureHunter),
                                                          SKILL(StrongBody),
                                                          SKILL(HealingHand),
                                                          SKILL(SharedKnowledge),
                                                          SKILL(WhirlStrike),
                                                          SKILL(WindStep),
                                                          SKILL(PikeThrust),
                                                          SKILL(ArmyTraining),
                                                          SKILL(MultiShot),
                                                          SKILL(SteadyAim),
                                                          SKILL(Enrage),
                                                          SKILL(CallOfTheMoon),
                                                          SKILL(HealingOrb),
                                                          SKILL(NatureBlessing),
                                                          SKILL(FireBurst),
                                                          SKILL(HeadShot),
                                                          SKILL(FireBlast),
                                                          SKILL(ScorchedEarth),
                                                          SKILL(LightningBolt),
                                                          SKILL(BatSwarm),
                                                          SKILL(BattleEndure),
                                                          SKILL(BloodyNightmare),
                                                          SKILL(BraveHeart),
                                                          SKILL(Cleave),
                                                          SKILL(Cyclone),
                                                          SKILL(DarkBall),
                                                          SKILL(DarkBarrage),
                                                          SKILL(FlurryOfKnives),
                                                          SKILL(GoddessAura),
                                                          SKILL(GroundSlam),
                                                          SKILL(HammerSlam),
                                                          SKILL(HealingMagic),
                                                          SKILL(KitsuneBless),
                                                          SKILL(KitsuneReincarnation),
                                                          SKILL(LightningHuge),
                                                          SKILL(MysticSpell),
                                                          SKILL(PandemicEnd),
                                                          SKILL(PoisonousFlask),
                                                          SKILL(PowerShot),
                                                          SKILL(Pray),
                                                          SKILL(Provoke),
                                                          SKILL(PunishmentLight),
                                                          SKILL(Purification),
                                                          SKILL(RainOfArrow),
                                                          SKILL(ShurikenThrow),
                                                          SKILL(SmokeBomb),
                                                          SKILL(SpearThrow),
                                                          SKILL(WeaknessStrike),
                                                          SKILL(SwipeKick),
                                                          SKILL(Slam),
                                                          SKILL(BurningStrike),
                                                          SKILL(FocusDefense),
                                                          SKILL(Madness),
                                                          SKILL(Frenzy),
                                                          SKILL(RushAttack),
                                                          SKILL(SpawnFlail),
                                                          SKILL(ChiwiStrike),
                                                          SKILL(SwampKingFirst),
                                                          SKILL(SwampKingSecond),
                                                          SKILL(SpawnDarkFlail),
                                                          SKILL(MultiPaw),
                                                          SKILL(DeathClaws),
                                                          SKILL(Swing),
                                                          SKILL(EarthShake),
                                                          SKILL(GoldenMimicFirst),
                                                          SKILL(GoldenMimicSecond),
                                                          SKILL(Smash),
                                                          SKILL(Collapse),
                                                          SKILL(SnowBall),
                                                          SKILL(IceSplitter),
                                                          SKILL(FireBall),
                                                          SKILL(EndOfAnEra)};
    return readers;
}
}

std::shared_ptr<ISkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems)
{
    std::string path = TablePath("skills/" + ToText(type));
    auto reader = SkillReaders().find(type);
    if (reader == SkillReaders().end() || !Files::Exists(path))
        return nullptr;
    return reader->second(LoadTable(path, problems), path, problems);
}
