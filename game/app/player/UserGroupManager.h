#pragma once

// The group of players that this one belongs to, for tests of other rules. It stays with the install.
class UserGroupManager {
public:
    static UserGroupManager* getInstance();
    UserGroupManager();

    int getUserGroup() const { return _group; }

private:
    int _group = 0;
};
