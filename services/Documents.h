#pragma once

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>

struct DocumentSnapshot
{
    bool exists = false;
    bool hasPendingWrites = false;  // this device has changed the document, but the store doesn't have the change yet
    bool isFromCache = false;
    Json fields = Json::object();
};

// One document of the store. Errors are std::runtime_error. Reading a missing document is no error: see `exists`.
class Document
{
public:
    virtual ~Document() = default;

    Event<const DocumentSnapshot&> Changed;

    virtual Task<DocumentSnapshot> Read() = 0;
    virtual Task<> Write(std::string fields) = 0;  // replaces all fields; `fields` is a JSON object
    virtual Task<> Update(Json fields) = 0;        // only these; the document must exist
};

// Stores records of the player for all the player's devices.
class Documents
{
public:
    virtual ~Documents() = default;
    virtual std::shared_ptr<Document> Open(const std::string& collection, const std::string& id) = 0;

    // Like Document::Write for several documents. If one fails, none is written.
    using Writes = std::vector<std::pair<std::shared_ptr<Document>, std::string>>;
    virtual Task<> WriteTogether(Writes writes) = 0;
};
