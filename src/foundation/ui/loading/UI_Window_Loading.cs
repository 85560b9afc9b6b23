using System.Globalization;

/// <summary>A plain window that shows while something loads. No content uses it yet.</summary>
public class UI_Window_Loading : UI_Window;
