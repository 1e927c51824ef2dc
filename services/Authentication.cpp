/*
 * Tells by exact comparison whether a player's account has a given provider.
 */
#include "services/Authentication.h"

bool OnlineUser::IsLinkedTo(const std::string& providerId) const
{
    return std::find(providerIds.begin(), providerIds.end(), providerId) != providerIds.end();
}
