namespace Tamsel.Engine;

/// <summary>The source of a scene: a file of the program, or part of a loaded bundle.</summary>
public interface ISceneContent
{
    /// <summary>Starts reading in the background.</summary>
    void Prepare() { }

    /// <summary>True when everything is read and decoded. <see cref="Build"/> then returns without waiting for files.</summary>
    bool IsReady { get; }

    float Progress { get; }

    /// <summary>Creates the root objects with all that belongs to them, not yet active. First reads what is still missing.</summary>
    List<SceneObject> Build();
}
