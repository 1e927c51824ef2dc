/*
 * Turns a skill's table file into a SkillDataConfig whose rows are objects of that skill's own
 * class. ReadSkillFile looks the skill up in the map of NewRows, puts the function found there
 * into an otherwise empty SkillFile and hands this to ReadTable. The reader for SkillRows then
 * calls the function once for each element of the list and fills the new row through its base
 * class. The finished rows move into the SkillDataConfig, and the SkillFile is dropped. A skill
 * without an entry in the map, or without a file, gives a null pointer and adds nothing to the
 * problems.
 */
#include "game/config/EnemySkillTables.h"
#include "game/config/HeroSkillTables.h"
#include "game/config/TableFiles.h"

namespace
{
// Makes an empty row of a skill's own class.
using NewSkillRow = std::shared_ptr<SkillDataConfigItem> (*)();

// One reader for the rows of all skills, because one for each kind of row would take long to compile.
struct SkillRows
{
    // Must be set before reading begins: the reader calls it for each element without checking it
    // for null.
    NewSkillRow make;
    // Held by pointers to the base class, so that rows of one skill's class fit into the same list
    // type as those of another.
    SkillDataConfig::Rows rows;
};

// The outermost level of a skill's table, which ReadTable fills. It exists only during a read and
// carries the row maker down to the reader of the list.
struct SkillFile
{
    SkillRows items;

    FIELDS(items)
};
}

// Stands between the two unnamed namespaces because a specialization has to be declared in a scope
// that encloses its template. It must also come before ReadSkillFile, where reading a SkillFile
// first needs it.
template<> struct FieldType<SkillRows>
{
    // Appends to the rows that are already there, so the caller begins with an empty list. An
    // empty list in the table leaves it empty.
    static void Read(const Json& from, SkillRows& value, Fields& f)
    {
        for (auto& element : from)
        {
            auto row = value.make();
            // The row is passed as its base class, which keeps this reader free of the skills' own
            // types. The columns of the skill still take part, because Describe is virtual and
            // SkillRow overrides it to add them to the common ones.
            FieldType<SkillDataConfigItem>::Read(element, *row, f);
            value.rows.push_back(std::move(row));
        }
    }
    static void Write(std::string&, const SkillRows&, Fields::For) {}  // content is only read
};

namespace
{
// One entry of the map: SKILL(Cleave) pairs SkillType::Cleave with a function that makes a
// CleaveSkillDataConfigItem. A name that lacks either the enumerator or the class does not
// compile. The return type is written out because the lambda has to convert to NewSkillRow, and
// make_shared alone would give a pointer to the derived class.
#define SKILL(Name)                                                                                                    \
    {SkillType::Name,                                                                                                  \
     []() -> std::shared_ptr<SkillDataConfigItem> { return std::make_shared<Name##SkillDataConfigItem>(); }}

// The map is built at the first call and shared by all later ones. As each call returns the same
// object, an iterator from one call can be compared with the end of another, as ReadSkillFile
// does.
const std::map<SkillType, NewSkillRow>& NewRows()
{
    // A new SkillType needs a line here too. Without it the skill compiles, but ReadSkillFile
    // returns null for it even if its table exists.
    static const std::map<SkillType, NewSkillRow> newRows{SKILL(HeavyStrike),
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
    return newRows;
}
}

std::shared_ptr<SkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems)
{
    // The file is named after the enumerator: for HeavyStrike the path ends in
    // /tables/skills/HeavyStrike.txt.
    std::string path = TablePath("skills/" + ToText(type));
    // The entry must be known to exist before its function is taken from it below.
    auto newRow = NewRows().find(type);
    if (newRow == NewRows().end() || !Files::Exists(path))
        return nullptr;
    // Sets the row maker and leaves the rows empty. The order of the values follows the order of
    // the members in SkillRows.
    SkillFile file{{newRow->second, {}}};
    // Loading and reading add their mistakes to the same list. The table is returned even if there
    // are some, so the caller has to look at the list as well as at the pointer.
    ReadTable(LoadTable(path, problems), path, file, problems);
    return std::make_shared<SkillDataConfig>(std::move(file.items.rows));
}
