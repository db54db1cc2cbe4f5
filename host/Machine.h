#pragma once

#include <string>

// What the program finds out about the computer it runs on, where no option says it.
namespace host::machine {

struct Pixels {
    int width, height;
};

// The compiled resources beside this program.
std::string assetsFolder();

// Where this user's programs keep their data.
std::string savesFolder();

// Such as "pt-BR", by the system's settings.
std::string language();

// Such as "BR", by the same settings; "US" when they name none.
std::string country();

int memory();   // in megabytes

// Whether it has an address in any network but its own.
bool isOnline();

// From now on the memory of big things, such as decoded pictures, goes back to the system as soon as they end. Left to
// itself, the C library keeps more than a hundred megabytes of it.
void giveBigBlocksBack();

// Whether a window would be seen by anybody.
bool hasScreen();

// As big as the screen allows, in the shape that the game is drawn for.
Pixels windowSize();

}   // namespace host::machine
