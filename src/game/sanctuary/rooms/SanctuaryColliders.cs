/// <summary>Creates colliders for the models of homes. The names of a model's objects say which ones are for collisions.</summary>
internal static class SanctuaryColliders
{
    private const string MeshColliderName = "MeshCollider", PlayerColliderName = "MeshColliderPlayer", TouchColliderName = "TouchCollider",
        CarpetColliderName = "CarpetCollider", IslandColliderName = "_Col";

    public static void ForHouse(SceneObject house) => MakeSolid(house, MeshColliderName);
    public static void ForIsland(SceneObject island) => MakeSolid(island, IslandColliderName, MeshColliderName);

    private static void MakeSolid(SceneObject model, params string[] names)
    {
        foreach (var part in model.Transform.FindChildrenByName(names))
        {
            if (part.Get<MeshVisual>().OrNull() is not { } visual)
                continue;
            if (!part.Get<MeshCollider>().Exists())
                part.SceneObject.Add<MeshCollider>(made => made.Mesh = visual.Mesh);
            part.SceneObject.SetLayerBelow(SanctuaryController.playerAndCameraCollisionLayer);
            visual.Destroy();
        }
    }

    /// <summary>Creates the collider of a placed object, from the model's own part for that or from all its visible parts.</summary>
    public static MeshCollider ForObject(SceneObject model)
    {
        var shape = model.Transform.FindChildByName(MeshColliderName).OrNull()?.SceneObject;
        if (shape.Exists())
            shape.Name = MeshColliderName;
        else
        {
            shape = new SceneObject(MeshColliderName, model);
            shape.Transform.ResetLocal();
        }
        var mesh = (shape.Get<MeshVisual>().OrNull()?.Mesh).OrNull() ?? Join(model, model.Transform.WorldToLocal);
        SanctuaryController.DestroyMeshRenderer(shape);
        var collider = shape.GetOrAdd<MeshCollider>();
        collider.Mesh = collider.Mesh.OrNull() ?? mesh.OrNull() ?? shape.Get<SkinVisual>().OrNull()?.Mesh;
        return collider;
    }

    /// <summary>
    /// Gives a carpet a second collider. Creatures walk through carpets, so only their paws and shadows look for this one.
    /// </summary>
    /// <param name="shape">The carpet's first collider, from <see cref="ForObject"/>. The second one has the same shape.</param>
    public static void ForPaws(SceneObject model, MeshCollider shape)
    {
        if (model.Transform.FindChildByName(CarpetColliderName, exactName: true).Exists())
            return;
        var carpet = new SceneObject(CarpetColliderName, model) { Layer = GetLayer.Carpet() };
        carpet.Transform.SetLocal(shape.Transform.LocalPosition, shape.Transform.LocalRotation, Vector3.One);
        carpet.Add<MeshCollider>(made => made.Mesh = shape.Mesh);
    }

    /// <summary>Creates the collider on which players walk on the plot.</summary>
    public static MeshCollider ForPlayers(SceneObject model)
    {
        var shape = model.Transform.FindChildByName(PlayerColliderName, exactName: true).OrNull()?.SceneObject;
        Mesh? mesh;
        if (shape.Exists())
            mesh = shape.Get<MeshVisual>().OrNull()?.Mesh;
        else
        {
            shape = new SceneObject(PlayerColliderName, model);
            mesh = Join(model, shape.Transform.WorldToLocal);
        }
        var collider = shape.GetOrAdd<MeshCollider>();
        collider.Mesh = collider.Mesh.OrNull() ?? mesh;
        shape.SetLayerBelow(SanctuaryController.playerCollisionLayer);
        return collider;
    }

    private static Mesh? Join(SceneObject model, Matrix4x4 toLocal)
    {
        var parts = model.GetAllInChildren<MeshVisual>().Where(static part => part.Enabled && part.Mesh.Exists())
            .Select(part => (part.Mesh!, part.Transform.LocalToWorld * toLocal)).ToList();
        return parts.Count > 0 ? new Mesh(Mesh.Combine(parts)) { Name = model.Name } : null;
    }

    /// <summary>Creates the box by which the pointer finds a placed object. It needs the collider from <see cref="ForObject"/>.</summary>
    public static BoxCollider ForPointer(SceneObject model)
    {
        var shape = model.Transform.FindChildByName(MeshColliderName, exactName: true)!;
        var touch = model.Transform.FindChildByName(TouchColliderName, exactName: true).OrNull()?.SceneObject;
        if (!touch.Exists())
            touch = new SceneObject(TouchColliderName, model);
        touch.Transform.SetLocal(shape.LocalPosition, shape.LocalRotation, Vector3.One);
        var bounds = shape.Get<MeshCollider>()?.Mesh.OrNull()?.Bounds ?? default;
        var box = touch.GetOrAdd<BoxCollider>();
        (box.Center, box.Size, box.IsTrigger) = (bounds.Center, Vector3.Max(bounds.Size, Vector3.One), true);
        return box;
    }
}
