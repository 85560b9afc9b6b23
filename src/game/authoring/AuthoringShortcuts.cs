namespace Kx.Debug;

/// <summary>Opens the authoring tool from the developer console. Only developers have that console, and the service checks it again.</summary>
internal static class AuthoringShortcuts
{
    [DebugButton("Definitions", "Authoring", true, true)] private static void Open() => UI_Window_Definitions.OpenWindow();
}
