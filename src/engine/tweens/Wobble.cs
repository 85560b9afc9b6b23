using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A movement around a resting value that ends where it began.</summary>
internal abstract class Wobble
{
    /// <summary>The distance from the resting value when this share of the time has passed.</summary>
    internal abstract Vector3 At(float share);

    private protected static int Swings(float vibrato, float seconds) => Math.Max(2, (int)MathF.Round(vibrato * seconds));
}

/// <summary>A push that swings back and forth and fades out.</summary>
/// <param name="vibrato">Swings per second.</param>
/// <param name="elasticity">How far it swings to the opposite side: 0 not at all, 1 as far as the push.</param>
internal sealed class Punch(Vector3 amount, float seconds, float vibrato, float elasticity) : Wobble
{
    private readonly int _swings = Swings(vibrato, seconds);

    internal override Vector3 At(float share)
    {
        if (share >= 1)
            return Vector3.Zero;
        float wave = MathF.Sin(share * _swings * MathF.PI);
        float firstPeak = 0.5f / _swings;
        float strength = MathF.Min(1, (1 - share) / (1 - firstPeak));
        return amount * (wave * strength * (wave < 0 ? elasticity : 1));
    }
}

/// <summary>Random jumps around the resting value.</summary>
/// <param name="strength">The largest distance on each axis.</param>
/// <param name="vibrato">Jumps per second.</param>
/// <param name="randomness">Each jump goes to the opposite side of the last one, give or take this many degrees.</param>
internal sealed class Shake(Vector3 strength, float seconds, float vibrato, float randomness, bool fades) : Wobble
{
    private static uint _lastSeed;

    private readonly int _jumps = Swings(vibrato, seconds);
    private readonly uint _seed = ++_lastSeed * 0x9E3779B9;

    internal override Vector3 At(float share)
    {
        int jump = Math.Min((int)(share * _jumps), _jumps - 1);
        return Vector3.Lerp(TargetOf(jump), TargetOf(jump + 1), Maths.SmoothStep(0, 1, share * _jumps - jump));
    }

    private Vector3 TargetOf(int jump)
    {
        if (jump <= 0 || jump >= _jumps)
            return Vector3.Zero;
        float angle = (180 * jump + randomness * Random(jump)) * Maths.ToRadians + (_seed & 1023);
        float depth = (jump & 1) == 0 ? 1 : -1;
        var direction = new Vector3(MathF.Cos(angle), MathF.Sin(angle), depth * (1 - MathF.Abs(Random(jump + 7919)) * Math.Min(1, randomness / 180)));
        return direction * strength * (fades ? 1 - (float)jump / _jumps : 1);
    }

    /// <summary>A random number from -1 to 1. The same jump always gets the same number.</summary>
    private float Random(int jump)
    {
        uint hash = (_seed + (uint)jump) * 0x85EBCA6B;
        hash = (hash ^ hash >> 13) * 0xC2B2AE35;
        return (hash ^ hash >> 16) / (float)uint.MaxValue * 2 - 1;
    }
}

/// <summary>
/// Applies a wobble to a value. A new wobble of the same value ends the old one first: it would otherwise take the displaced
/// value for the resting one.
/// </summary>
internal sealed class WobbleTween<TTarget, TValue> : Tween where TTarget : class
{
    private readonly TTarget _target;
    private readonly Func<TTarget, TValue> _get;
    private readonly Action<TTarget, TValue, Vector3> _set;
    private readonly Wobble _wobble;
    private TValue _rest = default!;

    /// <param name="set">Gets the target, the resting value and the distance from it.</param>
    internal WobbleTween(TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue, Vector3> set, Wobble wobble, float seconds) : base(target)
    {
        (_target, _get, _set, _wobble) = (target, get, set, wobble);
        Duration = MathF.Max(0, seconds);
        Ease = Ease.Linear;
    }

    private protected override void ReadStart()
    {
        for (int i = 0; i < Tweens.All.Count; i++)
        {
            if (Tweens.All[i] is not WobbleTween<TTarget, TValue> { HasBegun: true, IsActive: true, IsComplete: false } other
                || other == this || other._target != _target || other._set != _set)
                continue;
            _set(_target, other._rest, Vector3.Zero);
            other.Kill();
        }
        _rest = _get(_target);
    }

    private protected override void Show(float share) => _set(_target, _rest, _wobble.At(share));
}
