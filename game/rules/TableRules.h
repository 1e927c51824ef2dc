#pragma once

#include "engine/content/Localization.h"
#include "engine/drawing/Sprite.h"
#include "game/config/ResourceConstant.h"
#include "game/config/TableFiles.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/StringExtensions.h"
#include "game/rules/Findings.h"

#include <map>
#include <set>

enum class AttackType : int32_t;
enum class GroupQuestType : int32_t;
enum class SkillType : int32_t;
struct BossConfigItem;
struct BuffTargetStatItem;
struct CharacterLevelStats;
struct FogItem;
struct QuestConfigItem;
struct QuestMilestoneConfigItem;
struct SkillDataConfigItem;
struct SkillIdentity;
struct ZoneItem;

// Finds everything in the tables that the game would stumble over: mistakes in the files, gaps in levels, missing rows,
// ids that the code counts on, and whatever a table names in another one, in the texts or in the pictures. The files
// beside this one hold the rules of each subject. Each rule says what must hold, and what to tell the designer when it
// does not.
class TableRules : Findings
{
public:
    static void Check(std::vector<std::string>& problems) { TableRules(problems).Run(); }

    // Texts that the last check asked for, like "Hero/1001". Their keys are made of names and rows, and so don't stand
    // in the code.
    static inline std::set<std::string> ExpectedTexts;

private:
    using Findings::Findings;

    void Run();
    void Read();
    void Load(std::string_view name);

    // The capacity of the stores with all three storages.
    static constexpr int64_t MOST_STORED = Constant::DEFAULT_RESOURCE_CAPACITY + 3 * Constant::BUFF_RESOURCE_CAPACITY;

    void CheckKeys(std::string_view table, std::vector<std::string> keys);
    void CheckNames();
    void CheckAmounts();
    void CheckSkill(SkillType type, const std::vector<RowRef<SkillDataConfigItem>>& rows);
    void CheckHeroes();
    void CheckEquipment();
    void CheckRecruitment();
    void CheckShop();
    void CheckSeasonAndGifts();
    void CheckWorld();
    void CheckVillage();
    void CheckChallenges();
    void CheckDungeons();
    void CheckTutorial();
    void CheckProgress();
    void CheckStory();
    void CheckQuests();
    void CheckServices();

    void CheckAmounts(const Json& value, int line, TableScope& place);
    void CheckResource(const Json& word, int line, TableScope& place);
    void CheckBoss(const std::string& id, const BossConfigItem& boss);
    void CheckItems(int32_t level);
    void CheckItemOptions(const std::set<int32_t>& itemLevels);
    void CheckZones(const std::string& place, const std::vector<ZoneItem>& zones);
    void CheckRepeated(const std::vector<QuestConfigItem>& quests, const std::vector<QuestMilestoneConfigItem>& boxes,
                       const std::string& name, GroupQuestType group, ResourceType points);
    void CheckQuest(const std::string& table, const QuestConfigItem& quest, GroupQuestType group);

    // Expectations that several subjects share

    void ExpectFighter(const std::string& who, const CharacterLevelStats& stats);
    // A figure needs a motion for each skill of its character.
    void ExpectSkill(const std::string& who, const SkillIdentity& skill, const std::string& figure);
    // A character needs the templates of its body and of what it shoots.
    void ExpectBody(const std::string& who, const std::string& id, const std::string& visualId, AttackType attackType);
    void ExpectHero(const std::string& who, const std::string& id);
    // A bonus must reach somebody and change something.
    void ExpectBonus(const std::string& who, const BuffTargetStatItem& bonus);
    // Zones may spawn and quests may name only what exists at that level.
    void ExpectEntity(const std::string& who, const std::string& id, int32_t level);
    // A price above the stores' capacity can't be paid, nor one in points or experience.
    void ExpectPrice(const std::string& who, const std::vector<ResourceData>& price, int64_t mostStored);
    void ExpectPlayerLevel(const std::string& who, int32_t level);
    void ExpectBuilding(const std::string& who, const std::string& name);
    const FogItem* Fog(const std::string& fullId) const;  // `fullId` is like "2_1_1"
    // The number by which the game orders fogs.
    static int64_t FogNumber(const std::string& chunkId, const std::string& fogId);
    void ExpectNewPack(const std::string& who, int32_t id)
    {
        Expect(_packs.insert(id).second, "{}: {} is the number of another pack, too", who, id);
    }

    // The words of all rules

    template<class T> std::vector<std::string> KeysOf() const
    {
        std::vector<std::string> keys;
        if constexpr (requires { T::KEY; })
            for (auto& row : Of<T>().items)
                keys.push_back(NameOf(row.*T::KEY));
        return keys;
    }

    template<class T> const T& Of() const { return static_cast<const T&>(*_tables.at(ClassName<T>())); }
    template<class T, class Key> auto* Row(const Key& key) const { return Find(Of<T>().items, T::KEY, key); }

    // The row of a hero, enemy or boss. Each is read only once.
    template<class T> const typename T::Row* Character(const std::string& id)
    {
        auto [known, isNew] = _characters.try_emplace(std::string(ClassName<T>()) + id);
        if (isNew)
            known->second = ReadTableFile<T>(_problems, id);
        auto* table = static_cast<const T*>(known->second.get());
        Expect(!table || table->items.size() <= 1, "{}: {}: two rows are called so", ClassName<T>(), id);
        return table && !table->items.empty() ? &table->items[0] : nullptr;
    }

    void ExpectText(std::string_view who, std::string_view table, const std::string& key)
    {
        bool isNew = ExpectedTexts.insert(fmt::format("{}/{}", table, key)).second;
        Expect(!isNew || Localization::Has(table, key), "{}: there is no text {}/{}", who, table, key);
    }
    void ExpectSprite(std::string_view who, std::string_view atlas, std::string_view name)
    {
        std::string key = SpriteRef(atlas, name).Key();
        Expect(_sprites.contains(key), "{}: there is no sprite {}", who, key);
    }

    // Rows must be numbered `first`, first + 1, ...
    template<class List, class Member>
    void ExpectNoGap(const std::string& who, const List& rows, Member member, int64_t first)
    {
        for (auto& row : rows)
            if (int64_t number = std::invoke(member, row); number != first++)
                return Expect(false, "{}: {} expected, found {}", who, first - 1, number);
    }

    template<class T> static bool IsReadable(const Json& text, T& value)
    {
        try
        {
            ReadFields(text, value, Fields::For::Content);
            return true;
        }
        catch (const FieldError&)
        {
            return false;
        }
    }

    template<class Row, class Member, class Key>
    static const Row* Find(const std::vector<Row>& rows, Member member, const Key& key)
    {
        auto found = std::ranges::find(rows, key, member);
        return found == rows.end() ? nullptr : &*found;
    }

    template<class T> static std::string NameOf(const T& value)
    {
        if constexpr (std::is_enum_v<T>)
            return ToText(value);
        else
            return fmt::format("{}", value);
    }

    std::set<std::string> _sprites;
    std::map<std::string_view, std::shared_ptr<ConfigTable>> _tables;
    std::map<std::string, std::shared_ptr<ConfigTable>> _characters;
    std::map<SkillType, std::vector<RowRef<SkillDataConfigItem>>> _skills;
    std::set<std::string> _checked;
    std::set<int32_t> _packs;
};
