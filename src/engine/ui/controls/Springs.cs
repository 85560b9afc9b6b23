using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Elements that give way under a press and swing back. Runs on unscaled time.</summary>
internal static class Springs
{
    private const float Stiffness = 900, Damping = 32;

    private struct Spring
    {
        internal Rect Rect;
        internal float Target, Scale, Speed;
    }

    private static readonly List<Spring> _running = [];

    internal static void Pull(Rect rect, float target, bool instant)
    {
        int at = Find(rect);
        if (instant)
        {
            if (at >= 0)
            {
                _running.RemoveAt(at);
                rect.LocalScale = new Vector3(target);
            }
            return;
        }
        if (at >= 0)
            _running[at] = _running[at] with { Target = target };
        else if (rect.LocalScale.X != target)
            _running.Add(new Spring { Rect = rect, Target = target, Scale = rect.LocalScale.X });
    }

    /// <summary>The element is switched off: it will be found at rest.</summary>
    internal static void Stop(Rect rect)
    {
        int at = Find(rect);
        if (at < 0)
            return;
        _running.RemoveAt(at);
        rect.LocalScale = Vector3.One;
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
            // Small steps: a slow frame must not make it explode.
            float left = MathF.Min(Clock.UnscaledDeltaTime, 0.1f);
            while (left > 0)
            {
                float step = MathF.Min(left, 0.004f);
                spring.Speed += ((spring.Target - spring.Scale) * Stiffness - spring.Speed * Damping) * step;
                spring.Scale += spring.Speed * step;
                left -= step;
            }
            if (MathF.Abs(spring.Target - spring.Scale) < 0.0005f && MathF.Abs(spring.Speed) < 0.01f)
            {
                spring.Rect.LocalScale = new Vector3(spring.Target);
                _running.RemoveAt(i);
                continue;
            }
            spring.Rect.LocalScale = new Vector3(spring.Scale);
            _running[i] = spring;
        }
    }

    internal static void Clear() => _running.Clear();
}
