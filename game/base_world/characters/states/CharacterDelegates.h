#pragma once

namespace bworld {

// Tells the machines' factory who carries out the states that the people's files name.
void registerCharacterDelegates();

}   // namespace bworld
