/*
 * Makes the drawing part known to the rest of the engine: registers its component types under
 * fixed names, then sets up how atlases and sprites are obtained by key.
 */
#include "engine/Register.h"

#include "engine/drawing/Atlas.h"
#include "engine/drawing/AutoTween.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/FogLayer.h"
#include "engine/drawing/Ground.h"
#include "engine/drawing/Lights.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Trail.h"
#include "engine/drawing/WorldLabel.h"
#include "engine/objects/Registry.h"

void RegisterDrawing()
{
    // The names are plain strings, so renaming a class leaves its registered name as it was.
    Components::Register<AutoTween>("AutoTween");
    Components::Register<Camera>("Camera");
    Components::Register<Tremor>("Tremor");
    Components::Register<CameraRig>("CameraRig");
    Components::Register<SpriteRenderer>("SpriteRenderer");
    Components::Register<WorldGroup>("WorldGroup");
    Components::Register<WorldLabel>("WorldLabel");
    Components::Register<Ground>("Ground");
    Components::Register<FogLayer>("FogLayer");
    Components::Register<FogThinner>("FogThinner");
    Components::Register<Lamp>("Lamp");
    Components::Register<Dusk>("Dusk");
    Components::Register<Particles>("Particles");
    Components::Register<Trail>("Trail");

    Figure::Provide();
    Assets::Provide<Atlas>(Atlases::Load);
    // A sprite's key is looked up among the atlases first and the figures' poses second, so an
    // atlas picture wins if both know the key. A key that neither knows throws instead of giving
    // an empty asset.
    Assets::Provide<Sprite>(
        [](const std::string& key) -> Asset<Sprite>
        {
            if (auto picture = Atlases::Find(key))
                return picture;
            auto pose = Figure::FindPose(key);
            return pose ? pose : throw UnknownAsset(key);
        });
}
