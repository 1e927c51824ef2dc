#pragma once

#include "engine/tasks/Task.h"

// What saving needs of the online services: one document for each of the player's components, under the player's id.
// Whoever provides it (FirebaseManager) sets PlayerService's Cloud; until then progress stays on the device.
class CloudDocuments
{
public:
    virtual ~CloudDocuments() = default;

    // Replaces the whole document. `fields` is a JSON object with its times as ISO texts. True only when it was
    // accepted.
    virtual Task<bool> SaveDocument(std::string collection, std::string id, std::string fields) = 0;

    // None when there is no such document. Fails when that can't be found out.
    virtual Task<std::optional<Json>> GetDocument(std::string collection, std::string id) = 0;
};
