#include "kits/behaviac/ValueType.h"

namespace behaviac {

BEHAVIAC_OWN_TYPES()

}   // namespace behaviac
