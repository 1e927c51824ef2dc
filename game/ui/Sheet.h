#pragma once

#include "engine/base/AtEnd.h"
#include "game/ui/CustomToggle.h"
#include "game/ui/Modal.h"

class BaseSheet : public TabSheet
{
public:
    void ShowToast(std::string toastMessage) { ToastManager::Instance().Show(std::move(toastMessage)); }
};

// A page of a window with tabs. It is initialised once, when its tab is first shown, and does not pause the game
// itself. `Sheet<>` gets the whole list of arguments, `Sheet<T>` the first one.
template<class T = void> class Sheet : public BaseSheet
{
public:
    Task<> Initialize(Arguments args) final
    {
        auto data = args.empty() ? nullptr : std::dynamic_pointer_cast<T>(args.front());
        if (!args.empty() && !data)
            throw std::invalid_argument("\"" + Object().Name() + "\" was given somebody else's data");
        return Initialize(std::move(data));
    }
    virtual Task<> Initialize(std::shared_ptr<T> modalData) = 0;
};

template<> class Sheet<void> : public BaseSheet
{
};

// A window with tabs: each tab's sheet is loaded when it is first shown. Content lists the tabs in their order.
template<class Base, class Data> class SheetContainerWindow : public Base
{
public:
    Task<> Initialize(std::shared_ptr<Data> data) override
    {
        co_await Base::Initialize(std::move(data));
        isLoading = false;
        sheetIds.assign(SheetDictionary().size(), -1);
        for (size_t i = 0; i < _tabs.size(); i++)
        {
            _tabs[i]->RemoveAllListeners();
            _tabs[i]->AddListener([this, i](bool isOn) { LoadSheetByIndex(int32_t(i), isOn, {}).Forget(); });
        }
        co_await LoadSheetByIndex(0, true, {});
    }

    void Describe(Fields& f) override
    {
        Base::Describe(f);
        f.AddAll(NAMED(container, _tabs));
    }

protected:
    virtual std::vector<std::string> SheetDictionary() const = 0;  // the keys of the tabs' sheets

    // Ignores a tab that is chosen while another one loads.
    Task<> LoadSheetByIndex(int32_t index, bool isOn, TabSheet::Arguments args)
    {
        int32_t& sheetId = sheetIds.at(size_t(index));
        if (!isOn || isLoading || (sheetId >= 0 && container->ActiveSheet() == sheetId))
            co_return;
        isLoading = true;
        AtEnd loaded{[this] { isLoading = false; }};
        if (sheetId < 0)
            sheetId = co_await container->Register(SheetDictionary().at(size_t(index)), std::move(args));
        container->Show(sheetId);
    }

    Ref<SheetContainer> container;
    std::vector<int32_t> sheetIds;  // -1: not loaded yet
    bool isLoading = false;
    std::vector<Ref<CustomToggle>> _tabs;
};

template<class T = ModalData> using SheetContainerModal = SheetContainerWindow<Modal<T>, T>;
template<class T = ScreenData> using SheetContainerScreen = SheetContainerWindow<Screen<T>, T>;
