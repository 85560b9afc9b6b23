/// <summary>Moves and turns furniture. A piece never stays where it doesn't fit.</summary>
internal sealed class FurnitureMover
{
    private const int SlideSteps = 5;
    private const float SlideGap = 0.01f;

    /// <summary>Players don't notice that a piece stands this far, in metres, beside the point where they want to have it.</summary>
    internal const float NearEnough = 0.5f;

    private readonly List<Visual> _visuals = [];

    /// <summary>Whether the last piece fits where the player wanted to have it, or close to it.</summary>
    internal SanctuaryFit WantedFit { get; private set; }

    /// <summary>The object that was in the way there.</summary>
    internal SanctuaryObjectBase? Obstacle { get; private set; }

    /// <summary>Changes a piece as the message asks, and puts it back if it doesn't fit.</summary>
    internal void Change(SanctuaryObjectBase it, SanctuaryObjectUpdateMessage message)
    {
        var surface = it.onSurface;
        it.SetTouchColliderActive(!message.activeObject);
        it.SetSanctuarySurface(message.surface);
        if (message.hitNormal is { } slope)
            SetCastsShadows(it, !SanctuaryManager.IsWall(slope));
        // The tops of furniture are uneven, but what stands on them stands upright. Furniture that only turns stays on its slope.
        var normal = it.sanctuaryObjectParent.Exists() ? Vector3.UnitY : message.hitNormal ?? it.Transform.Up;
        if (message.rotate)
            Turn(it, message);
        if (message is { move: true, hitPoint: { } target })
        {
            if (!message.rotate)
                it.MoveRotation(RotationOn(it, normal));
            it.MovePosition(target);
        }
        if ((message.activeObject || message.updateToLastGood) && !StaysOrReturns(it, normal))
            it.SetSanctuarySurface(surface);
    }

    private static void Turn(SanctuaryObjectBase it, SanctuaryObjectUpdateMessage message)
    {
        var place = it.Transform.Position;
        if (message.hitNormal is { } normal)
        {
            var tilt = Rotations.ToAngles(SurfaceRotation(it.Transform, normal));
            it.Transform.LocalAngles = tilt with { Y = it.Transform.LocalAngles.Y };
        }
        if (message.rotation is { } degrees and not 0)
            it.Transform.TurnAround(place, it.Transform.Up, degrees);
        if (!message.move)
            it.MovePosition(place);
    }

    /// <summary>Remembers where the piece is if it fits there. Else puts it back where it last fitted, on the object where it stood.</summary>
    /// <returns>Whether it fits.</returns>
    private bool StaysOrReturns(SanctuaryObjectBase it, Vector3 normal)
    {
        it.MovePosition(it.GetLastGoodPosition(normal));
        var (fit, hit) = (it.fit, it.hitSanctuaryObject);
        it.SetSanctuaryObjectParent(it.lastGoodSanctuaryObjectParent);
        // A picture that doesn't fit on another wall must not keep that wall's direction: on its own wall, it would stick out into the room.
        it.MoveRotation(Rotations.FromAngles(fit == SanctuaryFit.Fits ? it.GetLastGoodRotation(normal) : it.lastGoodRotation));
        if (fit == SanctuaryFit.Fits && it.fit != SanctuaryFit.Fits)
            (fit, hit) = (it.fit, it.hitSanctuaryObject);
        // If the hit object stands on a table, the table counts as the obstacle.
        while (hit.OrNull()?.sanctuaryObjectParent.OrNull() is { } below)
            hit = below;
        (WantedFit, Obstacle) = (fit, hit);
        return fit == SanctuaryFit.Fits;
    }

    private void SetCastsShadows(SanctuaryObjectBase it, bool casts)
    {
        _visuals.Clear();
        it.SceneObject.GetAllInChildren(_visuals, inactive: true);
        foreach (var visual in _visuals)
            visual.CastsShadow = casts;
    }

    /// <summary>The rotation with which the upper side of an object faces the same way as the surface.</summary>
    internal static Quaternion SurfaceRotation(Transform it, Vector3 normal) => Rotations.Between(it.Up, normal) * it.Rotation;

    /// <summary>Like <see cref="SurfaceRotation"/>, but pictures hang upright on walls: the top of their models is at -z.</summary>
    internal static Quaternion RotationOn(SanctuaryObjectBase it, Vector3 normal) =>
        it.data.isWallObject && SanctuaryManager.IsWall(normal) && !SanctuaryManager.IsWall(it.Transform.Up)
            ? Rotations.Look(-Vector3.UnitY, normal)
            : SurfaceRotation(it.Transform, normal);

    /// <summary>
    /// Brings a piece that doesn't fit where the player wants to have it as near as possible. So it snaps to walls and other furniture, and
    /// slides along them.
    /// </summary>
    internal void SlideTowards(SanctuaryObjectBase it, CastHit wanted)
    {
        if (WantedFit == SanctuaryFit.Fits || it.sanctuaryObjectParent.Exists())
            return;
        var up = it.Transform.Up;
        // The way to the target, along the surface on which the piece stands.
        var way = wanted.Point - it.Transform.Position;
        way -= up * Vector3.Dot(way, up);
        way -= Advance(it, way);
        if (way.LengthSquared() > SlideGap * SlideGap)
        {
            // Then slide along the two axes of the surface. Walls are parallel to them.
            var side = Vector3.Cross(up, MathF.Abs(up.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX).Normalized();
            Advance(it, side * Vector3.Dot(way, side));
            var ahead = Vector3.Cross(side, up);
            Advance(it, ahead * Vector3.Dot(way, ahead));
        }
        if (Physics.Cast(new Ray(it.Transform.Position + up * 0.25f, -up), out var ground, 1, SanctuaryManager.sanctuaryLayer, TriggerRule.Count))
            it.SetSanctuarySurface(ground.Collider.GetInParents<SanctuarySurface>(inactive: true));
        it.GetLastGoodPosition(up);
        // A new piece that hasn't fitted anywhere yet follows the pointer everywhere. Being near says nothing then.
        if (it.fit == SanctuaryFit.Fits && Vector3.Distance(it.Transform.Position, wanted.Point) < NearEnough)
            (WantedFit, Obstacle) = (SanctuaryFit.Fits, null);
    }

    /// <summary>Moves a piece as far along a way as it fits.</summary>
    /// <returns>How far that is.</returns>
    private static Vector3 Advance(SanctuaryObjectBase it, Vector3 way)
    {
        if (way.LengthSquared() < SlideGap * SlideGap)
            return Vector3.Zero;
        var start = it.Transform.Position;
        float share = 0, step = 1;
        for (int i = 0; i < SlideSteps && share < 1; i++, step /= 2)
        {
            it.MovePosition(start + way * (share + step));
            if (it.DoesFit(out _))
                share += step;
        }
        it.MovePosition(start + way * share);
        return way * share;
    }
}
