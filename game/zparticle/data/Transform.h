#pragma once

#include "game/zparticle/data/Matrix3x3f.h"

namespace engine {
class Node;
}

namespace ZRP {

// Where a node is in the world, as particles need it.
namespace Transform {

Mat4 GetLocalToWorldMatrix(const engine::Node* node);
Mat4 GetLocalToWorldMatrixNoScale(const engine::Node* node);
Vec3 GetPosition(const engine::Node* node);
Quat GetRotation(const engine::Node* node);
Matrix3x3f GetWorldRotationAndScale(const engine::Node* node);
// World scale with the rotation taken out; what is left beside the diagonal is skew.
Matrix3x3f GetWorldScale(const engine::Node* node);
Vec3 GetWorldScaleLossy(const engine::Node* node);

}   // namespace Transform

// Modules may be given in the node's space while the particles live in the world, or the other way round. False, and
// the identity, when both spaces are the same.
bool GetTransformationMatrix(Mat4& out, bool simulationInWorld, bool valuesInWorld, const Mat4& localToWorld);
bool GetTransformationMatrices(Mat4& out, Mat4& back, bool simulationInWorld, bool valuesInWorld,
                               const Mat4& localToWorld);

}   // namespace ZRP
