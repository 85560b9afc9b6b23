using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks the scripted player's creature with the keys that a player would press.</summary>
internal static class VisitorLegs
{
    private const float Near = 0.8f;

    /// <summary>By the sight of the camera: ahead first, then round to the right.</summary>
    private static readonly Key[][] _ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.S, Key.D], [Key.S], [Key.S, Key.A], [Key.A], [Key.W, Key.A]];

    private static readonly HashSet<Key> _held = [];

    /// <param name="also">Keys that are held all the way, to run.</param>
    internal static Step WalkTo(string what, Vector3 place, params Key[] also) => new($"the way to {what}", () =>
    {
        var way = (place - Avatar_Local.instance!.Transform.Position) with { Y = 0 };
        if (way.Length() < Near)
        {
            Hold([]);
            return true;
        }
        float yaw = Maths.DeltaAngle(PlayerCamera.instance!.CachedCamera!.Transform.Angles.Y, Rotations.ToAngles(Rotations.Look(way)).Y);
        Hold([.. _ways[(int)MathF.Round(Maths.Repeat(yaw, 360) / 45) % 8], .. also]);
        return false;
    });

    /// <summary>Holds exactly these.</summary>
    private static void Hold(Key[] keys)
    {
        foreach (var key in _held.Except(keys).ToArray())
        {
            Hand.LetGo(key);
            _held.Remove(key);
        }
        foreach (var key in keys.Where(_held.Add))
            Hand.Hold(key);
    }

    internal static Step Tap(Key key) => Step.Do($"{key}", () =>
    {
        Hand.Hold(key);
        Hand.LetGo(key);
    });
}
