/*
 * Builds one row per language and, on a press, switches the language, saves the choice and closes.
 */
#include "game/ui/SelectLanguageModal.h"

#include "engine/content/Templates.h"
#include "game/player/SettingsData.h"

void LanguageElement::Init(size_t locale, std::function<void(size_t)> action)
{
    _nameLocale->SetText(Localization::Languages()[locale].ownName);
    // Holds its own copies, as both parameters are gone by the time of a tap.
    _selectButton->tapped.Add([locale, action] { action(locale); });
}

Task<> SelectLanguageModal::Initialize(std::shared_ptr<ModalData>)
{
    for (size_t i = 0; i < Localization::Languages().size(); i++)
        Templates::Instantiate(_languageElement, _container.Get())
            .Get<LanguageElement>()
            ->Init(i, [this](size_t locale) { OnSelect(locale); });
    return {};
}

void SelectLanguageModal::OnSelect(size_t locale)
{
    Localization::Select(locale);
    // Saves the name, not the index, so reordering the languages does not change a saved choice.
    DataManager::Local<SettingsData>().SetSelectedLanguage(Localization::Selected().displayName);
    Close(true);
}
