#pragma once

namespace engine {
class Node;
}

namespace robot {

// Reads this screen, and what lies over all scenes, as they are now in all the game's languages, hidden panels too, and
// throws a Robot::Failure with what a reader would frown at.
//
// Each label with words must show a text of the game's table that is there in all languages, and is then tried with
// each: none may cut a word, leave the window or the picture that it is written on, or run into a neighbour on that
// picture.
void proofread(engine::Node* screen);

}   // namespace robot
