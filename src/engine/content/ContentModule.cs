namespace Tamsel.Engine;

/// <summary>Opens the base set, lets scenes be found in it and in bundles, and finishes assets that were loaded in the background.</summary>
internal sealed class ContentModule : Module
{
    internal override void Start(LoopOptions options)
    {
        string? folder = options.ContentFolder ?? Assets.FindFolder();
        if (!string.IsNullOrEmpty(folder))
            Assets.Open(folder);
        Scenes.AddSource(Assets.FindScene);
        Scenes.AddSource(Bundle.FindScene);
    }

    internal override void Input()
    {
        AssetLoader.Step(Assets.FrameBudget);
    }

    internal override void Stop()
    {
        Bundle.CloseAll();
        AssetLoader.Stop();
        Layers.Reset();
    }
}
