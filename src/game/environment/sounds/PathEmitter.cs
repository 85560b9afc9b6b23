/// <summary>
/// Moves the sound of something long, such as a stream, to where it is closest to the player's creature. So one sound is enough for all of it.
/// </summary>
public abstract class PathEmitter : ManagedBehaviour
{
    /// <summary>The number of frames between two updates.</summary>
    public int updateInterval = 30;

    /// <summary>The number of points to test on each path.</summary>
    public int pointCount = 256;

    /// <summary>The search ends at the first point whose squared distance is smaller than this.</summary>
    public float threshold = 1;

    /// <summary>Nothing happens until the creature has moved this far. The distance is squared.</summary>
    public float skipDistance = 0.01f;

    private int _updateCount;
    private Vector3 _playerPosition;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_updateCount++ < updateInterval)
            return;
        _updateCount = 0;
        if (Avatar_Local.instance.OrNull() is not { } avatar || Vector3.DistanceSquared(avatar.Transform.Position, _playerPosition) < skipDistance)
            return;
        _playerPosition = avatar.Transform.Position;
        Follow(_playerPosition);
    }

    private protected abstract void Follow(Vector3 player);

    /// <summary>The emitter on the child "Emitter", if there is one.</summary>
    private protected TamselAudioEmitter? FindEmitter() => SceneObject.Find("Emitter").OrNull()?.Get<TamselAudioEmitter>();
}
