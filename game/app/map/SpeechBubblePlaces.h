#pragma once

#include "engine/nodes/Node.h"

#include <map>
#include <string>

// Keeps speech bubbles over the heads of the people on the map, in front of all furniture, while they walk and the view
// moves. Near the screen's side a bubble moves inwards as far as its arrow can still point at the speaker.
class SpeechBubblePlaces {
public:
    // The bubble is drawn round its arrow's tip. It gets no parent when the person isn't on the map.
    void place(const std::string& character, engine::Node* bubble, engine::Node* arrow, float width);
    void remove(const std::string& character);

private:
    std::map<std::string, engine::WeakPtr<engine::Node>> _bubbles;   // by character
};
