using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Tweens of a transform.</summary>
public static class TransformTweens
{
    public static Tween<Vector3> TweenPosition(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.Position, static (t, value) => t.Position = value, to, seconds);

    public static Tween<Vector3> TweenLocalPosition(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition, static (t, value) => t.LocalPosition = value, to, seconds);

    /// <summary>Leaves the other axes free.</summary>
    public static Tween<float> TweenLocalX(this Transform it, float to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition.X, static (t, value) => t.LocalPosition = t.LocalPosition with { X = value }, to, seconds);

    /// <summary>Leaves the other axes free.</summary>
    public static Tween<float> TweenLocalY(this Transform it, float to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition.Y, static (t, value) => t.LocalPosition = t.LocalPosition with { Y = value }, to, seconds);

    public static Tween<Vector3> TweenRotation(this Transform it, Vector3 angles, float seconds, Turning turning = Turning.Shortest) =>
        new RotationTween(it, angles, seconds, turning, local: false);

    public static Tween<Vector3> TweenLocalRotation(this Transform it, Vector3 angles, float seconds, Turning turning = Turning.Shortest) =>
        new RotationTween(it, angles, seconds, turning, local: true);

    public static Tween<Vector3> TweenScale(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.LocalScale, static (t, value) => t.LocalScale = value, to, seconds);

    public static Tween<Vector3> TweenScale(this Transform it, float to, float seconds) => it.TweenScale(new Vector3(to), seconds);

    /// <summary>Through all points, from where it is, at even speed.</summary>
    /// <param name="lookAhead">How far before itself it looks, as a share of the path.</param>
    public static Tween TweenPath(
        this Transform it, ReadOnlySpan<Vector3> points, float seconds, bool local = false, PathFacing facing = PathFacing.Unchanged, float lookAhead = 0.1f) =>
        new PathTween(it, points, seconds, local, facing, lookAhead);

    /// <param name="vibrato">Swings a second.</param>
    /// <param name="elasticity">How far it springs to the other side, 0 to 1.</param>
    public static Tween PunchPosition(this Transform it, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) =>
        Position(it, new Punch(amount, seconds, vibrato, elasticity), seconds);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchRotation(this Transform it, Vector3 angles, float seconds, float vibrato = 10, float elasticity = 1) =>
        Rotation(it, new Punch(angles, seconds, vibrato, elasticity), seconds);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchScale(this Transform it, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) =>
        Scale(it, new Punch(amount, seconds, vibrato, elasticity), seconds);

    /// <param name="strength">How far on each axis.</param>
    /// <param name="vibrato">Jumps a second.</param>
    /// <param name="randomness">0 shakes on one line, 90 all round.</param>
    /// <param name="fades">Dies away towards the end.</param>
    public static Tween ShakePosition(this Transform it, Vector3 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        Position(it, new Shake(strength, seconds, vibrato, randomness, fades), seconds);

    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeRotation(this Transform it, Vector3 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        Rotation(it, new Shake(strength, seconds, vibrato, randomness, fades), seconds);

    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeScale(this Transform it, Vector3 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        Scale(it, new Shake(strength, seconds, vibrato, randomness, fades), seconds);

    private static Tween Position(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Vector3>(it, static t => t.LocalPosition, static (t, rest, by) => t.LocalPosition = rest + by, wobble, seconds);

    private static Tween Rotation(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Quaternion>(
            it, static t => t.LocalRotation, static (t, rest, by) => t.LocalRotation = rest * Rotations.FromAngles(by), wobble, seconds);

    private static Tween Scale(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Vector3>(it, static t => t.LocalScale, static (t, rest, by) => t.LocalScale = rest + by, wobble, seconds);
}
