using System.Runtime.InteropServices;

namespace Tamsel.Benchmarks;

/// <summary>Sets environment variables for native libraries, which don't see the variables that .NET sets. Existing values are kept.</summary>
internal static partial class NativeVariable
{
    internal static void Set(string name, string value)
    {
        if (!OperatingSystem.IsWindows())
            _ = SetVariable(name, value, 0);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replace);
}
