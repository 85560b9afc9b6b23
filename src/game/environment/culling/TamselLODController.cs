/// <summary>Makes groups that hide meshes where they are small in the picture, and removes such groups again.</summary>
public class TamselLODController : ManagedBehaviour
{
    private const float UsualHeight = 0.02f;

    public class TamselLODGroup
    {
        public DetailGroup lodGroup;

        /// <summary>All meshes below the parent. Empty if each mesh has a group of its own.</summary>
        public List<MeshVisual> meshRenderers = [];
    }

    public static TamselLODController? instance { get; private set; }

    /// <summary>The height in the picture, as a fraction, below which a mesh disappears.</summary>
    [Authored] private float _screenRelativeTransitionHeight = UsualHeight;

    [Authored] private bool _includeInactiveRenderers;

    /// <summary>True makes a group for each object with a mesh, false one for each parent of such objects.</summary>
    [Authored] private bool _createLodForEveryMeshRenderer = true;

    protected override void MStart()
    {
        base.MStart();
        if (!instance.Exists())
            instance = this;
    }

    protected override void MOnDestroy()
    {
        if (instance == this)
            instance = null;
        base.MOnDestroy();
    }

    public void CreateLODGroups(IReadOnlyList<MeshVisual> inMeshRenderers)
    {
        foreach (var mesh in inMeshRenderers)
        {
            if (!mesh.Exists())
                continue;
            if (_createLodForEveryMeshRenderer)
                CreateLODGroupForEachMeshRenderer(mesh);
            else if (mesh.SceneObject.Parent.OrNull()?.Get<MeshVisual>().OrNull() is { } parent)
                CreateLODGroupForMeshRendererParent(parent);
        }
    }

    /// <returns>Null if the mesh belongs to a group already.</returns>
    public TamselLODGroup? CreateLODGroupForEachMeshRenderer(MeshVisual inMeshRenderer)
    {
        var present = inMeshRenderer.GetInParents<DetailGroup>(inactive: true);
        if (present.Exists() && (present.Levels.Count > 1 || present.SceneObject == inMeshRenderer.SceneObject))
            return null;
        return new() { lodGroup = Make(inMeshRenderer.SceneObject, [inMeshRenderer], _screenRelativeTransitionHeight) };
    }

    public TamselLODGroup? CreateLODGroupForMeshRendererParent(MeshVisual inMeshRenderer)
    {
        if (inMeshRenderer.Get<DetailGroup>().Exists())
            return null;
        var meshes = inMeshRenderer.GetAllInChildren<MeshVisual>(_includeInactiveRenderers);
        return new() { lodGroup = Make(inMeshRenderer.SceneObject, meshes, _screenRelativeTransitionHeight), meshRenderers = meshes };
    }

    [NotYetUsed("For objects that are built while the game runs.")]
    public static DetailGroup? CreateLODGroupForEachMeshRendererOnObject(SceneObject inObject) =>
        MakeOn(inObject, inObject.GetAllInChildren<MeshVisual>());

    [NotYetUsed("For objects that are built while the game runs.")]
    public static DetailGroup? CreateLODGroupForEachSkinnedMeshRendererOnObject(SceneObject inObject) =>
        MakeOn(inObject, inObject.GetAllInChildren<SkinVisual>());

    /// <summary>Removes all groups with a single level in the loaded scenes.</summary>
    public static void DestroyTamselLODGroups()
    {
        foreach (var group in Objects.All<DetailGroup>(inactive: true))
        {
            if (group.Levels.Count <= 1)
                group.DestroyNow();
        }
    }

    private static DetailGroup? MakeOn(SceneObject on, IReadOnlyList<Visual> visuals) => visuals.Count > 0 ? Make(on, visuals, UsualHeight) : null;

    private static DetailGroup Make(SceneObject on, IReadOnlyList<Visual> visuals, float height)
    {
        var group = on.GetOrAdd<DetailGroup>();
        group.SetLevels([new DetailLevel { Height = height, Visuals = [.. visuals] }]);
        return group;
    }
}
