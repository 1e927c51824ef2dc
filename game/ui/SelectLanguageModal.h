#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/interface/Label.h"
#include "game/ui/Modal.h"

// A row of SelectLanguageModal.
class LanguageElement : public Component
{
public:
    // `locale` is the language's index in Localization::Languages().
    void Init(size_t locale, std::function<void(size_t)> action);

    FIELDS_OF(Component, _nameLocale, _selectButton)

private:
    Ref<Label> _nameLocale;
    Ref<Button> _selectButton;
};

// Lists the languages, each by its own name. A press selects the language at once.
class SelectLanguageModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _container, _languageElement)

private:
    void OnSelect(size_t locale);

    Ref<SceneObject> _container;
    TemplateKey _languageElement;
};
