#pragma once

// What the types of pieces do for their level as a whole. `levelpieces` says when.

void fillIceBoxes();        // with what the level has frozen in them
void groupMunchers();       // each with the lollies in front of it
void toggleClams();         // those in a box
void moveTurkeys();         // those whose block is down to its last hit
void showOffChests();       // one or two that are about to give their treasure
void hangCurtains();        // each top finds its strip
void hideCoveredPieces();   // behind curtains and puzzles
