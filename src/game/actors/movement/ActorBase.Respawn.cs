// Back to firm ground after a fall or a touch of something harmful.
public partial class ActorBase
{
    /// <summary>To the nearest place where players appear.</summary>
    public void RequestRespawn()
    {
        _isRespawning = false;
        if (CoreLevelBase.instance.OrNull() is not CoreLevelBaseWorld level)
            return;
        Transform? nearest = null;
        foreach (var place in level.spawnPoints)
        {
            if (place.Exists() && (!nearest.Exists() || DistanceTo(place) < DistanceTo(nearest)))
                nearest = place;
        }
        if (nearest.Exists())
            Teleport(nearest.Position + Vector3.UnitY * 0.1f, nearest.Rotation);

        float DistanceTo(Transform place) => Vector3.DistanceSquared(place.Position, transform.Position);
    }
}
