/*
 * Checks the arithmetic under the particle system: keyed curves, curve pairs with a random mix,
 * colour gradients and 3x3 matrices. Most tests build a small value by hand and compare it with
 * results that can be worked out on paper. Where a type has a fast form beside its plain one, both
 * are asked and must agree.
 */
#include "game/zparticle/SceneValues.h"
#include "game/zparticle/data/Matrix3x3f.h"
#include "game/zparticle/data/Numbers.h"

#include <gtest/gtest.h>

using namespace ZRP;
using engine::Quat;

namespace {

template <class T> KeyframeTpl<T> key(float time, T value) {
    // The slopes keep their defaults, which are flat, so a curve between two such keys eases in
    // and out.
    KeyframeTpl<T> key;
    key.time = time;
    key.value = value;
    return key;
}

std::ostream& print(std::ostream& out, Color4 c) {
    // The channels are bytes and would print as characters without the casts.
    return out << int(c.r) << " " << int(c.g) << " " << int(c.b) << " " << int(c.a);
}

}   // namespace

namespace engine {
// The test library finds this by the argument's namespace, so it must stand in engine.
void PrintTo(const Color4& color, std::ostream* out) {
    print(*out, color);
}
}   // namespace engine

TEST(AnimationCurve, swingsBetweenKeysAndFollowsRulesBeyondThem) {
    enum { kLoop = 2, kPingPong = 4, kClamp = 8 };
    struct Case {
        int rule;
        float time, value;
    };
    AnimationCurveTpl<float> curve;
    curve.SetKeys({key(0.f, 0.f), key(1.f, 1.f)});
    // With flat slopes the curve is 3t² - 2t³, so 0.25 gives 0.1875 - 0.03125 = 0.15625. Looping
    // turns 7.25 into 0.25, and the end 1 into 0; ping-pong mirrors 1.25 to 0.75, which gives
    // 0.84375. Clamping holds the value of the nearest end.
    for (const Case& c : {Case{kClamp, 0.25f, 0.15625f},
                          {kClamp, 0.5f, 0.5f},
                          {kClamp, -5, 0},
                          {kClamp, 9, 1},
                          {kLoop, 1.25f, 0.15625f},
                          {kLoop, 1, 0},
                          {kLoop, -0.5f, 0.5f},
                          {kLoop, 7.25f, 0.15625f},
                          {kPingPong, 1.25f, 0.84375f},
                          {kPingPong, 1, 1},
                          {kPingPong, -0.25f, 0.15625f}}) {
        SCOPED_TRACE(testing::Message() << "rule " << c.rule << " at " << c.time);
        curve.SetPreInfinity(c.rule);
        curve.SetPostInfinity(c.rule);
        EXPECT_FLOAT_EQ(curve.Evaluate(c.time), c.value);
        // Whatever the first call may keep for later must not change the answer.
        EXPECT_FLOAT_EQ(curve.Evaluate(c.time), c.value) << "the second time";
    }
}

TEST(AnimationCurve, stepsWhereASlopeIsEndless) {
    auto from = key(0.f, engine::Vec3(0, 0, 0));
    from.outSlope = {kInfinity, 0, 0};
    AnimationCurveTpl<engine::Vec3> place;
    place.SetKeys({from, key(1.f, engine::Vec3(1, 1, 1))});
    // The endless slope holds x at its first value until the next key, while y and z move on: each
    // component is judged by itself.
    EXPECT_EQ(place.Evaluate(0.5f), engine::Vec3(0, 0.5f, 0.5f));

    auto turned = key(0.f, Quat(0, 0, 0, 1));
    turned.outSlope = {0, 0, kInfinity, 0};
    AnimationCurveTpl<Quat> turn;
    turn.SetKeys({turned, key(1.f, Quat(0, 0, 1, 0))});
    // With z held at 0, the turn is still the starting rotation shortly before the second key.
    EXPECT_EQ(turn.Evaluate(0.9f), Quat(0, 0, 0, 1));
    // A curve without keys gives four zeros and not the identity rotation.
    EXPECT_EQ(AnimationCurveTpl<Quat>().Evaluate(1), Quat(0, 0, 0, 0));
}

TEST(AnimationCurve, keepsItsKeysInOrder) {
    AnimationCurveTpl<float> curve;
    // AddKey returns the index where the key landed. The later key for time 0 goes in front and
    // gets 0 as well, and a second key for time 1 is refused with -1.
    EXPECT_EQ(curve.AddKey(key(1.f, 5.f)), 0);
    EXPECT_EQ(curve.Evaluate(3), 5);
    EXPECT_EQ(curve.AddKey(key(0.f, 1.f)), 0);
    EXPECT_EQ(curve.AddKey(key(1.f, 9.f)), -1);
    EXPECT_EQ(curve.Evaluate(0), 1);
    curve.RemoveKeys(0, 1);
    // The key left over is the one with 5, so the refused 9 did not overwrite it, and it holds for
    // every time.
    EXPECT_EQ(curve.Evaluate(0), 5);
}

