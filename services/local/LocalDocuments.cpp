/*
 * Keeps documents as JSON text in a table whose key is the pair of collection and id.
 * LocalDocuments creates the table and hands its database to the LocalDocument objects it opens;
 * these read and write their own row and keep no copy of its fields. Text passes through
 * ReadRecord both when it is read and before it is stored.
 */
#include "engine/base/Fields.h"
#include "engine/tasks/Beside.h"
#include "services/local/LocalServices.h"

namespace
{
// Replaces the parser's own error, which would quote the record: personal data must not get into the log.
Json ReadRecord(const std::string& fields)
{
    Json record = ParseJson(fields);
    if (!record.is_object())
        throw FieldError("a document holds no record");
    return record;
}

class LocalDocument : public Document
{
public:
    LocalDocument(LocalServices::File file, std::string collection, std::string id)
        : _file(std::move(file)), _collection(std::move(collection)), _id(std::move(id))
    {
    }

    Task<DocumentSnapshot> Read() override
    {
        auto found = _file->Run("SELECT fields FROM documents WHERE collection = ? AND id = ?", {_collection, _id});
        DocumentSnapshot snapshot;
        snapshot.exists = !found.empty();
        if (snapshot.exists)
            snapshot.fields = ReadRecord(found[0][0]);
        co_return snapshot;
    }

    Task<> Write(std::string fields) override
    {
        // Parsed before the insert, so that text which is no record throws and leaves the row as
        // it was.
        Json read = ReadRecord(fields);
        _file->Run("INSERT OR REPLACE INTO documents VALUES (?, ?, ?)", {_collection, _id, fields});
        Changed.Raise({.exists = true, .hasPendingWrites = true, .fields = std::move(read)});
        co_return;
    }

    // Merges by top-level name only: {"a":1,"b":{"c":2}} updated with {"b":{"d":3}} becomes
    // {"a":1,"b":{"d":3}}. A document that does not exist is not created.
    Task<> Update(Json fields) override
    {
        auto snapshot = co_await Read();
        if (!snapshot.exists)
            throw std::runtime_error("there is no such document to update");
        for (auto& [name, value] : fields.items())
            snapshot.fields[name] = value;
        co_await Write(snapshot.fields.dump());
    }

private:
    LocalServices::File _file;
    std::string _collection, _id;
};

class LocalDocuments : public Documents
{
public:
    explicit LocalDocuments(LocalServices::File file) : _file(std::move(file))
    {
        // Write relies on this primary key: without it, INSERT OR REPLACE would add another row
        // each time.
        _file->Run("CREATE TABLE IF NOT EXISTS documents (collection TEXT, id TEXT, fields TEXT,"
                   " PRIMARY KEY (collection, id))");
    }

    std::shared_ptr<Document> Open(const std::string& collection, const std::string& id) override
    {
        return std::make_shared<LocalDocument>(_file, collection, id);
    }

    Task<> WriteTogether(Writes writes) override
    {
        // The documents write through their own database handle, so they must share this one's to
        // fall into its transaction. If a write throws, Commit is not reached.
        Database::Together together(*_file);
        for (auto& [document, fields] : writes)
            co_await document->Write(std::move(fields));  // without a wait, so nobody writes in between
        co_await Beside([&] { together.Commit(); });
    }

private:
    LocalServices::File _file;
};
}

std::unique_ptr<Documents> LocalServices::MakeDocuments(File file)
{
    return std::make_unique<LocalDocuments>(std::move(file));
}
