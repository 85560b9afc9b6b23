namespace Tamsel.Engine;

/// <summary>A shader as content names it; a name that no shader has is refused when the content is built.</summary>
[Authored]
public struct ShaderName : ITextForm<ShaderName>
{
    public string Name;

    public ShaderName(string name) => Name = name;

    /// <summary>None if no shader has this name.</summary>
    public readonly Shader? Shader => string.IsNullOrEmpty(Name) ? null : Shader.Find(Name);

    public static string Spelling => "the name of a shader, such as Tamsel/World";

    public static bool TryParse(string text, out ShaderName value)
    {
        value = new ShaderName(text.Trim());
        return value.Shader is not null;
    }

    public override readonly string ToString() => Name;
}