TEST(AnimationCurve, findsThePieceToEdit) {
    AnimationCurveTpl<float> curve;
    EXPECT_EQ(curve.FindIndex(1), -1);
    // Nine keys at 0 to 8 bound eight pieces, 0 to 7.
    for (int time = 0; time < 9; ++time) curve.AddKey(key(float(time), 0.f));
    // Without a hint, the two ends count as outside, just like times beyond them.
    for (const float beyond : {-1.f, 0.f, 8.f, 9.f}) EXPECT_EQ(curve.FindIndex(beyond), -1);
    // The first argument is a hint where to begin. It may be far out of range, as -1 and 99 are,
    // and in this form times beyond the ends give the nearest piece, 0 or 7.
    for (const int last : {-1, 0, 3, 5, 8, 99}) {
        SCOPED_TRACE(last);
        for (int i = 0; i < 8; ++i) EXPECT_EQ(curve.FindIndex(last, float(i) + 0.5f), i);
        EXPECT_EQ(curve.FindIndex(last, -1), 0);
        EXPECT_EQ(curve.FindIndex(last, 20), 7);
    }
    EXPECT_EQ(curve.FindIndex(4.5f), 4);

    auto from = key(0.f, engine::Vec3());
    from.outSlope = {0, kInfinity, 0};
    engine::Vec3 tangent(1, 2, 3);
    HandleSteppedTangent(from, key(1.f, engine::Vec3()), tangent);
    // Just the component with the endless slope is replaced; 1 and 3 stay.
    EXPECT_EQ(tangent, engine::Vec3(1, kInfinity, 3));
}

TEST(AnimationCurve, movesAndGrows) {
    auto from = key(0.f, 1.f), to = key(1.f, 3.f);
    from.outSlope = to.inSlope = 2;   // a straight line
    AnimationCurveTpl<float> curve;
    // Without keys the range is upside down, its start above its end, which is how a caller can
    // tell.
    EXPECT_GT(curve.GetRange().first, curve.GetRange().second);
    curve.SetKeys({from, to});
    // The values go from 1..3 to 2..4 and then 20..40, the times from 0..1 to 0..4 and then 2..6.
    // At 3 a quarter of the way is done: 20 + 5 = 25. The slopes must be scaled along, or the line
    // would bend.
    OffsetCurveValue(curve, 1);
    ScaleCurveValue(curve, 10);
    ScaleCurveTime(curve, 4);
    OffsetCurveTime(curve, 2);
    EXPECT_EQ(curve.GetRange(), std::pair(2.f, 6.f));
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 25);
}

TEST(MinMaxCurve, saysTheSameWithAndWithoutItsFastForm) {
    struct Case {
        const char* what;
        int state;
        float random, value;   // at 0.25
    };
    MinMaxCurveData data;
    data.scalar = 2;
    data.maxCurve.keys = {{0, 4, 0, 0}, {0.5f, 8, 0, 0}, {1, 4, 0, 0}};
    data.minCurve.keys = {{0, 2, 0, 0}, {1, 2, 0, 0}};
    // The scalar multiplies the keys. At 0.25 the upper curve is halfway from 4 to 8, so 6 x 2 =
    // 12, and the lower is 2 x 2 = 4; random 0.5 gives 8. Two constants take their first keys, 8
    // and 4, and random 0.25 gives 4 + 1 = 5.
    for (const Case& c : {Case{"a constant", Constant, 0.5f, 2},
                          {"a curve", Curve, 0.5f, 12},
                          {"low between curves", TwoCurves, 0, 4},
                          {"between curves", TwoCurves, 0.5f, 8},
                          {"between constants", TwoConstants, 0.25f, 5}}) {
        SCOPED_TRACE(c.what);
        data.minMaxState = c.state;
        MinMaxCurve curve;
        TransferMinMaxCurveFromData(curve, data);
        EXPECT_TRUE(curve.isOptimized);
        EXPECT_FLOAT_EQ(curve.Evaluate(0.25f, c.random), c.value);
        // Forces the plain way through the same curve.
        curve.isOptimized = false;
        EXPECT_FLOAT_EQ(curve.Evaluate(0.25f, c.random), c.value);
    }
}

