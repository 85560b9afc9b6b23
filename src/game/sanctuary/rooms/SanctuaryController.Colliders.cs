// Colliders for the models of homes. The names of a model's objects say which ones are for collisions.
public partial class SanctuaryController
{
    private const string MeshColliderName = "MeshCollider", PlayerColliderName = "MeshColliderPlayer", TouchColliderName = "TouchCollider",
        IslandColliderName = "_Col";

    private static int _playerAndCameraCollisionLayer = -1, _playerCollisionLayer = -1, _sanctuaryLayer = -1;

    public static int playerAndCameraCollisionLayer => FindLayer(ref _playerAndCameraCollisionLayer, "PlayerAndCameraCollision");
    public static int playerCollisionLayer => FindLayer(ref _playerCollisionLayer, "PlayerCollision");

    /// <summary>The layer of the surfaces on which objects can stand.</summary>
    public static int sanctuaryLayer => FindLayer(ref _sanctuaryLayer, "Sanctuary");
    public static LayerMask sanctuaryLayerMask => SanctuaryManager.sanctuaryLayer;

    private static int FindLayer(ref int known, string name) => known != -1 ? known : known = Layers.Index(name);

    public static void CreateMeshCollidersForHouse(SceneObject house) => MakeColliders(house, MeshColliderName);
    public static void CreateMeshCollidersForIsland(SceneObject island) => MakeColliders(island, IslandColliderName, MeshColliderName);

    private static void MakeColliders(SceneObject model, params string[] names)
    {
        foreach (var part in model.Transform.FindChildrenByName(names))
        {
            if (part.Get<MeshVisual>().OrNull() is not { } visual)
                continue;
            if (!part.Get<MeshCollider>().Exists())
                part.SceneObject.Add<MeshCollider>(made => made.Mesh = visual.Mesh);
            part.SceneObject.SetLayerBelow(playerAndCameraCollisionLayer);
            visual.Destroy();
        }
    }

    /// <summary>Creates the collider of a placed object, from the model's own part for that or from all its visible parts.</summary>
    public static MeshCollider CreateMeshCollider(SceneObject inObject)
    {
        var shape = inObject.Transform.FindChildByName(MeshColliderName).OrNull()?.SceneObject;
        if (shape.Exists())
            shape.Name = MeshColliderName;
        else
        {
            shape = new SceneObject(MeshColliderName, inObject);
            shape.Transform.ResetLocal();
        }
        var mesh = (shape.Get<MeshVisual>().OrNull()?.Mesh).OrNull() ?? Join(inObject, inObject.Transform.WorldToLocal);
        DestroyMeshRenderer(shape);
        var collider = shape.GetOrAdd<MeshCollider>();
        collider.Mesh = collider.Mesh.OrNull() ?? mesh.OrNull() ?? shape.Get<SkinVisual>().OrNull()?.Mesh;
        return collider;
    }

    /// <summary>Creates the collider on which players walk on the plot.</summary>
    public static MeshCollider CreateMeshColliderPlayer(SceneObject inObject)
    {
        var shape = inObject.Transform.FindChildByName(PlayerColliderName, exactName: true).OrNull()?.SceneObject;
        Mesh? mesh;
        if (shape.Exists())
            mesh = shape.Get<MeshVisual>().OrNull()?.Mesh;
        else
        {
            shape = new SceneObject(PlayerColliderName, inObject);
            mesh = Join(inObject, shape.Transform.WorldToLocal);
        }
        var collider = shape.GetOrAdd<MeshCollider>();
        collider.Mesh = collider.Mesh.OrNull() ?? mesh;
        shape.SetLayerBelow(playerCollisionLayer);
        return collider;
    }

    private static Mesh? Join(SceneObject model, Matrix4x4 toLocal)
    {
        var parts = model.GetAllInChildren<MeshVisual>().Where(static part => part.Enabled && part.Mesh.Exists())
            .Select(part => (part.Mesh!, part.Transform.LocalToWorld * toLocal)).ToList();
        return parts.Count > 0 ? new Mesh(Mesh.Combine(parts)) { Name = model.Name } : null;
    }

    /// <summary>Creates the box by which the pointer finds a placed object. It needs the collider from <see cref="CreateMeshCollider"/>.</summary>
    public static BoxCollider CreateTouchCollider(SceneObject inObject)
    {
        var shape = inObject.Transform.FindChildByName(MeshColliderName, exactName: true)!;
        var touch = inObject.Transform.FindChildByName(TouchColliderName, exactName: true).OrNull()?.SceneObject;
        if (!touch.Exists())
            touch = new SceneObject(TouchColliderName, inObject);
        touch.Transform.SetLocal(shape.LocalPosition, shape.LocalRotation, Vector3.One);
        var bounds = shape.Get<MeshCollider>()?.Mesh.OrNull()?.Bounds ?? default;
        var box = touch.GetOrAdd<BoxCollider>();
        (box.Center, box.Size, box.IsTrigger) = (bounds.Center, Vector3.Max(bounds.Size, Vector3.One), true);
        return box;
    }

    public static void SetCollider(SceneObject inObject)
    {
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
        var colliders = new List<Collider>();
        inTransform.OrNull()?.SceneObject.GetAll(colliders);
        foreach (var collider in colliders)
            collider.DestroyNow();
    }

    public static void DestroyMeshRenderer(Transform? inTransform) => DestroyMeshRenderer(inTransform.OrNull()?.SceneObject);
    public static void DestroyMeshRenderer(SceneObject? inObject) => inObject.OrNull()?.Get<MeshVisual>().OrNull()?.DestroyNow();

    public static void SetCastShadowsOff(SceneObject inObject, bool inIncludeChildren)
    {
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
            if (transform.GetInChildren<MeshVisual>(inactive: true).OrNull() is { } visual)
                visual.CastsShadow = visual.ReceivesShadow = false;
        }
    }

    public static void AddSanctuarySurfaceComponent(Transform? inTransform) => inTransform.OrNull()?.SceneObject.GetOrAdd<SanctuarySurface>();
}
