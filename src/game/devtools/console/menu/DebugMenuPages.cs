namespace Kx.Debug;

/// <summary>The page that the debug menu always has: what the game costs, and where the player is.</summary>
internal static class DebugMenuPages
{
    private const float Slow = 0.2f;

    internal static void AddMachine() => new DebugMenuBuilder()
        .Section("Machine")
        .Text(null, static () => $"{GC.GetTotalMemory(false) >> 20} MB managed memory")
        .Text(null, static () => $"{CoreSharedUtils.CurrentSceneName}")
        .SectionEnd()
        .Section("Player")
        .Text(null, static () => Avatar_Local.instance.OrNull() is { } player ? $"{player.Transform.Position:0.0}" : "no creature")
        .Toggle("Slow motion", static () => Clock.TimeScale < 1, static isOn => Clock.TimeScale = isOn ? Slow : 1)
        .SectionEnd()
        .Complete();
}
