/*
 * Reads content updates from a folder of this device: Fetch joins the folder and the asked name
 * with a slash and hands on whatever Files::Read gives, without suspending.
 */
#include "engine/base/Files.h"
#include "services/local/LocalServices.h"

namespace
{
// Updates lie in a folder of this device.
class LocalContentUpdates : public ContentUpdates
{
public:
    explicit LocalContentUpdates(std::string folder) : _folder(std::move(folder)) {}

protected:
    Task<std::optional<std::string>> Fetch(std::string name) override { co_return Files::Read(_folder + "/" + name); }

private:
    std::string _folder;
};
}

std::unique_ptr<ContentUpdates> LocalServices::MakeContentUpdates(std::string folder)
{
    return std::make_unique<LocalContentUpdates>(std::move(folder));
}
