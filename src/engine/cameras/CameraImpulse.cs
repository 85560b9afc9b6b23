using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Something that shakes cameras, such as a heavy thing that falls. A <see cref="CameraShaker"/> shows it.</summary>
public sealed class CameraImpulse : Component
{
    /// <summary>Shakes per second.</summary>
    private const float Pace = 12;

    private static readonly List<Shake> _shakes = [];

    /// <summary>How long the shaking grows, stays and fades, in seconds.</summary>
    public float Attack = 0.1f, Sustain = 0.2f, Decay = 0.7f;

    /// <summary>Cameras further away than this don't shake.</summary>
    public float Range = 60;

    private readonly record struct Shake(Vector3 Velocity, Vector3 At, float Range, double Start, float Attack, float Sustain, float Decay)
    {
        internal double End => Start + Attack + Sustain + Decay;

        internal Vector3 OffsetFor(Vector3 camera)
        {
            float time = (float)(Clock.Time - Start), left = (float)(End - Clock.Time);
            float strength = Math.Min(Attack > 0 ? time / Attack : 1, Decay > 0 ? left / Decay : 1);
            float near = 1 - Vector3.Distance(camera, At) / Range;
            return Velocity * (Maths.Clamp01(strength) * Maths.Clamp01(near) * MathF.Cos(time * Pace * MathF.Tau) / Pace);
        }
    }

    internal static void Reset() => _shakes.Clear();

    /// <summary>Shakes the cameras near a point. Later changes of this component don't affect the shake.</summary>
    /// <param name="velocity">The direction and strength, in metres per second.</param>
    /// <param name="at">The centre. By default the position of this object.</param>
    public void Fire(Vector3 velocity, Vector3? at = null)
    {
        _shakes.RemoveAll(static shake => shake.End <= Clock.Time);
        _shakes.Add(new Shake(velocity, at ?? Transform.Position, Range, Clock.Time, Attack, Sustain, Decay));
    }

    /// <summary>How far all current shakes together move a camera.</summary>
    internal static Vector3 OffsetFor(Vector3 camera)
    {
        var offset = Vector3.Zero;
        foreach (var shake in _shakes)
        {
            if (shake.End > Clock.Time && shake.Start <= Clock.Time)
                offset += shake.OffsetFor(camera);
        }
        return offset;
    }
}
