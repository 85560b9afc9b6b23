using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shrinks elements while they are pressed and lets them swing back to their normal size. Runs on real time.</summary>
internal static class Springs
{
    private const float Stiffness = 900, Damping = 32;

    private struct Spring
    {
        internal Rect Rect;
        internal Vector3 NormalScale;
        internal float Target, Factor, Speed;
    }

    private static readonly List<Spring> _running = [];

    /// <param name="target">The scale to move to, relative to the element's normal one.</param>
    internal static void ScaleTo(Rect rect, float target, bool instant)
    {
        int at = Find(rect);
        if (instant && target == 1)
            Stop(rect);
        else if (at >= 0)
            _running[at] = _running[at] with { Target = target };
        else if (target != 1)
            _running.Add(new Spring { Rect = rect, NormalScale = rect.LocalScale, Target = target, Factor = instant ? target : 1 });
    }

    /// <summary>Ends the movement of an element and restores its normal size.</summary>
    internal static void Stop(Rect rect)
    {
        int at = Find(rect);
        if (at < 0)
            return;
        rect.LocalScale = _running[at].NormalScale;
        _running.RemoveAt(at);
    }

    private static int Find(Rect rect)
    {
        for (int i = 0; i < _running.Count; i++)
        {
            if (_running[i].Rect == rect)
                return i;
        }
        return -1;
    }

    internal static void Step()
    {
        for (int i = _running.Count - 1; i >= 0; i--)
        {
            var spring = _running[i];
            if (spring.Rect.IsDead)
            {
                _running.RemoveAt(i);
                continue;
            }
            // Long frames are simulated in small steps: one large step could make the spring swing further and further.
            float left = MathF.Min(Clock.UnscaledDeltaTime, 0.1f);
            while (left > 0)
            {
                float step = MathF.Min(left, 0.004f);
                spring.Speed += ((spring.Target - spring.Factor) * Stiffness - spring.Speed * Damping) * step;
                spring.Factor += spring.Speed * step;
                left -= step;
            }
            if (MathF.Abs(spring.Target - spring.Factor) < 0.0005f && MathF.Abs(spring.Speed) < 0.01f)
                (spring.Factor, spring.Speed) = (spring.Target, 0);
            spring.Rect.LocalScale = spring.NormalScale * spring.Factor;
            if (spring.Factor == 1 && spring.Target == 1)
                _running.RemoveAt(i);
            else
                _running[i] = spring;
        }
    }

    internal static void Clear() => _running.Clear();
}