TEST(MinMaxCurve, keepsAConstantWithoutKeysBesideCurves) {
    MinMaxCurve constant, curve;
    TransferMinMaxCurveFromData(constant, {.scalar = 3});
    TransferMinMaxCurveFromData(curve, {.scalar = 1, .maxCurve = {{{0, 1}, {1, 2}}}, .minMaxState = Curve});
    // One mode is chosen for a whole group of curves, so a constant has to give its value under
    // modes meant for curves too.
    EXPECT_EQ(EvalModeOf({&constant, &curve}), ParticleSystemCurveEvalMode::OptimizedOne);
    EXPECT_EQ(EvaluateTpl<ParticleSystemCurveEvalMode::OptimizedOne>(constant, 0.5f, 0), 3);
    EXPECT_EQ(EvaluateTpl<ParticleSystemCurveEvalMode::KeyedCurves>(constant, 0.5f, 0), 3);

    // A missing constant of a random pair is 0.
    TransferMinMaxCurveFromData(constant, {.scalar = 3, .maxCurve = {{{0, 2}}}, .minMaxState = TwoConstants});
    // Random 0 takes the lower end, here the missing one. The upper is its key times the scalar, 2
    // x 3 = 6.
    EXPECT_EQ(constant.Evaluate(0, 0), 0);
    EXPECT_EQ(CurveGetMaxValue(constant), 6);
}

TEST(Gradient, mixesColoursInWholeNumbers) {
    GradientNEW gradient;
    const GradientNEW::ColorKey colors[] = {{{0, 0, 1}, 1}, {{1, 0, 0}, 0}};   // in any order
    const GradientNEW::AlphaKey alphas[] = {{1, 0}, {0, 1}};
    gradient.SetKeys(colors, alphas);
    OptimizedGradient optimized;
    gradient.InitializeOptimized(optimized);
    struct Case {
        float time;
        Color4 color;
    };
    // Results are cut, not rounded: at 0.25 red is 255 x 0.75 = 191.25, so 191, and blue 63.75, so
    // 63. Times before the start, and NAN, give the first colour.
    for (const Case& c : {Case{-1, {255, 0, 0, 255}},
                          {0.25f, {191, 0, 63, 191}},
                          {0.5f, {127, 0, 127, 127}},
                          {1, {0, 0, 255, 0}},
                          {NAN, {255, 0, 0, 255}}}) {
        SCOPED_TRACE(c.time);
        EXPECT_EQ(gradient.Evaluate(c.time), c.color);
        EXPECT_EQ(optimized.Evaluate(c.time), c.color);
    }
}

TEST(Gradient, takesEightKeysOfAFileAndNoMore) {
    GradientNEWData data;
    for (int i = 0; i < 10; ++i) data.colorKeys.push_back({uint16_t(6000 * i), {uint8_t(20 * i), 0, 0}});
    data.alphaKeys = {{0, 300}, {100, 7}, {200, 9}};
    GradientNEW gradient;
    TransferGradientNEWFromData(gradient, data);
    // The alpha of 300 is stored in a byte and wraps round to 300 - 256 = 44.
    EXPECT_EQ(gradient.Evaluate(0), Color4(0, 0, 0, 44));
    // The eighth key, i = 7, is the last one kept: 20 x 7 = 140. It holds from its own time to the
    // end.
    EXPECT_EQ(gradient.Evaluate(1), Color4(140, 0, 0, 9));
    TransferGradientNEWToData(gradient, data);
    EXPECT_EQ(data.colorKeys.size(), 8u);
    EXPECT_EQ(data.alphaKeys.size(), 3u);

    gradient.m_NumAlphaKeys = 1;
    gradient.ValidateAlphaKeys();
    // A single alpha key counts for the whole gradient, so the end now has 44 and no longer 9.
    EXPECT_EQ(gradient.Evaluate(1).a, 44);
}

TEST(Gradient, swapsKeysOfOneKind) {
    GradientNEW gradient;
    gradient.key[0] = {1, 2, 3, 4};
    gradient.key[1] = {5, 6, 7, 8};
    gradient.SwapColorKeys(0, 1);
    // A colour key and an alpha key share one entry, and their times lie in separate arrays.
    // Swapping colours moves r, g, b and ctime but leaves the alpha 4 in place.
    EXPECT_EQ(gradient.key[0], Color4(5, 6, 7, 4));
    EXPECT_EQ(gradient.ctime[0], 65535);
    gradient.SwapAlphaKeys(0, 1);
    EXPECT_EQ(gradient.key[0], Color4(5, 6, 7, 8));
    EXPECT_EQ(gradient.atime[0], 65535);
}

