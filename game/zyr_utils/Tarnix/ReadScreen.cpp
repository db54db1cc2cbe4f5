/*
 * Reads a scene file into a TarnixLayer, in two steps: one builds a library of the classes that
 * the file may name, the other reads with it. Callers with a library of their own enter at the
 * second.
 */
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include "game/zyr_utils/Tarnix/TarnixBtn.h"

using namespace engine;

namespace zyrutils {

TarnixLayer* readTarnixLayer(const std::string& fileName, const std::vector<ScreenClass>& classes,
                             const ScreenSheets& sheets) {
    const RefPtr<zyream::NodeLoaderLibrary> library = zyream::NodeLoaderLibrary::createOverShared();
    const auto know = [&](const ScreenClass& known) {
        library->registerNodeLoader(known.name, RefPtr<zyream::NodeLoader>::adopt(known.make()));
    };
    for (const ScreenClass& own : classes) know(own);
    know(screenClass<TarnixLayer>("TarnixLayer"));
    know(screenClass<TarnixBtn>("TarnixBtn"));
    return readTarnixLayerWith(library, fileName, sheets);
}

TarnixLayer* readTarnixLayerWith(zyream::NodeLoaderLibrary* library, const std::string& fileName,
                                 const ScreenSheets& sheets) {
    const auto reader = RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(library));
    reader->setPlist(sheets.plists, sheets.textures);
    reader->batchMode = sheets.batch;
    // The cast gives null both when nothing was read and when the root is of another class.
    auto* layer = dynamic_cast<TarnixLayer*>(reader->readNodeGraphFromFile(fileName));
    if (!layer) return nullptr;
    // The reader ends with this function, so the timelines have to be handed to the layer here.
    layer->setAnimManager(reader->getAnimationManagers());
    layer->setCcbiName(fileName);
    return layer;
}

}   // namespace zyrutils
