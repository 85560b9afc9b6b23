// The layers of homes, and what their models collide with.
public partial class SanctuaryController
{
    /// <summary>
    /// The value -1 means that the layer hasn't been looked up yet. FindLayer fills these fields on
    /// first use.
    /// </summary>
    private static int _playerAndCameraCollisionLayer = -1, _playerCollisionLayer = -1, _sanctuaryLayer = -1;

    public static int playerAndCameraCollisionLayer => FindLayer(ref _playerAndCameraCollisionLayer, "PlayerAndCameraCollision");
    public static int playerCollisionLayer => FindLayer(ref _playerCollisionLayer, "PlayerCollision");

    /// <summary>The layer of the surfaces on which objects can stand.</summary>
    public static int sanctuaryLayer => FindLayer(ref _sanctuaryLayer, "Sanctuary");

    [NotYetUsed("SanctuaryManager has the same mask.")]
    public static LayerMask sanctuaryLayerMask => SanctuaryManager.sanctuaryLayer;

    /// <summary>
    /// Looks a layer up by name once and keeps the number in the field passed by reference. If the
    /// lookup itself gives -1, nothing counts as known and the next call searches again.
    /// </summary>
    private static int FindLayer(ref int known, string name) => known != -1 ? known : known = Layers.Index(name);

    public static void CreateMeshCollidersForHouse(SceneObject house) => SanctuaryColliders.ForHouse(house);
    public static void CreateMeshCollidersForIsland(SceneObject island) => SanctuaryColliders.ForIsland(island);

    /// <inheritdoc cref="SanctuaryColliders.ForObject"/>
    public static MeshCollider CreateMeshCollider(SceneObject inObject) => SanctuaryColliders.ForObject(inObject);

    /// <inheritdoc cref="SanctuaryColliders.ForPlayers"/>
    public static MeshCollider CreateMeshColliderPlayer(SceneObject inObject) => SanctuaryColliders.ForPlayers(inObject);

    /// <inheritdoc cref="SanctuaryColliders.ForPointer"/>
    public static BoxCollider CreateTouchCollider(SceneObject inObject) => SanctuaryColliders.ForPointer(inObject);

    [NotYetUsed("For models that bring a collider of their own.")]
    public static void SetCollider(SceneObject inObject)
    {
        // The tuple is assigned from left to right, so the collider is made convex before it
        // becomes a trigger.
        if (inObject.Get<MeshCollider>().OrNull() is { } collider)
            (collider.IsConvex, collider.IsTrigger) = (true, true);
        else
            Dbg.LogError("Missing mesh collider on " + inObject.Name);
    }

    public static void RemoveColliders(List<Transform> inTransforms)
    {
        foreach (var transform in inTransforms)
            RemoveColliders(transform);
    }

    public static void RemoveColliders(Transform? inTransform)
    {
        // The colliders are gathered before the first is destroyed, so the loop doesn't walk over
        // a collection that shrinks under it. For a missing transform the list stays empty and
        // nothing happens.
        var colliders = new List<Collider>();
        inTransform.OrNull()?.SceneObject.GetAll(colliders);
        foreach (var collider in colliders)
            collider.DestroyNow();
    }

    public static void DestroyMeshRenderer(Transform? inTransform) => DestroyMeshRenderer(inTransform.OrNull()?.SceneObject);
    public static void DestroyMeshRenderer(SceneObject? inObject) => inObject.OrNull()?.Get<MeshVisual>().OrNull()?.DestroyNow();

    public static void SetCastShadowsOff(SceneObject inObject, bool inIncludeChildren)
    {
        // The search covers the children in both modes. Without inIncludeChildren, the test below
        // lets only visuals on the object itself through.
        foreach (var visual in inObject.GetAllInChildren<MeshVisual>(inactive: true))
        {
            if (inIncludeChildren || ReferenceEquals(visual.SceneObject, inObject))
                visual.CastsShadow = false;
        }
    }

    public static void SetCastAndReceiveShadowsOff(List<Transform> inTransforms)
    {
        foreach (var transform in inTransforms)
        {
            // Takes a single visual per transform, so further visuals below the same transform
            // keep their shadows unless they are reached through the list as well.
            if (transform.GetInChildren<MeshVisual>(inactive: true).OrNull() is { } visual)
                visual.CastsShadow = visual.ReceivesShadow = false;
        }
    }

    /// <summary>
    /// GetOrAdd keeps a surface that is already there, so calling this twice for one part is
    /// harmless. A missing transform is skipped.
    /// </summary>
    public static void AddSanctuarySurfaceComponent(Transform? inTransform) => inTransform.OrNull()?.SceneObject.GetOrAdd<SanctuarySurface>();
}
