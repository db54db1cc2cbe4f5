#pragma once

#include <string>

// Where the makers' servers stand. Each is a key in the section "hosts" of app.txt, with scheme and port, such as
// `retention=https://retention.example.com`. What isn't named there is never asked.
namespace corvanehosts {

std::string adPush();         // house ads: lists, shows and clicks
std::string adTrack();        // clicks on house ads
std::string otherReports();   // player behaviour and places for ads
std::string adAccount();      // the ads' configuration
std::string levelData();      // level records and replays
std::string retention();      // daily reports
std::string ecpm();           // prices of ad units; with the path's beginning, up to its "/"
std::string country();        // where an address lies
std::string cpmLog();         // encrypted prices of shown ads
std::string webSite();        // for the player

// Of the ad networks, each with its whole path.
std::string googleConversions();
std::string unityEvents();

}   // namespace corvanehosts
