/*
 * Ties the component classes of the interface to the names under which content refers to them.
 * Each call passes the class as a template argument and its name as a string, so the two are
 * independent of each other.
 */
#include "engine/Register.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasParticles.h"
#include "engine/interface/DropDown.h"
#include "engine/interface/InputField.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/Shine.h"
#include "engine/interface/Toggle.h"
#include "engine/interface/Windows.h"
#include "engine/objects/Registry.h"

// A new component needs a line here, and its header included above. Element, from which several of
// these classes derive, has no entry of its own.
void RegisterInterface()
{
    // The name differs from the class here: content writes Rect for a RectTransform, so renaming
    // the class would leave content as it is.
    Components::Register<RectTransform>("Rect");
    Components::Register<Canvas>("Canvas");
    Components::Register<CanvasGroup>("CanvasGroup");
    Components::Register<GreyOut>("GreyOut");
    Components::Register<Row>("Row");
    Components::Register<Column>("Column");
    Components::Register<Grid>("Grid");
    Components::Register<Image>("Image");
    Components::Register<Label>("Label");
    Components::Register<Button>("Button");
    Components::Register<Toggle>("Toggle");
    Components::Register<ToggleGroup>("ToggleGroup");
    Components::Register<Shine>("Shine");
    Components::Register<CanvasParticles>("CanvasParticles");
    Components::Register<ScrollView>("ScrollView");
    Components::Register<ScrollBar>("ScrollBar");
    Components::Register<ListView>("ListView");
    Components::Register<ListRow>("ListRow");
    Components::Register<InputField>("InputField");
    Components::Register<DropDown>("DropDown");
    Components::Register<Window>("Window");
    Components::Register<WindowContainer>("WindowContainer");
    Components::Register<Backdrop>("Backdrop");
    Components::Register<TabSheet>("TabSheet");
    Components::Register<SheetContainer>("SheetContainer");
}
