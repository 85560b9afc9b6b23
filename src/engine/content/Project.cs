namespace Tamsel.Engine;

/// <summary>What the whole content agrees on: the file "project.xml".</summary>
internal sealed class Project : Asset
{
    [Authored] internal List<ProjectLayer> layers = [];

    /// <summary>All tags that objects may carry.</summary>
    [Authored] internal List<string> tags = [];

    /// <summary>Folders whose files the game loads by id: each file in them is a bundle of its own, whoever else uses it.</summary>
    [Authored] internal List<string> bundles = [];

    /// <summary>Folders whose files code loads by path: they ship with the program.</summary>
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

/// <summary>A layer: its number, and the layers whose bodies its own touch if these are not all.</summary>
[Authored]
internal sealed class ProjectLayer
{
    public string name = "";
    public int index;
    public List<string> meets = [];
}
