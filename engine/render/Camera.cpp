#include "engine/render/Camera.h"

#include <cmath>

namespace engine {

Camera::Camera(Size stage) {
    constexpr float kAngle = 60;   // from the lower edge to the upper one
    const float distance = stage.height / 2 / std::tan(toRadians(kAngle / 2));
    eye = {stage.width / 2, stage.height / 2, distance};
    projection =
        Mat4::perspective(kAngle, stage.width / stage.height, distance / 100, distance * 10) * Mat4::translation(-eye);
}

}   // namespace engine
