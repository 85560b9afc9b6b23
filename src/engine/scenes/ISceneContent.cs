namespace Tamsel.Engine;

/// <summary>What a scene is built from: a file shipped with the program, or a part of a loaded bundle.</summary>
public interface ISceneContent
{
    /// <summary>Begins to read in the background.</summary>
    void Prepare() { }

    /// <summary>Everything is read and decoded; <see cref="Build"/> will not wait.</summary>
    bool IsReady { get; }

    float Progress { get; }

    /// <summary>Makes the root objects, whole and asleep, and reads first what is still missing.</summary>
    List<SceneObject> Build();
}
