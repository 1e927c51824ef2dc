#pragma once

#include "engine/interface/ListView.h"
#include "engine/objects/ObjectFields.h"

// A long list of things shown as a grid that recycles its rows. Each kind of thing has a cell of its own, and names for
// what holds it. Register.cpp tells content all three:
//
//     class ScrollItem : public ListCellView<DungeonScrollData> ...          // fills itself in Init
//     using ScrollItemsRow = ListCellViewsRow<DungeonScrollData>;            // on the row's template, above its cells
//     using ScrollItemsContainer = ListCellViewsContainer<DungeonScrollData>;
template<class T> class ListCellView : public Component
{
public:
    using OnClick = std::function<void(const T&)>;

    // Shows another thing each time. An override calls the base first and gives its button the callback.
    virtual void Init(const T& data, OnClick /*onClickSelectCellViewButton*/)
    {
        SetVisibility(true);
        ownerData = data;
    }
    virtual void SetVisibility(bool /*isVisible*/) {}
    void Hide() { SetVisibility(false); }

protected:
    T ownerData{};
};

template<class T> class ListCellViewsRow : public ListRow
{
public:
    virtual void Init(const std::vector<T>& data, size_t startingIndex, typename ListCellView<T>::OnClick onClick)
    {
        for (size_t i = 0; i < _cellViews.size(); i++)
            if (startingIndex + i < data.size())
                _cellViews[i]->Init(data[startingIndex + i], onClick);
            else
                _cellViews[i]->Hide();
    }

protected:
    void OnAuthored() override
    {
        for (auto* cell : Object().template GetAllInChildren<ListCellView<T>>(true))
            _cellViews.push_back(cell);
    }

private:
    std::vector<Ref<ListCellView<T>>> _cellViews;  // from left to right
};

template<class T> class ListCellViewsContainer : public Component, public ListSource
{
public:
    using OnClick = typename ListCellView<T>::OnClick;

    OnClick OnClickCellViewAction;

    // From the top; the click callback may be empty.
    virtual void Init(std::vector<T> displayData, OnClick onClickCellViewAction)
    {
        data = std::move(displayData);
        itemsContainerScroller->Reload();
        OnClickCellViewAction = std::move(onClickCellViewAction);
    }
    // Stays where it is.
    virtual void Reload(std::vector<T> updatedDisplayData)
    {
        data = std::move(updatedDisplayData);
        itemsContainerScroller->Reload(itemsContainerScroller->Share());
    }

    size_t NumberOfCells() const { return data.size(); }

    // These count rows.
    ListCellViewsRow<T>* GetCellView(int32_t dataIndex) const  // none while it is out of view
    {
        return dynamic_cast<ListCellViewsRow<T>*>(itemsContainerScroller->VisibleRow(dataIndex));
    }
    void JumpToDataIndex(int32_t dataIndex) { itemsContainerScroller->JumpTo(dataIndex, 0.3f); }
    void ScrollToTop() { itemsContainerScroller->JumpTo(0); }

    float GetScrollPosition() const { return itemsContainerScroller->Position(); }
    void GoToScrollPosition(float scrollPosition) { itemsContainerScroller->SetPosition(scrollPosition); }

    int32_t RowCount(ListView&) override
    {
        return (int32_t(data.size()) + numberOfCellsPerRow - 1) / numberOfCellsPerRow;
    }
    float RowSize(ListView&, int32_t) override { return float(cellSize); }
    ListRow& ShowRow(ListView& list, int32_t row) override
    {
        auto& shown = dynamic_cast<ListCellViewsRow<T>&>(list.TakeRow(_rowTemplate));
        shown.Init(data, size_t(row * numberOfCellsPerRow), [this](const T& clicked) { OnClickCellView(clicked); });
        return shown;
    }

    void Describe(Fields& f) override
    {
        f.AddAll(NAMED(itemsContainerScroller, _rowTemplate, numberOfCellsPerRow, cellSize));
        numberOfCellsPerRow = std::max(numberOfCellsPerRow, 1);
    }

protected:
    void OnCreated() override { itemsContainerScroller->SetSource(*this); }

    // The thing may go while its window answers the click.
    virtual void OnClickCellView(T clicked)
    {
        if (auto action = OnClickCellViewAction)
            action(clicked);
    }

    Ref<ListView> itemsContainerScroller;
    int32_t numberOfCellsPerRow = 3, cellSize = 100;  // the size is that of a row along the way it scrolls
    std::vector<T> data;

private:
    std::string _rowTemplate;
};
