#include "engine/Register.h"

#include "engine/drawing/AutoTween.h"
#include "engine/drawing/Figure.h"
#include "engine/objects/Registry.h"

void RegisterDrawing()
{
    Components::Register<AutoTween>("AutoTween");
    Figure::Provide();
}
