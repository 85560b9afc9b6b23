/// <summary>Supplies a raw material.</summary>
public class BuildersFollyResourceTile : BuildersFollyFixedTile
{
    /// <summary>How much of it there is. Each path from here uses one.</summary>
    public int startAmount = 1;
    public BuildersFollyResource? resource;

    private SceneObject? _displayObject;

    protected override void OnStart()
    {
        base.OnStart();
        if (!resource.Exists())
            return;
        SceneObject.Name = "Resource: " + resource.Name;
        if (!resource.tilePrefab.Exists())
            return;
        _displayObject = resource.tilePrefab.Copy(SceneObject, active: true);
        animator = _displayObject.GetInChildren<Animator>();
    }
}
