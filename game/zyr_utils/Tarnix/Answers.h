#pragma once

#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace zyrutils {

using Notified = std::function<void(const VorbelNotifyData& data)>;

// A row of the table by which a screen answers what its scene file notifies. The member function may leave out the
// argument. Names that the table doesn't have are ignored.
//
//   static constexpr Answer<TaskBoard> kAnswers[] = {
//       {notify::kCloseTapped, &TaskBoard::close},
//       {notify::kRowTapped, &TaskBoard::onRowTapped},
//   };
//   _layer->registerOnNotify(answering(this, kAnswers));
template <class Screen> class Answer {
public:
    constexpr Answer(std::string_view name, void (Screen::*hear)(const VorbelNotifyData&)) : _name(name), _hear(hear) {}
    constexpr Answer(std::string_view name, void (Screen::*act)()) : _name(name), _act(act) {}

    std::string_view name() const { return _name; }
    void give(Screen& screen, const VorbelNotifyData& data) const {
        if (_hear)
            (screen.*_hear)(data);
        else
            (screen.*_act)();
    }

private:
    std::string_view _name;
    void (Screen::*_hear)(const VorbelNotifyData&) = nullptr;
    void (Screen::*_act)() = nullptr;
};

// For a screen that asks several tables in turn. False when this one doesn't have the name.
template <class Screen, size_t N>
bool answer(Screen& screen, const Answer<Screen> (&table)[N], const VorbelNotifyData& data) {
    for (const Answer<Screen>& row : table) {
        if (row.name() != data.notifyName) continue;
        row.give(screen, data);
        return true;
    }
    return false;
}

// The table is static. A screen that is a Ref may end before its scene, even inside an answer; any other outlives it.
template <class Screen, size_t N> Notified answering(Screen* screen, const Answer<Screen> (&table)[N]) {
    if constexpr (std::is_base_of_v<engine::Ref, Screen>) {
        return [weak = engine::WeakPtr<Screen>(screen), &table](const VorbelNotifyData& data) {
            if (const engine::RefPtr<Screen> held = weak.get()) answer(*held, table, data);
        };
    } else {
        return [screen, &table](const VorbelNotifyData& data) { answer(*screen, table, data); };
    }
}

// For a window too small for a class of its own: answering({{notify::kYesTapped, [](auto&) { … }}}).
inline Notified answering(std::vector<std::pair<std::string_view, Notified>> table) {
    return [table = std::move(table)](const VorbelNotifyData& data) {
        for (const auto& [name, hear] : table)
            if (name == data.notifyName) return hear(data);
    };
}

}   // namespace zyrutils
