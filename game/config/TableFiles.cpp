#include "game/config/TableFiles.h"

#include "game/config/EnemySkillTables.h"
#include "game/config/HeroSkillTables.h"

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

// What follows `begin` in a key; throws when the key is another.
std::string_view Rest(const std::string& key, std::string_view begin)
{
    if (!key.starts_with(begin))
        throw UnknownAsset(key);
    return std::string_view(key).substr(begin.size());
}

// A mistake is for the designer; the game goes on with what it could read.
template<class T>
Asset<T> Loaded(std::shared_ptr<T> table, const std::string& key, const std::vector<std::string>& problems)
{
    for (auto& problem : problems)
        Log::Error("{}", problem);
    if (!table)
        throw UnknownAsset(key);
    return table;
}

Asset<ISkillDataConfig> LoadSkillTable(const std::string& key)
{
    constexpr std::string_view BEGIN = "Runtime.Config.", END = "SkillDataConfig";
    auto name = Rest(key, BEGIN);
    auto type = name.ends_with(END) ? ParseEnum<SkillType>(name.substr(0, name.size() - END.size())) : std::nullopt;
    std::vector<std::string> problems;
    return Loaded(type ? ReadSkillFile(*type, problems) : nullptr, key, problems);
}
}

std::string TablePath(std::string_view name)
{
    return Files::ContentFolder() + "/tables/" + std::string(name) + ".txt";
}

std::shared_ptr<ISkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems)
{
    std::string path = TablePath("skills/" + ToText(type));
    auto reader = SkillReaders().find(type);
    if (reader == SkillReaders().end() || !Files::Exists(path))
        return nullptr;
    return reader->second(LoadTable(path, problems), path, problems);
}

void ProvideTables()
{
    SingleTables::ForEach(
        []<class T>()
        {
            Assets::Provide<T>(
                [](const std::string& key)
                {
                    std::vector<std::string> problems;
                    return Loaded(Rest(key, TableAddress<T>()).empty() ? ReadTableFile<T>(problems) : nullptr, key,
                                  problems);
                });
        });
    CharacterTables::ForEach(
        []<class T>()
        {
            Assets::Provide<T>(
                [](const std::string& key)
                {
                    std::vector<std::string> problems;
                    auto id = Rest(key, TableAddress<T>());
                    return Loaded(id.empty() ? nullptr : ReadTableFile<T>(problems, id), key, problems);
                });
        });
    Assets::Provide<ISkillDataConfig>(LoadSkillTable);
}
