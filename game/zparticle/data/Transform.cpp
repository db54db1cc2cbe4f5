#include "game/zparticle/data/Transform.h"

#include "engine/nodes/Node.h"

namespace ZRP {

namespace Transform {

Mat4 GetLocalToWorldMatrix(const engine::Node* node) {
    return node->nodeToWorld();
}

Vec3 GetPosition(const engine::Node* node) {
    return node->nodeToWorld().transformPoint(Vec3());
}

Quat GetRotation(const engine::Node* node) {
    return node->worldRotation();
}

Mat4 GetLocalToWorldMatrixNoScale(const engine::Node* node) {
    Quat rotation;
    Vec3 translation;
    node->nodeToWorld().decompose(nullptr, &rotation, &translation);
    return Mat4::fromParts(translation, rotation, {1, 1, 1});
}

Matrix3x3f GetWorldRotationAndScale(const engine::Node* node) {
    const Matrix3x3f own = QuaternionToMatrix(node->getRotationQuat()) *
                           Matrix3x3f().SetScale({node->getScaleX(), node->getScaleY(), node->getScaleZ()});
    return node->getParent() ? GetWorldRotationAndScale(node->getParent()) * own : own;
}

Matrix3x3f GetWorldScale(const engine::Node* node) {
    return QuaternionToMatrix(GetRotation(node).conjugate()) * GetWorldRotationAndScale(node);
}

Vec3 GetWorldScaleLossy(const engine::Node* node) {
    const Matrix3x3f scale = GetWorldScale(node);
    return {scale.m[0], scale.m[4], scale.m[8]};
}

}   // namespace Transform

bool GetTransformationMatrix(Mat4& out, bool simulationInWorld, bool valuesInWorld, const Mat4& localToWorld) {
    out = {};
    if (simulationInWorld == valuesInWorld) return false;
    out = simulationInWorld ? localToWorld : localToWorld.inverse();
    return true;
}

bool GetTransformationMatrices(Mat4& out, Mat4& back, bool simulationInWorld, bool valuesInWorld,
                               const Mat4& localToWorld) {
    GetTransformationMatrix(back, valuesInWorld, simulationInWorld, localToWorld);
    return GetTransformationMatrix(out, simulationInWorld, valuesInWorld, localToWorld);
}

}   // namespace ZRP
