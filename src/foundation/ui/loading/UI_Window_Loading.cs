using System.Globalization;

/// <summary>
/// A plain window for content that shows one while something loads. The game has none: <see cref="UI_LoadingBlocker"/> covers the
/// screen during short waits, <see cref="UI_ProgressScreen"/> during long ones.
/// </summary>
public class UI_Window_Loading : UI_Window;
