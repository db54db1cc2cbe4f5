#pragma once

// The Java side's only ways into the game: it asks whether a device id is known, delivers one, passes texts and named
// events on, and tells when the remote configuration has come. kits/java/Names.h lists them.
namespace platformnatives {

void provide();
void withdraw();

}   // namespace platformnatives
