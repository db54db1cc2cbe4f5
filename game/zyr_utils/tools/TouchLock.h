#pragma once

namespace zyrutils {

// Keep every touch from the running scene: for a while, or until the lock with this tag is taken off. Two locks with
// one tag want to be taken off twice.
void LockScreenForSec(float seconds);
void LockScreenByTag(int tag);
void unLockScreenByTag(int tag);

}   // namespace zyrutils
