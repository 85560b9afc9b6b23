namespace Kx.Debug;

/// <summary>The developer console. Not built yet: these methods do nothing.</summary>
public static class DebugConsole
{
    public static void AddDebugButtons(object target) { }

    public static void RemoveDebugButtons(object target) { }
}
