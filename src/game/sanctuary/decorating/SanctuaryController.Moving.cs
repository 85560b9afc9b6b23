// Moves and turns objects. An object never stays where it doesn't fit.
public partial class SanctuaryController
{
    private const int SlideSteps = 5;
    private const float SlideGap = 0.01f;
    private const float SettleSeconds = 0.2f;

    private static readonly List<Visual> _visuals = [];

    /// <summary>Whether the selected object fits where the player wants to have it.</summary>
    public SanctuaryFit wantedFit { get; private set; }

    /// <summary>The object that is in the way at the place where the player wants to have the selected one.</summary>
    public SanctuaryObjectBase? obstacle { get; private set; }

    /// <summary>Changes an object as the message asks, and puts it back if it doesn't fit.</summary>
    public static void OnSanctuaryObjectUpdateMessage(SanctuaryObjectUpdateMessage inMessage)
    {
        if (inMessage.sanctuaryObject.OrNull() is not { } it)
            return;
        var surface = it.onSurface;
        it.SetTouchColliderActive(!inMessage.activeObject);
        it.SetSanctuarySurface(inMessage.surface);
        if (inMessage.hitNormal is { } slope)
            SetCastsShadows(it, !SanctuaryManager.IsWall(slope));
        // An object that only turns stays on the slope on which it stands.
        var normal = inMessage.hitNormal ?? it.Transform.Up;
        if (inMessage.rotate)
            Turn(it, inMessage);
        if (inMessage is { move: true, hitPoint: { } target })
        {
            if (!inMessage.rotate)
                it.MoveRotation(RotationOn(it, normal));
            it.MovePosition(target);
        }
        if ((inMessage.activeObject || inMessage.updateToLastGood) && !StaysOrReturns(it, normal))
            it.SetSanctuarySurface(surface);
        if (!inMessage.activeObject || instance.OrNull() is not { } controller)
            return;
        if (!inMessage.updateToLastGood && it.ShouldTeleport())
            controller.TeleportToSafeArea(inFade: false, inSkipUpdateItens: true);
        controller.UpdateHighlightColor(controller.wantedFit == SanctuaryFit.Fits);
    }

    private static void Turn(SanctuaryObjectBase it, SanctuaryObjectUpdateMessage message)
    {
        var place = it.Transform.Position;
        if (message.hitNormal is { } normal)
        {
            var tilt = Rotations.ToAngles(GetSurfaceRotation(it.Transform, normal));
            it.Transform.LocalAngles = tilt with { Y = it.Transform.LocalAngles.Y };
        }
        if (message.rotation is { } degrees and not 0)
        {
            it.Transform.TurnAround(place, it.Transform.Up, degrees);
            instance.OrNull()?.layoutData.OrNull()?.audioRotateItem.Play(it.SceneObject);
        }
        if (!message.move)
            it.MovePosition(place);
    }

    /// <summary>Remembers where the object is if it fits there. Else puts it back where it last fitted, on the object where it stood.</summary>
    /// <returns>Whether it fits.</returns>
    private static bool StaysOrReturns(SanctuaryObjectBase it, Vector3 normal)
    {
        it.MovePosition(it.GetLastGoodPosition(normal));
        var (fit, hit) = (it.fit, it.hitSanctuaryObject);
        it.SetSanctuaryObjectParent(it.lastGoodSanctuaryObjectParent);
        it.MoveRotation(Rotations.FromAngles(it.GetLastGoodRotation(normal)));
        if (fit == SanctuaryFit.Fits && it.fit != SanctuaryFit.Fits)
            (fit, hit) = (it.fit, it.hitSanctuaryObject);
        // If the hit object stands on a table, the table counts as the obstacle.
        while (hit.OrNull()?.sanctuaryObjectParent.OrNull() is { } below)
            hit = below;
        if (instance.OrNull() is { } controller)
            (controller.wantedFit, controller.obstacle) = (fit, hit);
        return fit == SanctuaryFit.Fits;
    }

