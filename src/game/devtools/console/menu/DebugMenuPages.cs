namespace Kx.Debug;

/// <summary>The page that the debug menu always has: what the game costs, and where the player is.</summary>
internal static class DebugMenuPages
{
    private const float Slow = 0.2f;

    internal static void AddMachine() => new DebugMenuBuilder()
        .Section("Machine")
        .Text(null, static () => $"{GC.GetTotalMemory(false) >> 20} MB managed memory")
        .Text(null, static () => $"{CoreSharedUtils.CurrentSceneName}")
        .Toggle("Hide small meshes", static () => TamselLODController.instance.Exists(), HideSmallMeshes)
        .SectionEnd()
        .Section("Player")
        .Text(null, static () => Avatar_Local.instance.OrNull() is { } player ? $"{player.Transform.Position:0.0}" : "no creature")
        .Toggle("Slow motion", static () => Clock.TimeScale < 1, static isOn => Clock.TimeScale = isOn ? Slow : 1)
        .SectionEnd()
        .Complete();

    /// <summary>Shows what a land would cost if no mesh were drawn that is tiny in the picture.</summary>
    private static void HideSmallMeshes(bool isOn)
    {
        if (isOn)
            new SceneObject(nameof(TamselLODController)).Add<TamselLODController>().CreateLODGroups(Objects.All<MeshVisual>());
        else
        {
            TamselLODController.DestroyTamselLODGroups();
            TamselLODController.instance.OrNull()?.SceneObject.Destroy();
        }
    }
}
