#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/interface/ListView.h"
#include "engine/objects/ObjectFields.h"

// Shows a long list of things as a grid that uses its rows again. Each kind of thing has a class for its cell, and
// names for the row and the list around the cells. Register.cpp makes all three known to content:
//
//     class ScrollItem : public ListCellView<DungeonScrollData> ...          // fills itself in Init
//     using ScrollItemsRow = ListCellViewsRow<DungeonScrollData>;            // on the row's template, above its cells
//     using ScrollItemsContainer = ListCellViewsContainer<DungeonScrollData>;
template<class T> class ListCellView : public Component
{
public:
    using OnClick = std::function<void(const T&)>;

    // Called again for each new thing that the cell shows. An override calls the base first and gives its button the
    // callback.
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

    // Shows the list from the top. The click callback may be empty.
    virtual void Init(std::vector<T> displayData, OnClick onClickCellViewAction)
    {
        data = std::move(displayData);
        itemsContainerScroller->Reload();
        OnClickCellViewAction = std::move(onClickCellViewAction);
    }
    // Shows new data at the same scroll position.
    virtual void Reload(std::vector<T> updatedDisplayData)
    {
        data = std::move(updatedDisplayData);
        itemsContainerScroller->Reload(itemsContainerScroller->Share());
    }

    size_t NumberOfCells() const { return data.size(); }

    // These indices count rows, not cells.
    ListCellViewsRow<T>* GetCellView(int32_t dataIndex) const  // none while it is out of view
    {
        return dynamic_cast<ListCellViewsRow<T>*>(itemsContainerScroller->VisibleRow(dataIndex));
    }
    void JumpToDataIndex(int32_t dataIndex) { itemsContainerScroller->JumpTo(dataIndex, 0.3f); }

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

    // Takes a copy, as the thing may go while its window answers the click.
    virtual void OnClickCellView(T clicked)
    {
        if (auto action = OnClickCellViewAction)
            action(clicked);
    }

    Ref<ListView> itemsContainerScroller;
    int32_t numberOfCellsPerRow = 3, cellSize = 100;  // cellSize is a row's length in the direction of scrolling
    std::vector<T> data;

private:
    TemplateKey _rowTemplate;
};
