namespace Tamsel.Engine;

/// <summary>The settings that the engine is started with.</summary>
public sealed record LoopOptions
{
    /// <summary>No window, graphics or sound; the caller steps the frames. For tests.</summary>
    public bool Headless { get; init; }

    /// <summary>Draws without a window, into a target that pictures can be saved from.</summary>
    public bool Offscreen { get; init; }

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>Enlarges the window as much as the system enlarges everything else, on displays with small pixels.</summary>
    public bool ScalesWithDisplay { get; init; }

    public string Title { get; init; } = "Tamsel";

    /// <summary>The folder for preferences and saved files. If empty, a temporary one is used.</summary>
    public string DataFolder { get; init; } = "";

    /// <summary>The folder of the built content. Null searches beside the program; an empty text loads no content.</summary>
    public string? ContentFolder { get; init; }
}
