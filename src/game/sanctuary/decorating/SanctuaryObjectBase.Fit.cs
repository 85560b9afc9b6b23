/// <summary>Whether an object may stand at a place, and if not, why.</summary>
public enum SanctuaryFit { Fits, NeedsWall, NeedsFloor, NoSurface, InTheWay }

// Tests whether the object may stand where it is, and remembers the last place where it could.
public partial class SanctuaryObjectBase
{
    /// <summary>Room that must be free above the object.</summary>
    private const float Headroom = 0.1f;
    private const float AboveSurface = 1, BelowSurface = 25;
    private const int MostHits = 128;

    private static readonly Collider[] _hits = new Collider[MostHits];

    private SanctuaryObjectBase? _lastGoodSanctuaryObjectParent;
    private Vector3 _lastGoodPosition;
    private Vector3 _lastGoodRotation;
    private SanctuaryObjectBase? _hitSanctuaryObject;

    /// <summary>
    /// False for a new object that hasn't fitted anywhere yet. It stays wherever the player drags it, and isn't saved.
    /// </summary>
    public bool HasPlace { get; private set; }

    /// <summary>The result of the last test.</summary>
    public SanctuaryFit fit { get; private set; }

    /// <summary>The object that was in the way at the last test.</summary>
    public SanctuaryObjectBase? hitSanctuaryObject => _hitSanctuaryObject.OrNull();

    public Vector3 lastGoodPosition => HasPlace ? _lastGoodPosition : Transform.Position;

    /// <summary>In degrees.</summary>
    public Vector3 lastGoodRotation => HasPlace ? _lastGoodRotation : Transform.Angles;

    public SanctuaryObjectBase? lastGoodSanctuaryObjectParent => (HasPlace ? _lastGoodSanctuaryObjectParent : sanctuaryObjectParent).OrNull();

    public Bounds meshColliderBounds => meshCollider.OrNull()?.Bounds ?? new Bounds(Transform.Position, Transform.Position);
    public Vector3 meshColliderCenter => meshColliderBounds.Center;

    /// <summary>The size along the object's own axes, however it is turned.</summary>
    public Vector3 meshColliderSize
    {
        get
        {
            if (meshCollider.OrNull() is not { } collider || collider.Mesh.OrNull() is not { } mesh)
                return Vector3.Zero;
            var toOwnAxes = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
            return mesh.Bounds.Transform(collider.Transform.LocalToWorld * toOwnAxes).Size;
        }
    }

    /// <summary>Tests only the slope of the surface: pictures belong on walls, tables on floors.</summary>
    [NotYetUsed("The editor also wants to know why something doesn't fit.")]
    public bool CanBePlaced(Vector3 inNormal) => SlopeFit(inNormal) == SanctuaryFit.Fits;

    private SanctuaryFit SlopeFit(Vector3 normal)
    {
        if (isRoomMaterial)
            return SanctuaryFit.Fits;
        var manager = SanctuaryManager.instance.OrFail();
        bool isWall = SanctuaryManager.IsWall(normal);
        if (data.isWallObject)
            return isWall || !manager.forceWallItemsToWall ? SanctuaryFit.Fits : SanctuaryFit.NeedsWall;
        return !isWall || !manager.forceGroundItemsToGround ? SanctuaryFit.Fits : SanctuaryFit.NeedsFloor;
    }

    /// <summary>Tests whether the object may stand where it is.</summary>
    /// <param name="inNormal">The normal of the surface below it.</param>
    public bool DoesFit(Vector3 inNormal)
    {
        fit = SlopeFit(inNormal);
        if (fit != SanctuaryFit.Fits)
        {
            _hitSanctuaryObject = null;
            return false;
        }
        return DoesFit(out _hitSanctuaryObject);
    }

