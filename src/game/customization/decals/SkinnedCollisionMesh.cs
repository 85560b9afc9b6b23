/// <summary>Keeps the collider of a body part in the shape of its posed skin, so that a ray knows where on the part's picture it hits.</summary>
public class SkinnedCollisionMesh : BehaviourBase
{
    /// <summary>Follows every frame.</summary>
    public bool forceUpdate;

    /// <summary>The same, and takes <see cref="forceUpdate"/> back.</summary>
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
        // Our skins have the room for decals and for eyes on their second set; the first one is for their own picture.
        if (posed.Uv2.Length > 0)
            posed.Uv = posed.Uv2;
        _collider.Mesh = new Mesh(posed);
        old.OrNull()?.Destroy();
    }
}
