using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// Memory that native libraries have freed. On Linux the C library keeps it for later, which can be 200 MB after some levels.
/// </summary>
internal static partial class FreedMemory
{
    /// <summary>Returns the freed memory to the system, on another thread.</summary>
    internal static void GiveBack()
    {
        if (OperatingSystem.IsLinux())
            Task.Run(Trim);
    }

    private static void Trim()
    {
        try
        {
            malloc_trim(0);
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            // Systems with another C library have no such call.
        }
    }

    [LibraryImport("libc.so.6")]
    private static partial int malloc_trim(nint kept);
}