    /// <summary>Tests everything except the slope of the surface.</summary>
    public bool DoesFit(out SanctuaryObjectBase? outHit)
    {
        outHit = null;
        fit = SanctuaryFit.Fits;
        if (isRoomMaterial)
            return true;
        if (!FitsOnSurface())
        {
            fit = SanctuaryFit.NoSurface;
            return false;
        }
        var hits = FindNeighbours();
        bool isBlocked = HittingStaticObject(hits, out outHit);
        if (!outHit.Exists())
            isBlocked |= CollidingWithObject(hits, out outHit);
        if (isBlocked || HittingRigidbodyObject(hits))
            fit = SanctuaryFit.InTheWay;
        return fit == SanctuaryFit.Fits;
    }

    /// <summary>Tests whether the object touches nothing, not even a table on which it could stand. Carpets may lie under other things.</summary>
    /// <param name="outObstacle">What it touches. Null if the surface doesn't reach below all of it.</param>
    public bool HasFreePlace(out SanctuaryObjectBase? outObstacle)
    {
        outObstacle = null;
        if (!FitsOnSurface())
            return false;
        // Models are hollow: a candle inside a barrel touches nothing.
        outObstacle = Home.OrNull()?.sanctuaryObjectsInScene.Find(other => !ReferenceEquals(other, this) && !other.data.isStatic
            && !other.isRoomMaterial && !IsCarpetBelow(other) && other.meshColliderBounds.Contains(meshColliderCenter));
        foreach (var hit in FindNeighbours())
        {
            if (ObjectOf(hit).OrNull() is { } other && !ReferenceEquals(other, this) && (IsFootprint(hit) || !IsCarpetBelow(other)))
                outObstacle = other;
        }
        return !outObstacle.Exists();
    }

    /// <summary>Tests whether there is a surface below the middle and below each edge.</summary>
    /// <param name="overhang">How far the edges may lie beyond the surface, in metres.</param>
    public bool FitsOnSurface(float overhang = 0)
    {
        if (isRoomMaterial)
            return true;
        var center = meshColliderCenter;
        var half = meshColliderSize / 2 - new Vector3(overhang);
        var right = Transform.Right * half.X;
        var forward = Transform.Forward * half.Z;
        return IsOverSurface(center) && IsOverSurface(center - right) && IsOverSurface(center + right)
            && IsOverSurface(center + forward) && IsOverSurface(center - forward);
    }

    private bool IsOverSurface(Vector3 point)
    {
        var up = Transform.Up;
        return Physics.Line(point + up * AboveSurface, point - up * BelowSurface, out _, SanctuaryManager.sanctuaryLayer, TriggerRule.Count);
    }

    /// <summary>Finds the colliders that touch the object where it is now, except those of surfaces.</summary>
    private ReadOnlySpan<Collider> FindNeighbours()
    {
        var box = Probe.Box(
            meshColliderCenter + Transform.Up * (Headroom / 2), meshColliderSize + Vector3.UnitY * Headroom, Transform.Rotation);
        int found = Physics.Overlaps(box, _hits, ~(LayerMask)SanctuaryManager.sanctuaryLayer, TriggerRule.Count), count = 0;
        foreach (var hit in _hits.AsSpan(0, found))
        {
            // Of the triggers, only the ground below the house and the worker's place count. The house is hollow: its walls don't keep things out.
            if (!hit.IsTrigger || IsFootprint(hit))
                _hits[count++] = hit;
        }
        return _hits.AsSpan(0, count);
    }

    private static bool IsFootprint(Collider hit) => hit.IsTrigger && hit.Get<SanctuaryObjectBase>().Exists();

    private static SanctuaryObjectBase? ObjectOf(Collider hit) => hit.GetInParents<SanctuaryObjectBase>(inactive: true);

    /// <summary>Looks for things that nobody can move, such as the house.</summary>
    private bool HittingStaticObject(ReadOnlySpan<Collider> hits, out SanctuaryObjectBase? outHit)
    {
        outHit = null;
        if (!SanctuaryManager.instance.OrFail().enableStaticObjects)
            return false;
        foreach (var hit in hits)
        {
            if (ObjectOf(hit).OrNull() is { data.isStatic: true } other && !ReferenceEquals(other, this) && other.data.objectType != data.objectType)
                outHit = other;
        }
        return outHit.Exists();
    }

