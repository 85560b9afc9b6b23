/// <summary>
/// A collider that has the current shape of a creature's body part. A ray that hits it tells where on the part's texture a decal
/// belongs.
/// </summary>
public class SkinnedCollisionMesh : BehaviourBase
{
    /// <summary>Updates the collider in each frame.</summary>
    public bool forceUpdate;

    /// <summary>Like <see cref="forceUpdate"/>, but resets that field in each frame.</summary>
    public bool updateOncePerFrame;

    private SkinVisual? _skin;
    private MeshCollider? _collider;

    protected override void OnStart()
    {
        _skin = Get<SkinVisual>();
        _collider = SceneObject.GetOrAdd<MeshCollider>();
        if (!_skin.Exists())
            Dbg.LogError($"{Name} has no skinned mesh renderer or no mesh collider: nothing can be placed on it", this);
        UpdateCollisionMesh();
    }

    protected override void OnUpdate()
    {
        if (updateOncePerFrame)
            forceUpdate = false;
        if (updateOncePerFrame || forceUpdate)
            UpdateCollisionMesh();
    }

    public void UpdateCollisionMesh()
    {
        if (!_skin.Exists() || !_collider.Exists())
            return;
        var old = _collider.Mesh;
        var posed = _skin.Bake();
        // Decals and eyes use the second set of texture coordinates.
        if (posed.Uv2.Length > 0)
            posed.Uv = posed.Uv2;
        _collider.Mesh = new Mesh(posed);
        old.OrNull()?.Destroy();
    }
}
