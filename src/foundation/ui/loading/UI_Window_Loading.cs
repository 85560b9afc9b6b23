using System.Globalization;

/// <summary>
/// A plain window for content that shows one while something loads.
/// </summary>
[NotYetUsed("UI_LoadingBlocker covers the screen during short waits, UI_ProgressScreen during long ones.")]
public class UI_Window_Loading : UI_Window;
