/*
 * Compares what the local services would answer with the loaded tables: first the secret and
 * version of the rows with access data, then the ids that seasons, grow packs and gift codes name.
 * Of and Row need the tables that Read has loaded, so Run calls this only after a reading without
 * new problems. A broken rule adds a message and the check goes on.
 */
#include "game/rules/TableRules.h"

#include "game/config/ServiceTables.h"
#include "game/config/ShopTables.h"
#include "services/local/LocalAnswers.h"

// The services inside the game must know the secrets and versions that the tables use, and may only name rows that
// exist.
void TableRules::CheckServices()
{
    constexpr std::string_view WHO = "services/local.txt";
    std::vector<std::string> reportedByTheServices;
    auto answers = LocalAnswers::Load(reportedByTheServices);

    auto& giftCodes = Of<ApiGiftCodeConfig>().items;
    auto& servers = Of<ApiUtilsConfig>().items;
    Expect(giftCodes.size() == 1, "ApiGiftCodeConfig: there must be one row");
    Expect(!servers.empty(), "ApiUtilsConfig: without a server the game's clock never starts");
    auto expectAccess = [&](std::string_view table, auto& row)
    {
        // Only rows with port 0 are compared. Secret and version must both match within the same
        // access entry.
        bool isLocal = row.apiPort == 0;
        Expect(!isLocal || std::ranges::any_of(
                               answers.access, [&](auto& access)
                               { return access.secretKey == row.apiSecretKey && access.apiVersion == row.apiVersion; }),
               "{}: {} has another secret or version", table, WHO);
    };
    for (auto& row : giftCodes)
        expectAccess("ApiGiftCodeConfig", row);
    for (auto& row : servers)
        expectAccess("ApiUtilsConfig", row);

    for (auto& seasons : answers.seasons)
        for (int32_t id : seasons.dataIds)
            Expect(Row<BattlePassConfig>(id), "{}: there is no season {} in BattlePassConfig", WHO, id);
    for (auto& pack : answers.growPacks)
        Expect(Row<GrowPackConfig>(pack.dataId), "{}: there is no row {} in GrowPackConfig", WHO, pack.dataId);
    for (auto& code : answers.giftCodes)
        for (auto& item : code.items)
        {
            bool isHero = item.type == int32_t(ResourceType::HeroFragment);
            // A cast can give a ResourceType that has no name, so the value is first looked for
            // among the listed ones. The hero's row is found by text: id 1001 becomes "1001".
            Expect(std::ranges::count(AllOf<ResourceType>(), ResourceType(item.type)) && item.number > 0 &&
                       (!isHero || Row<HeroFragmentConfig>(std::to_string(item.id))),
                   "{}: {} gives what does not exist", WHO, code.code);
        }
}
