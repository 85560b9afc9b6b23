namespace Tamsel.Engine;

/// <summary>The name of a shader in content. Names of missing shaders are reported when the content is built.</summary>
[Authored]
public struct ShaderName : ITextForm<ShaderName>
{
    public string Name;

    public ShaderName(string name) => Name = name;

    /// <summary>Null if there is no shader with this name.</summary>
    public readonly Shader? Shader => string.IsNullOrEmpty(Name) ? null : Shader.Find(Name);

    public static string Spelling => "the name of a shader, such as Tamsel/World";

    public static bool TryParse(string text, out ShaderName value)
    {
        value = new ShaderName(text.Trim());
        return value.Shader is not null;
    }

    public override readonly string ToString() => Name;
}
