#include "services/OnlineServices.h"

#include "engine/app/Application.h"
#include "engine/base/Files.h"
#include "services/local/LocalServices.h"
#include "services/local/LocalWebService.h"

namespace
{
std::string DataFile()
{
    const std::string& file = Application::Options().servicesFile;
    return file.empty() ? Files::DataFolder() + "/services.db" : file;
}
}

OnlineServices::OnlineServices() = default;
OnlineServices::~OnlineServices() = default;

OnlineServices& OnlineServices::Instance()
{
    static OnlineServices services;
    return services;
}

std::unique_ptr<ContentUpdates> OnlineServices::FindContentUpdates()
{
    return LocalServices::MakeContentUpdates(DataFile() + "-content");
}

int32_t OnlineServices::Start()
{
    _webService.reset();
    try
    {
        LocalServices::Provide(*this, DataFile());
        return 0;
    }
    catch (const std::exception& error)
    {
        Log::Warning("{}", error.what());
        LocalServices::Remove(*this);
        return 1;
    }
}

int32_t OnlineServices::PortOf(int32_t port)
{
    if (port != 0)
        return port;
    if (!_webService)
        _webService = std::make_unique<LocalWebService>(DataFile());
    return _webService->Port();
}
