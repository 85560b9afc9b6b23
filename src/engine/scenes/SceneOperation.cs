namespace Tamsel.Engine;

/// <summary>A scene on its way in or out. Routines can yield it.</summary>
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

    /// <summary>There is no such scene, or building it failed; the log says why.</summary>
    public bool HasFailed { get; internal set; }

    public float Progress => IsOver ? 1 : Content?.Progress ?? 0;

    internal ISceneContent? Content { get; }
    internal bool ReplacesAll { get; }
    internal bool Unloads { get; init; }

    /// <summary>Takes place only once its content is ready.</summary>
    internal bool Waits { get; init; }
}
