using System.Diagnostics;

namespace Tamsel.Benchmarks;

/// <summary>Starts a virtual screen if the machine has none, because Raylib can only draw into real windows. It ends with the program.</summary>
internal static class VirtualScreen
{
    internal static void StartIfNeeded()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 })
            return;
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 640x480x24 -nolisten tcp")
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        Process screen;
        try
        {
            screen = Process.Start(start)!;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            throw new InvalidOperationException("there is no screen. Install Xvfb (apt-get install xvfb) for a virtual one.");
        }
        AppDomain.CurrentDomain.ProcessExit += (_, _) => screen.Kill();
        string number = screen.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The virtual screen did not start.");
        NativeVariable.Set("DISPLAY", ":" + number);
    }
}
