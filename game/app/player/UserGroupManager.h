#pragma once

#include "engine/base/Single.h"

// The group of players that this one belongs to, for tests of other rules. It stays with the install.
class UserGroupManager : public engine::Singleton<UserGroupManager> {
public:
    UserGroupManager();

    int getUserGroup() const { return _group; }

private:
    int _group = 0;
};
