#pragma once

// How the levels of the goods-sorting game are dealt: all that differs between groups of players.
//
// The rules of the player's group (GroupSettings.h) write it before a level is dealt, and the dealer reads it.
struct merge6Config {
    static merge6Config* getInstance();

    int userGroup = 0;   // whose rules are in force

    // --- Which file ---
    int maxLevelId = 346;             // the last level with a file of its own
    bool levelSourceFlag = false;     // levels 6 to 101 come from files with "easy_" in front
    bool altLevelFilesOn = false;     // some hard levels come from files with "4" in front
    bool firstLevelFilesOn = false;   // the first five come from files with "6" in front
    bool threeStacksOn = false;       // the first story level has three layers in place of two

    // --- How many goods, how much time ---
    float goodsCountFactor = 1;
    bool goodsIncreaseOn = false;      // the group count grows by goodsIncreaseMin or more …
    bool goodsIncreaseFixed = false;   // … or by just that
    int goodsIncreaseMin = 10;         // groups
    float levelTimeFactor = 1;
    bool timeIncreaseOn = false;
    int timeIncreaseMin = 10;   // seconds

    // --- Layers ---
    int stackMode = 1;                           // 1: layer by layer; 2: one shuffled deck
    int stackLimit = 8;                          // layers
    int blankCountMin = 3, blankCountMax = 5;    // tenths of a hidden layer's slots that stay empty
    int holdBackMin = 0, holdBackMax = 2;        // goods of started groups that a layer leaves to those behind
    int deepStackLow = 10, deepStackHigh = 15;   // empty front slots: up to low help the player, above high don't
    int refreshMode = 2;   // 2: the refresh item completes each group that is left; else it deals just what is left

    // --- Which goods stand together ---
    int exchangeMode = 3;            // 2: shuffle each layer; 3: some pairs in it; else as many as fit
    int exchangePairsFirst = 99;     // pairs in the front layer
    int exchangePairsPerStack = 1;   // pairs in the others; easing steps are added
    bool lastStacksExchangeOn = false;
    int lastStacksExchangeLimit = 6;   // pairs in the last two layers together
    int lockKeyMode = 2;               // keys of locked shelves: 1 any group, 2 the lowest, else lockKeyParam apart
    int lockKeyParam = 1;

    // --- Pictures ---
    bool sameGoodsPassOn = false;
    float sameGoodsRatio = 0.25f;   // share of the groups that take the picture of another
    bool typeListOn = false;        // hidden goods take theirs from kTypePickList
    bool typeOrderOn = false;       // groups take theirs in the order of kGoodsTypeOrder
    int goalTypeMode = 2;           // goal goods take the place of the first types (1), the last (2) or any
};
