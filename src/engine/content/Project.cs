namespace Tamsel.Engine;

/// <summary>Settings for all content, from the file "project.xml".</summary>
internal sealed class Project : Asset
{
    [Authored] internal List<ProjectLayer> layers = [];

    /// <summary>All tags that objects can have.</summary>
    [Authored] internal List<string> tags = [];

    /// <summary>Folders whose files the game loads by id. Each of these files becomes a bundle of its own.</summary>
    [Authored] internal List<string> bundles = [];

    /// <summary>Folders whose files code loads by path. They become part of the base set.</summary>
    [Authored] internal List<string> shipped = [];

    internal void Apply()
    {
        Layers.Reset();
        foreach (var layer in layers)
            Layers.Define(layer.index, layer.name);
        foreach (var layer in layers)
        {
            if (layer.meets.Count == 0)
                continue;
            for (int other = 0; other < 32; other++)
            {
                if (!layer.meets.Contains(Layers.Name(other)))
                    Layers.SetMeet(layer.index, other, false);
            }
        }
    }
}

/// <summary>A layer, with the names of the layers that it collides with. An empty list means all.</summary>
[Authored]
internal sealed class ProjectLayer
{
    public string name = "";
    public int index;
    public List<string> meets = [];
}
