/// <summary>Base of a theme's styles. A style has the same id in all themes.</summary>
[Authored]
public abstract class ThemeData
{
    [Authored] private string _id = "";
    [Authored] private string _name = "";

    public string Id { get => _id; set => _id = value; }
    public string Name { get => _name; set => _name = value; }

    [NotYetUsed("For tools that edit themes.")]
    public abstract void SetDefaults();
}
