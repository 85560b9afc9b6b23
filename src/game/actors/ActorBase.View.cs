// Tests whether a camera sees the creature.
public partial class ActorBase
{
    private readonly CastHit[] _visibilityHitsNoAlloc = new CastHit[20];

    /// <summary>
    /// Whether a creature is in the camera's picture, with nothing in between, and close enough to the player's creature.
    /// </summary>
    /// <param name="inCamera">Null for the player's camera.</param>
    /// <param name="inMaxSqrDist">The largest distance in metres. Despite its name, the value is not squared.</param>
    public bool IsVisibleAndCloseToCamera(Camera? inCamera, float inMaxSqrDist)
    {
        var camera = inCamera.OrNull() ?? PlayerCamera.instance.OrFail().CachedCamera;
        if (!camera.Exists() || !Avatar_Local.instance.Exists())
            return false;
        var place = BodyTransform.Transform.Position;
        if (camera.Transform.ToLocal(place).Z <= 0
            || Vector3.DistanceSquared(Avatar_Local.instance.BodyTransform.Transform.Position, place) >= inMaxSqrDist * inMaxSqrDist)
            return false;
        // The place is between the feet, where the ground can be in the way.
        return FindSeenPart(camera).OrNull() is { } part && HasClearView(part.Bounds.Center, camera.Transform.Position);
    }

    private Visual? FindSeenPart(Camera camera)
    {
        foreach (var part in _bodyParts.All)
        {
            if (part.instanceRenderer.OrNull() is { IsSeen: true } visual && camera.Sees(visual.Bounds))
                return visual;
        }
        return null;
    }

    private bool HasClearView(Vector3 from, Vector3 to)
    {
        var way = to - from;
        int count = Physics.CastAll(new Ray(from, way.Normalized()), _visibilityHitsNoAlloc, way.Length(),
            LayerMask.All & ~GetLayer.PlayerCollision(returnMask: true), TriggerRule.Ignore);
        for (int i = 0; i < count; i++)
        {
            if (!ReferenceEquals(_visibilityHitsNoAlloc[i].Collider.SceneObject, Avatar_Local.instance.OrNull()?.SceneObject))
                return false;
        }
        return true;
    }
}
