using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Tweens of interface elements. Those of every transform work on them too.</summary>
public static class RectTweens
{
    public static Tween<Vector2> TweenAnchoredPosition(this Rect it, Vector2 to, float seconds) =>
        Tweens.To(it, static r => r.AnchoredPosition, static (r, value) => r.AnchoredPosition = value, to, seconds);

    /// <summary>The third value is the element's depth.</summary>
    public static Tween<Vector3> TweenAnchoredPosition(this Rect it, Vector3 to, float seconds) =>
        Tweens.To(it, static r => new Vector3(r.AnchoredPosition, r.LocalPosition.Z), static (r, value) =>
        {
            r.LocalPosition = r.LocalPosition with { Z = value.Z };
            r.AnchoredPosition = new Vector2(value.X, value.Y);
        }, to, seconds);

    /// <summary>Changes only x, so that other code can change y meanwhile.</summary>
    public static Tween<float> TweenAnchoredX(this Rect it, float to, float seconds) =>
        Tweens.To(it, static r => r.AnchoredPosition.X, static (r, value) => r.AnchoredPosition = r.AnchoredPosition with { X = value }, to, seconds);

    /// <summary>Changes only y, so that other code can change x meanwhile.</summary>
    public static Tween<float> TweenAnchoredY(this Rect it, float to, float seconds) =>
        Tweens.To(it, static r => r.AnchoredPosition.Y, static (r, value) => r.AnchoredPosition = r.AnchoredPosition with { Y = value }, to, seconds);

    public static Tween<Vector2> TweenSizeOffset(this Rect it, Vector2 to, float seconds) =>
        Tweens.To(it, static r => r.SizeOffset, static (r, value) => r.SizeOffset = value, to, seconds);

    /// <inheritdoc cref="TransformTweens.ShakePosition"/>
    public static Tween ShakeAnchoredPosition(
        this Rect it, Vector2 strength, float seconds, float vibrato = 10, float randomness = 90, bool fades = true) =>
        new WobbleTween<Rect, Vector2>(
            it, static r => r.AnchoredPosition, static (r, rest, by) => r.AnchoredPosition = rest + new Vector2(by.X, by.Y),
            new Shake(new Vector3(strength, 0), seconds, vibrato, randomness, fades), seconds);
}
