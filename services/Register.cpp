#include "services/Register.h"

#include "engine/content/ContentCheck.h"
#include "engine/objects/Registry.h"
#include "services/local/LocalAnswers.h"
#include "services/local/SponsorCard.h"

void RegisterServices()
{
    Components::Register<SponsorCard>("SponsorCard");
    ContentCheck::Add([](std::vector<std::string>& problems) { LocalAnswers::Load(problems); });
}
