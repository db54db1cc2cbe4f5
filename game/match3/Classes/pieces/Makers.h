#pragma once

class GameCandy;

// The classes of pieces, for the table of kinds. Most have no header, for nobody else needs to know them.
namespace make {

GameCandy* normal();
GameCandy* special();
GameCandy* rainbow();
GameCandy* miniGameObject();

// layers/
GameCandy* doughnut();
GameCandy* honeypot();
GameCandy* coconut();
GameCandy* iceBlock();
GameCandy* loose();
GameCandy* releaser();
GameCandy* iced();
GameCandy* linked();
GameCandy* chest();
GameCandy* fire();

// squares/
GameCandy* bottle();
GameCandy* iceBox();
GameCandy* birdBlock();

// creatures/
GameCandy* penguinBox();
GameCandy* filbert();
GameCandy* muncher();
GameCandy* clam();
GameCandy* turkey();
GameCandy* horse();
GameCandy* horseshoe();

// ../regions/
GameCandy* box();

}   // namespace make
