#pragma once

#include "engine/tasks/Task.h"

// The cloud's part in saving: one document for each component of the player, under the player's id. FirebaseManager
// registers itself as PlayerService's Cloud; until then progress stays on the device.
class CloudDocuments
{
public:
    virtual ~CloudDocuments() = default;

    // Pairs of a collection and its new document: a JSON object, with times as ISO texts.
    using Changes = std::vector<std::pair<std::string, std::string>>;

    // Replaces whole documents, all or none. Returns true only when the cloud has accepted them.
    virtual Task<bool> SaveDocuments(std::string id, Changes changes) = 0;

    // Returns none when there is no such document, and throws when the cloud can't tell.
    virtual Task<std::optional<Json>> GetDocument(std::string collection, std::string id) = 0;
};
