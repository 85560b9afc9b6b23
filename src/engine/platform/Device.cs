using System.Globalization;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using SDL;

namespace Tamsel.Engine;

/// <summary>Facts about this machine and its user.</summary>
public static unsafe class Device
{
    private const long Megabyte = 1024 * 1024;
    private static string? _id;
    private static string? _model;
    private static bool _networkUp;
    private static double _networkCheckedAt;

    /// <summary>Identifies this installation. It is random, so it reveals nothing about the machine.</summary>
    public static string Id => _id ??= ReadId();

    public static string Model => _model ??= ReadModel();

    /// <summary>Name and version of the operating system.</summary>
    public static string SystemName => RuntimeInformation.OSDescription;

    /// <summary>The name of the graphics device; empty without a window.</summary>
    public static string GraphicsName => Gpu.DeviceName;

    public static string UserName => Environment.UserName;

    /// <summary>The user's language as two letters, such as "en".</summary>
    public static string Language => OperatingSystem.IsLinux()
        ? LanguageOf(["LC_ALL", "LC_MESSAGES", "LANG"])
        : CultureInfo.InstalledUICulture is { Name.Length: > 0 } culture ? culture.TwoLetterISOLanguageName : "en";

    /// <summary>
    /// Reads the language from environment variables like "fr_FR.UTF-8". The first one that isn't empty counts. The runtime's own
    /// answer is English if the first one is set but empty.
    /// </summary>
    internal static string LanguageOf(string[] variables)
    {
        string locale = variables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";
        string language = locale.Split('_', '.', '@')[0];
        return language is "" or "C" or "POSIX" ? "en" : language.ToLowerInvariant();
    }

    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / Megabyte);

    /// <summary>As of the last garbage collection.</summary>
    public static int FreeMemoryMegabytes
    {
        get
        {
            var memory = GC.GetGCMemoryInfo();
            return (int)(Math.Max(0, memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) / Megabyte);
        }
    }

    /// <summary>0 to 1, or -1 for a machine without a battery.</summary>
    public static float Battery
    {
        get
        {
            int percent;
            var state = SDL3.SDL_GetPowerInfo(null, &percent);
            return state is SDL_PowerState.SDL_POWERSTATE_NO_BATTERY or SDL_PowerState.SDL_POWERSTATE_ERROR || percent < 0 ? -1 : percent / 100f;
        }
    }

    /// <summary>True if any network is up. The loopback network counts, because the game's server may run on this machine.</summary>
    public static bool IsNetworkUp
    {
        get
        {
            // Asking the system takes milliseconds and callers ask every frame, so an answer is kept for one second.
            if (_networkCheckedAt > Clock.UnscaledTime || Clock.UnscaledTime - _networkCheckedAt >= 1)
            {
                _networkCheckedAt = Clock.UnscaledTime;
                _networkUp = NetworkInterface.GetAllNetworkInterfaces().Any(static net =>
                    net.OperationalStatus == OperationalStatus.Up || net.NetworkInterfaceType == NetworkInterfaceType.Loopback);
            }
            return _networkUp;
        }
    }

    /// <summary>Raised when the system runs out of memory. Listeners should release caches and whatever else can be created again.</summary>
    public static event Action? MemoryLow;

    internal static void Start()
    {
        _id = null;
        _networkCheckedAt = double.NegativeInfinity;
        MemoryLow = null;
    }

    internal static void RaiseMemoryLow() => MemoryLow?.Invoke();

    private static string ReadId()
    {
        string path = Path.Combine(Folders.Data, "device-id");
        if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out var known))
            return known.ToString("N");
        string made = Guid.NewGuid().ToString("N");
        try
        {
            SafeFile.Write(path, System.Text.Encoding.ASCII.GetBytes(made));
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"This device gets a new id at the next start, because this one could not be kept: {problem.Message}");
        }
        return made;
    }

    private static string ReadModel()
    {
        string? model = null;
        if (OperatingSystem.IsLinux() && File.Exists("/sys/class/dmi/id/product_name"))
            model = File.ReadAllText("/sys/class/dmi/id/product_name").Trim();
        else if (OperatingSystem.IsWindows())
            model = Microsoft.Win32.Registry.GetValue(@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\BIOS", "SystemProductName", null) as string;
        else if (OperatingSystem.IsMacOS())
            model = "Mac";
        return string.IsNullOrWhiteSpace(model) ? $"{RuntimeInformation.OSArchitecture} computer" : model;
    }
}
