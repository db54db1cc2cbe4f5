#pragma once

class EfxCandyDie;

// The classes of effects, for their factory. None has a header, for nobody else needs to know them.
namespace make {

EfxCandyDie* lineEffect();
EfxCandyDie* smallCrossEffect();
EfxCandyDie* bigCrossEffect();
EfxCandyDie* bombEffect();
EfxCandyDie* bigBombEffect();

// x/
EfxCandyDie* xEffect();
EfxCandyDie* twoXEffect();

// rainbow/
EfxCandyDie* rainbowEffect();
EfxCandyDie* twoRainbowsEffect();

}   // namespace make
