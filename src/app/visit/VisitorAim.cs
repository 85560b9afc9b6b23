using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Lets the scripted player throw light at things.</summary>
internal static class VisitorAim
{
    /// <summary>From here, light finds its target by itself.</summary>
    private const float Near = 2.5f;

    /// <summary>How often the visitor fetches light before they give up.</summary>
    private const int MostTries = 5;

    internal static bool HasLight => Avatar_Local.instance!.equippableManager.CurrentEquippable is SpellBoltContainer { Count: > 0 };

    /// <summary>Fetches light and throws it at a target. Whoever has thrown all of it in vain gets more, as players do.</summary>
    /// <param name="fetch">The steps to a ring of light.</param>
    internal static IEnumerable<Step> FetchAndThrow(string what, Func<IEnumerable<Step>> fetch, Func<Vector3> target, Func<bool> isHit)
    {
        for (int tries = 0; tries == 0 || tries < MostTries && !isHit(); tries++)
        {
            foreach (var step in fetch())
                yield return step;
            yield return HitWithLight($"{what} to aim at", target, () => isHit() || !HasLight);
            // The last light may still fly.
            double landed = Clock.Time + 2;
            yield return new("the light to land", () => isHit() || Clock.Time > landed);
        }
        yield return new(what, isHit, 10);
    }

    /// <summary>Throws light at a target until it is hit.</summary>
    private static Step HitWithLight(string what, Func<Vector3> target, Func<bool> isHit) => new(what, () =>
    {
        Hand.LetGo(Key.E);
        if (isHit())
            return VisitorLegs.WalkTo("a stop", Avatar_Local.instance!.Transform.Position).Done();
        var (eye, at) = (PlayerCamera.instance!.CachedCamera!.Transform, target());
        VisitorLegs.WalkTo(what, at).Done();
        var me = Avatar_Local.instance!.Transform;
        var way = (at - me.Position) with { Y = 0 };
        bool faces = Vector3.Dot(me.Forward, way.Normalized()) > 0.9f;
        bool aims = way.Length() < Near || faces && Vector3.Dot(eye.Forward, (at - eye.Position).Normalized()) > 0.94f;
        if (aims && Clock.FrameCount % 4 == 0)
            Hand.Hold(Key.E);
        // The camera turns behind a creature only slowly.
        else if (!aims && faces && Vector3.Dot(eye.Forward, me.Forward) < 0.9f)
            TamselCamera.ForceSnapRecenter();
        return false;
    }, 60);
}
