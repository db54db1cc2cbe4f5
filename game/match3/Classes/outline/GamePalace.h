#pragma once

#include "engine/sprites/Sprite.h"

#include <string>

// Which piece of an outline: 0 to 8 are the ninths of its first picture, row by row, 9 to 17 those of the second.
using PALACES_POS = int;

// A piece of an outline. It lies on a point where four cells meet.
class GamePalace : public engine::Sprite {
public:
    static GamePalace* createWithTexture(engine::Texture* texture, const engine::Rect& rect);

    uint32_t id() const { return getSerial(); }
    PALACES_POS getPalacePosition() const { return _position; }
    void setPalacePosition(PALACES_POS position) { _position = position; }

    // All that flash light up and fade together.
    void startFlashLight();
    static void setFlashFract(float fraction) { _tFlashFract = fraction; }
    void update(float seconds) override;

private:
    static inline float _tFlashFract = 0;
    PALACES_POS _position = 0;
};

// Cuts the pieces of an outline out of its two pictures.
class Game9PalacesFactory {
public:
    bool init(const std::string& inImage, const std::string& outImage);   // false when one is missing
    GamePalace* getPalaces(PALACES_POS position) const;                   // autoreleased; null without pictures

private:
    engine::RefPtr<engine::Texture> _in, _out;
};
