#pragma once

#include "engine/base/RefPtr.h"

namespace zyream {

// Knows a delegate without keeping it. One that is a Ref may end first; any other must outlive this.
template <class Interface> class WeakDelegate {
public:
    WeakDelegate(Interface* delegate = nullptr) :
        _delegate(delegate), _ref(dynamic_cast<engine::Ref*>(delegate)), _isRef(_ref.get()) {}

    Interface* get() const { return _isRef && !_ref ? nullptr : _delegate; }

    // If it is there; it stays until `tell` has returned.
    template <class Tell> void tell(Tell tell) const {
        const engine::RefPtr<engine::Ref> held = _ref.get();
        if (Interface* delegate = get()) tell(*delegate);
    }

private:
    Interface* _delegate;
    engine::WeakPtr<engine::Ref> _ref;
    bool _isRef;
};

}   // namespace zyream
