#pragma once

namespace merge6 {

class Merge6GameDelegate;

// A home level is won with its last clear, but star and progress come when that has played. Whose game ends in between
// gets both at the next launch.
namespace unbookedwin {

void note(int level);
void forget();                         // it is booked
void book(Merge6GameDelegate& host);   // if there is one

}   // namespace unbookedwin
}   // namespace merge6