    /// <summary>Carpets lie under other things, but not on each other.</summary>
    private bool IsCarpetBelow(SanctuaryObjectBase other) => isGroundObject && other.isGroundObject
        && data.collideWithPlayer != other.data.collideWithPlayer;

    /// <summary>Looks for other placed objects in the way. Those that stand on this one move with it, so they don't count.</summary>
    private bool CollidingWithObject(ReadOnlySpan<Collider> hits, out SanctuaryObjectBase? outHit)
    {
        outHit = null;
        if (SanctuaryManager.instance.OrFail().allowOverlappingItems
            || SceneObject.Parent.OrNull()?.GetInParents<SanctuaryObjectBase>(inactive: true).Exists() == true)
            return false;
        foreach (var hit in hits)
        {
            if (ObjectOf(hit).OrNull() is { } other && !other.SceneObject.IsBelowOrSame(SceneObject) && !StandsOn(other)
                && (IsFootprint(hit) || !IsCarpetBelow(other)))
                outHit = other;
        }
        return outHit.Exists();
    }

    /// <summary>Whether the object is on top of one that may hold it. Beside that one, both are in each other's way.</summary>
    private bool StandsOn(SanctuaryObjectBase other) => data.canStack && other.data.canStackOn
        && meshColliderBounds.Min.Y > other.meshColliderBounds.Max.Y - Headroom;

    /// <summary>Looks for loose things. Creatures don't count: they step aside.</summary>
    private static bool HittingRigidbodyObject(ReadOnlySpan<Collider> hits)
    {
        if (!SanctuaryManager.instance.OrFail().enableStaticObjects)
            return false;
        foreach (var hit in hits)
        {
            if (hit.GetInParents<ActorBase>(inactive: true).Exists() is false && hit.Body.Exists())
                return true;
        }
        return false;
    }

    /// <summary>Takes the present place as one where the object fits, without a test.</summary>
    public void AssumeGoodPlace()
    {
        (_lastGoodPosition, _lastGoodRotation, _lastGoodSanctuaryObjectParent) = (Transform.Position, Transform.Angles, sanctuaryObjectParent);
        HasPlace = true;
        Settle();
    }

    /// <summary>A new object has found no place. It gets one when the player drags it to where it fits.</summary>
    public void LosePlace() => HasPlace = false;

    /// <summary>Gives the object its shadow back. Call this when it has stopped moving.</summary>
    public void Settle()
    {
        foreach (var visual in SceneObject.GetAllInChildren<MeshVisual>())
            visual.Settle();
    }

    /// <summary>Remembers the present position if the object fits there.</summary>
    /// <returns>The last position where it did.</returns>
    public Vector3 GetLastGoodPosition(Vector3 inNormal)
    {
        if (DoesFit(inNormal))
        {
            if (!HasPlace)
                (HasPlace, _lastGoodRotation) = (true, Transform.Angles);
            _lastGoodPosition = Transform.Position;
            _lastGoodSanctuaryObjectParent = sanctuaryObjectParent;
            UpdateObject(false);
        }
        return lastGoodPosition;
    }

    /// <summary>Remembers the present rotation if the object fits with it.</summary>
    /// <returns>The last rotation with which it did, in degrees.</returns>
    public Vector3 GetLastGoodRotation(Vector3 inNormal)
    {
        if (DoesFit(inNormal))
        {
            _lastGoodRotation = Transform.Angles;
            UpdateObject(false);
        }
        return lastGoodRotation;
    }

    /// <summary>Remembers the present position if the object fits there, without saving it.</summary>
    [NotYetUsed("New objects find their places by themselves.")]
    public void RefreshLastGoodPosition()
    {
        if (DoesFit(out _))
            _lastGoodPosition = Transform.Position;
    }
}
