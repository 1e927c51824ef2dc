#include "services/OnlineServices.h"

OnlineServices& OnlineServices::Instance()
{
    static OnlineServices services;
    return services;
}
