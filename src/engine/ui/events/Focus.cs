namespace Tamsel.Engine;

/// <summary>The one selected object: it gets the keys.</summary>
public static class Focus
{
    public static SceneObject? Selected { get; private set; }

    /// <summary>True while objects are being told of a change; a further change is refused then.</summary>
    public static bool IsChanging { get; private set; }

    /// <summary>Selects an object, or none: the old one is told first, then the new one.</summary>
    public static void Select(SceneObject? target) => throw new NotImplementedException();
}
