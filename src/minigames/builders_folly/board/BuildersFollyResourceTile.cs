/// <summary>Supplies a raw material.</summary>
public class BuildersFollyResourceTile : BuildersFollyFixedTile
{
    /// <summary>How much of it there is. Each path from here uses one.</summary>
    public int startAmount = 1;
    public BuildersFollyResource? resource;

    /// <summary>The model of the material is put here. It moves while a worker takes something.</summary>
    public SceneObject pile;

    protected override void OnStart()
    {
        base.OnStart();
        if (!resource.Exists())
            return;
        SceneObject.Name = "Resource: " + resource.Name;
        resource.tilePrefab.OrNull()?.Copy(pile, active: true);
    }
}
