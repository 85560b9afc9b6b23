namespace Tamsel.Engine;

/// <summary>The loading or unloading of a scene. Routines can yield it to wait for the end.</summary>
public sealed class SceneOperation : IWait
{
    internal SceneOperation(string name, ISceneContent? content, bool replacesAll)
    {
        SceneName = name;
        Content = content;
        ReplacesAll = replacesAll;
    }

    public string SceneName { get; }

    /// <summary>The scene, once it has loaded.</summary>
    public Scene? Scene { get; internal set; }

    public bool IsOver { get; internal set; }

    /// <summary>True if there is no such scene, or if it could not be built. The log has the reason.</summary>
    public bool HasFailed { get; internal set; }

    public float Progress => IsOver ? 1 : Content?.Progress ?? 0;

    internal ISceneContent? Content { get; }
    internal bool ReplacesAll { get; }
    internal bool Unloads { get; init; }

    /// <summary>True for loads in the background: the scene appears only when its content is ready.</summary>
    internal bool Waits { get; init; }
}