TEST(Matrix3x3f, growsAndShrinks) {
    const auto turned = [](Matrix3x3f m) { return m * Vec3(1, 1, 1); };
    Matrix3x3f matrix;
    // The vectors become rows, so the first result is 1 + 2 + 3 = 6. The steps below change the
    // same matrix in turn.
    EXPECT_EQ(turned(matrix.SetOrthoNormalBasisInverse({1, 2, 3}, {0, 1, 0}, {0, 0, 1})), Vec3(6, 1, 1));
    // Scales the columns, that is, the input before the turn: 1 x 2 + 2 x 1 + 3 x 0 = 4.
    EXPECT_EQ(turned(matrix.Scale({2, 1, 0})), Vec3(4, 1, 0));
    EXPECT_EQ(turned(matrix *= 2), Vec3(8, 2, 0));
    // The zero scale left a column of zeros, so there is no inverse.
    EXPECT_FALSE(matrix.InvertTranspose());
    // Here the vectors become columns: 2 + 4 + 0 = 6 in the first row.
    EXPECT_EQ(turned(matrix.SetOrthoNormalBasis({2, 0, 0}, {4, 1, 0}, {0, 0, 4})), Vec3(6, 1, 4));
    EXPECT_TRUE(matrix.InvertTranspose());
    EXPECT_EQ(turned(matrix), Vec3(0.5f, -1, 0.25f));
    EXPECT_EQ(turned(matrix.SetZero()), Vec3());
    GetRotMatrixNormVec(matrix.m, {0, 0, 1}, engine::kPi / 2);
    EXPECT_NEAR((turned(matrix) - Vec3(-1, 1, 1)).length(), 0, 1e-6f);
    engine::Vec2 range(1, 2);
    CalculateMinMax(range, 3);
    CalculateMinMax(range, -1);
    EXPECT_EQ(range, engine::Vec2(-1, 3));
}

TEST(Matrix3x3f, looksAhead) {
    Matrix3x3f matrix;
    EXPECT_TRUE(LookRotationToMatrix({0, 3, 0}, {0, 0, 1}, matrix));
    EXPECT_EQ(matrix * Vec3(0, 0, 1), Vec3(0, 1, 0));
    EXPECT_EQ(matrix * Vec3(0, 1, 0), Vec3(0, 0, 1));
    // A view along the up vector leaves the sideways axis open, and a view of length zero has no
    // direction; both are refused.
    EXPECT_FALSE(LookRotationToMatrix({0, 0, 1}, {0, 0, 1}, matrix));
    EXPECT_FALSE(LookRotationToMatrix({}, {0, 0, 1}, matrix));
    // After a refusal the matrix is the identity, not the rotation of the earlier call.
    EXPECT_EQ(matrix * Vec3(1, 2, 3), Vec3(1, 2, 3));
}

TEST(Matrix3x3f, turnsAndTurnsBack) {
    const auto near = [](const Matrix3x3f& a, const Matrix3x3f& b) {
        for (int i = 0; i < 9; ++i) EXPECT_NEAR(a.m[i], b.m[i], 1e-5f) << i;
    };
    struct Case {
        Vec3 angles, back;
        bool isSure;
    };
    constexpr float kQuarter = engine::kPi / 2;
    // Angles come back from 0 up to a full turn, so -1 returns as 2π - 1. With x at a quarter turn
    // either way, y and z turn about the same axis; the split between them is then open, and the
    // function returns false.
    for (const Case& c : {Case{{0.1f, 0.2f, 0.3f}, {0.1f, 0.2f, 0.3f}, true},
                          {{-1, 0, 3}, {4 * kQuarter - 1, 0, 3}, true},
                          {{kQuarter, 1, 0}, {kQuarter, 1, 0}, false},
                          {{-kQuarter, 1, 0}, {3 * kQuarter, 1, 0}, false}}) {
        const Matrix3x3f matrix = EulerToMatrix(c.angles);
        Vec3 angles;
        EXPECT_EQ(MatrixToEuler(matrix, angles), c.isSure);
        EXPECT_NEAR((angles - c.back).length(), 0, 1e-3f) << angles.x << " " << angles.y << " " << angles.z;
        // Even when the angles are not unique, they must rebuild the same matrix.
        near(EulerToMatrix(angles), matrix);
        Matrix3x3f inverse = matrix;
        EXPECT_TRUE(inverse.Invert());
        near(matrix * inverse, {});
    }

    // Covers a right angle, no turn at all, and the opposite direction, for which the axis is not
    // determined.
    for (const Vec3 to : {Vec3(0, 1, 0), Vec3(1, 0, 0), Vec3(-1, 0, 0)})
        EXPECT_NEAR((Matrix3x3f().SetFromToRotation({1, 0, 0}, to) * Vec3(1, 0, 0) - to).length(), 0, 1e-5f);
    Matrix3x3f flat = Matrix3x3f().SetScale({2, 0, 3});
    EXPECT_FALSE(flat.Invert());
    // A failed Invert leaves zeros behind; the old matrix would give (2, 0, 3) here.
    EXPECT_EQ(flat * Vec3(1, 1, 1), Vec3());
}
