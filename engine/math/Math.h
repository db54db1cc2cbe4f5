#pragma once

#include "engine/math/Color.h"
#include "engine/math/Mat4.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"
