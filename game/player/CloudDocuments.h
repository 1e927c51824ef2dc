#pragma once

#include "engine/tasks/Task.h"

// The cloud's part in saving: one document for each of the player's components, under the player's id.
// Its provider (FirebaseManager) sets PlayerService's Cloud; until then progress stays on the device.
class CloudDocuments
{
public:
    virtual ~CloudDocuments() = default;

    // By collection, a JSON object each, with its times as ISO texts.
    using Changes = std::vector<std::pair<std::string, std::string>>;

    // Replaces whole documents, all of them or none. True only when they were accepted.
    virtual Task<bool> SaveDocuments(std::string id, Changes changes) = 0;

    // None when there is no such document. Fails when that can't be found out.
    virtual Task<std::optional<Json>> GetDocument(std::string collection, std::string id) = 0;
};
