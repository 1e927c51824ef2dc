#pragma once

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>

struct DocumentSnapshot
{
    bool exists = false;
    bool hasPendingWrites = false;  // this device changed it and the store does not have that yet
    bool isFromCache = false;
    Json fields = Json::object();
};

// One document of the store. Failures are a std::runtime_error; a document that is not there is none.
class Document
{
public:
    virtual ~Document() = default;

    Event<const DocumentSnapshot&> Changed;

    virtual Task<DocumentSnapshot> Read() = 0;
    virtual Task<> Write(std::string fields) = 0;  // a JSON object in place of all that was there
    virtual Task<> Update(Json fields) = 0;        // only these; the document must exist
};

// Keeps records of the player where all his devices find them.
class Documents
{
public:
    virtual ~Documents() = default;
    virtual std::shared_ptr<Document> Open(const std::string& collection, const std::string& id) = 0;

    // As Document::Write, for several: all of it takes effect or, when that fails, nothing.
    using Writes = std::vector<std::pair<std::shared_ptr<Document>, std::string>>;
    virtual Task<> WriteTogether(Writes writes) = 0;
};
