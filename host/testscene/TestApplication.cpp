/*
 * Creates the view and fits the window before it asks _first for the scene, whose making may need
 * the stage.
 */
#include "host/testscene/TestApplication.h"

#include "engine/app/Stage.h"
#include "game/app/GameApplication.h"

namespace testscene {

bool TestApplication::applicationDidFinishLaunching() {
    engine::stage().createView("Plumvale");
    GameApplication::fitWindow();
    engine::stage().run(_first());
    return true;
}

}   // namespace testscene
