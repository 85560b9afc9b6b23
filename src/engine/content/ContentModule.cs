namespace Tamsel.Engine;

/// <summary>Opens the base set, finds scenes in it and in bundles, and finishes what the workers have loaded.</summary>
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
