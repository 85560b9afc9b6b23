using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Lets the scripted player throw light at things.</summary>
internal static class VisitorAim
{
    private const float TooNear = 5, FarEnough = 8;

    /// <summary>How often the visitor fetches light before they give up.</summary>
    private const int MostTries = 5;

    internal static bool HasLight => Avatar_Local.instance!.equippableManager.CurrentEquippable is SpellBoltContainer { Count: > 0 };

    /// <summary>Fetches light and throws it at a target. Whoever has thrown all of it in vain gets more, as players do.</summary>
    /// <param name="fetch">The steps to a ring of light.</param>
    /// <param name="back">Where to go if the target is too near.</param>
    internal static IEnumerable<Step> FetchAndThrow(string what, Func<IEnumerable<Step>> fetch, Func<Vector3> target, Vector3 back, Func<bool> isHit)
    {
        for (int tries = 0; tries == 0 || tries < MostTries && !isHit(); tries++)
        {
            foreach (var step in fetch())
                yield return step;
            yield return HitWithLight($"{what} to aim at", target, back, () => isHit() || !HasLight);
            // The last light may still fly.
            double landed = Clock.Time + 2;
            yield return new("the light to land", () => isHit() || Clock.Time > landed);
        }
        yield return new(what, isHit, 10);
    }

    /// <summary>Throws light at a target until it is hit. From below, the visitor doesn't see it, and goes back a little.</summary>
    /// <param name="back">Where to go if the target is too near.</param>
    private static Step HitWithLight(string what, Func<Vector3> target, Vector3 back, Func<bool> isHit)
    {
        bool goesBack = false;
        return new(what, () =>
        {
            Hand.LetGo(Key.E);
            if (isHit())
                return VisitorLegs.WalkTo("a stop", Avatar_Local.instance!.Transform.Position).Done();
            var (eye, at) = (PlayerCamera.instance!.CachedCamera!.Transform, target());
            goesBack = Vector3.Distance(Avatar_Local.instance!.Transform.Position, at) < (goesBack ? FarEnough : TooNear);
            VisitorLegs.WalkTo(what, goesBack ? back : at).Done();
            var me = Avatar_Local.instance.Transform;
            bool faces = !goesBack && Vector3.Dot(me.Forward, ((at - me.Position) with { Y = 0 }).Normalized()) > 0.9f;
            // The camera turns behind a creature only slowly.
            if (faces && Vector3.Dot(eye.Forward, me.Forward) < 0.9f)
                TamselCamera.ForceSnapRecenter();
            else if (faces && Vector3.Dot(eye.Forward, (at - eye.Position).Normalized()) > 0.94f && Clock.FrameCount % 4 == 0)
                Hand.Hold(Key.E);
            return false;
        }, 60);
    }
}
