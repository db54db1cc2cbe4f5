#include "host/testscene/TestApplication.h"

#include "engine/app/Stage.h"

namespace testscene {

bool TestApplication::applicationDidFinishLaunching() {
    constexpr engine::Size kDrawnFor(680, 1200);
    engine::stage().createView("Plumvale");
    const engine::Size window = engine::stage().getSizeInPixels();
    const bool tall = window.height * kDrawnFor.width > window.width * kDrawnFor.height;
    engine::stage().setDesignSize(kDrawnFor, tall ? engine::Fit::width : engine::Fit::height);
    engine::stage().run(_first());
    return true;
}

}   // namespace testscene