    private static void SetCastsShadows(SanctuaryObjectBase it, bool casts)
    {
        _visuals.Clear();
        it.SceneObject.GetAllInChildren(_visuals, inactive: true);
        foreach (var visual in _visuals)
            visual.CastsShadow = casts;
    }

    /// <summary>Turns an object so that its upper side faces the same way as the surface.</summary>
    public static Quaternion GetSurfaceRotation(Transform inTransform, Vector3 inNormal) =>
        Rotations.Between(inTransform.Up, inNormal) * inTransform.Rotation;

    /// <summary>Like <see cref="GetSurfaceRotation"/>, but pictures hang upright on walls: the top of their models is at -z.</summary>
    private static Quaternion RotationOn(SanctuaryObjectBase it, Vector3 normal) =>
        it.data.isWallObject && SanctuaryManager.IsWall(normal) && !SanctuaryManager.IsWall(it.Transform.Up)
            ? Rotations.Look(-Vector3.UnitY, normal)
            : GetSurfaceRotation(it.Transform, normal);

    /// <summary>
    /// Brings an object that doesn't fit under the pointer as near as possible. So it snaps to walls and other objects, and slides
    /// along them.
    /// </summary>
    private void SlideTowards(CastHit? target)
    {
        if (wantedFit == SanctuaryFit.Fits || target is not { } wanted || currentSanctuaryObject.OrNull() is not { } it
            || it.sanctuaryObjectParent.Exists())
            return;
        var up = it.Transform.Up;
        var (fit, hit) = (wantedFit, obstacle);
        // The way to the target, along the surface on which the object stands.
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
        (wantedFit, obstacle) = (fit, hit);
    }

    /// <summary>Moves an object as far along a way as it fits.</summary>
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

    /// <summary>Plays a small bounce to show that an object has been put down.</summary>
    private static void Settle(SanctuaryObjectBase? dropped)
    {
        if (dropped.OrNull()?.model.OrNull() is not { Transform: var model })
            return;
        Tweens.Kill(model, complete: true);
        model.PunchScale(model.LocalScale * 0.05f, SettleSeconds, vibrato: 2);
    }

    /// <summary>Puts the selected object back where it last fitted.</summary>
    [NotYetUsed("Objects that don't fit return by themselves.")]
    public void SetLastGood()
    {
        if (currentSanctuaryObject.OrNull() is not { } it)
            return;
        it.MovePosition(it.lastGoodPosition);
        it.SetSanctuaryObjectParent(it.lastGoodSanctuaryObjectParent);
        it.MoveRotation(Rotations.FromAngles(it.lastGoodRotation));
    }

    /// <summary>Objects that stand on others, but aren't linked to them yet.</summary>
    [Runtime] public List<SanctuaryObjectBase> childSanctuaryObjectBases = [];

    public void AddChildSanctuaryObject(SanctuaryObjectBase inChild) => childSanctuaryObjectBases.AddIfAbsent(inChild);

    [NotYetUsed("Linking the objects takes them off the list.")]
    public void RemoveChildSanctuaryObject(SanctuaryObjectBase inChild) => childSanctuaryObjectBases.Remove(inChild);

    /// <summary>Links objects to those on which they stand, as soon as both exist.</summary>
    public void UpdateParents()
    {
        for (int i = childSanctuaryObjectBases.Count - 1; i >= 0; i--)
        {
            var child = childSanctuaryObjectBases[i];
            if (child.Exists() && !LinkToParent(child))
                continue;
            childSanctuaryObjectBases.Remove(child);
        }
    }

    private bool LinkToParent(SanctuaryObjectBase child)
    {
        string? parentId = child.Info?.parentItemId;
        foreach (var parent in activeSanctuaryObjectBases)
        {
            if (!parent.Exists() || parent.inventoryId != parentId)
                continue;
            child.SetSanctuaryObjectParent(parent);
            return true;
        }
        return false;
    }
}
