/// <summary>Covers a room below this object, so that scenes can show it as players furnish it. All of its doors are closed.</summary>
public sealed class FurnishedRoom : Behaviour
{
    public Material wallpaper;
    public Material flooring;
    public Material trim;
    public Material ceiling;

    protected override void OnStart()
    {
        Cover(wallpaper, "wall", "doorBlock");
        Cover(flooring, "floor");
        Cover(ceiling, "ceiling");
        Cover(trim, "baseBoard", "crownMolding", "doorTrim");
        Transform.FindChildByName("entry").OrNull()?.SceneObject.SetActive(false);
        foreach (var frame in Transform.FindChildrenByName("doorTrim"))
            frame.SceneObject.SetActive(false);
    }

    private void Cover(Material material, params string[] names)
    {
        foreach (var part in Transform.FindChildrenByName(names))
            part.Get<MeshVisual>().OrNull()?.Material = material;
    }
}
