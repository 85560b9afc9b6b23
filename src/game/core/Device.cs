/*
 * Describes the machine from .NET and the stored preferences, with fixed values for the graphics
 * device.
 */
using System.Runtime.InteropServices;

/// <summary>What the machine tells of itself, until the engine does.</summary>
internal static class Device
{
    internal static string Id
    {
        get
        {
            // Made once as 32 hex digits and stored, so later runs find the same ID.
            string id = Preferences.GetText("DeviceId");
            if (id.Length == 0)
                Preferences.Set("DeviceId", id = Guid.NewGuid().ToString("N"));
            return id;
        }
    }

    internal static string Model => Environment.MachineName;
    internal static string System => RuntimeInformation.OSDescription;
    internal static string GraphicsName => "";
    internal static int GraphicsMemory => 0;
    /// <summary>
    /// Shifting by 20 turns bytes into mebibytes: 8,589,934,592 becomes 8192.
    /// </summary>
    internal static int Memory => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    internal static bool IsDevelopmentBuild => true;
    internal static event Action? MemoryIsLow { add { } remove { } }
}
