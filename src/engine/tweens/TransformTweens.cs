using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Tweens of a transform.</summary>
public static class TransformTweens
{
    public static Tween<Vector3> TweenPosition(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.Position, static (t, value) => t.Position = value, to, seconds);

    public static Tween<Vector3> TweenLocalPosition(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition, static (t, value) => t.LocalPosition = value, to, seconds);

    /// <summary>Changes only x, so that other code can change the other axes meanwhile.</summary>
    public static Tween<float> TweenLocalX(this Transform it, float to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition.X, static (t, value) => t.LocalPosition = t.LocalPosition with { X = value }, to, seconds);

    /// <summary>Changes only y, so that other code can change the other axes meanwhile.</summary>
    public static Tween<float> TweenLocalY(this Transform it, float to, float seconds) =>
        Tweens.To(it, static t => t.LocalPosition.Y, static (t, value) => t.LocalPosition = t.LocalPosition with { Y = value }, to, seconds);

    public static Tween<Vector3> TweenRotation(this Transform it, Vector3 angles, float seconds, Turning turning = Turning.Shortest) =>
        new RotationTween(it, angles, seconds, turning, local: false);

    public static Tween<Vector3> TweenLocalRotation(this Transform it, Vector3 angles, float seconds, Turning turning = Turning.Shortest) =>
        new RotationTween(it, angles, seconds, turning, local: true);

    public static Tween<Vector3> TweenScale(this Transform it, Vector3 to, float seconds) =>
        Tweens.To(it, static t => t.LocalScale, static (t, value) => t.LocalScale = value, to, seconds);

    public static Tween<Vector3> TweenScale(this Transform it, float to, float seconds) => it.TweenScale(new Vector3(to), seconds);

    /// <summary>Moves through all points at even speed, starting from the current position.</summary>
    /// <param name="lookAhead">How far ahead the object looks, as a share of the path.</param>
    public static Tween TweenPath(
        this Transform it, ReadOnlySpan<Vector3> points, float seconds, bool local = false, PathFacing facing = PathFacing.Unchanged,
        float lookAhead = 0.1f) =>
        new PathTween(it, points, seconds, local, facing, lookAhead);

    /// <summary>Pushes the object by this amount and lets it swing back to its place.</summary>
    /// <param name="vibrato">Swings per second.</param>
    /// <param name="elasticity">How far it swings to the opposite side: 0 not at all, 1 as far as the push.</param>
    public static Tween PunchPosition(this Transform it, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) =>
        Position(it, new Punch(amount, seconds, vibrato, elasticity), seconds);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchRotation(this Transform it, Vector3 angles, float seconds, float vibrato = 10, float elasticity = 1) =>
        Rotation(it, new Punch(angles, seconds, vibrato, elasticity), seconds);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchScale(this Transform it, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) =>
        Scale(it, new Punch(amount, seconds, vibrato, elasticity), seconds);

    /// <summary>Shakes the object at random around its place.</summary>
    /// <param name="strength">The largest distance on each axis.</param>
    /// <param name="vibrato">Jumps per second.</param>
    /// <param name="randomness">With 0 the object shakes along one line, with 90 in all directions.</param>
    /// <param name="fades">The shaking gets weaker towards the end.</param>
    public static Tween ShakePosition(
        this Transform it, Vector3 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        Position(it, new Shake(strength, seconds, vibrato, randomness, fades), seconds);

    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeRotation(
        this Transform it, Vector3 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        Rotation(it, new Shake(strength, seconds, vibrato, randomness, fades), seconds);

    private static Tween Position(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Vector3>(it, static t => t.LocalPosition, static (t, rest, by) => t.LocalPosition = rest + by, wobble, seconds);

    private static Tween Rotation(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Quaternion>(
            it, static t => t.LocalRotation, static (t, rest, by) => t.LocalRotation = rest * Rotations.FromAngles(by), wobble, seconds);

    private static Tween Scale(Transform it, Wobble wobble, float seconds) =>
        new WobbleTween<Transform, Vector3>(it, static t => t.LocalScale, static (t, rest, by) => t.LocalScale = rest + by, wobble, seconds);
}
