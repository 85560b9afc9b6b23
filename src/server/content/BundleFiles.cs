using System.Text.Json;

namespace Tamsel.Server;

/// <summary>The built bundles by the names under which clients ask for them. Follows the builder's list as that changes.</summary>
internal sealed class BundleFiles(string folder)
{
    private const string Extension = ".bundle";

    private readonly Lock _gate = new();
    private Dictionary<string, Entry> _files = [];
    private DateTime _read;

    private sealed record Entry(string Path, string Hash);

    /// <summary>Such as "win32_ui_panel.bundle", or with the hash of just the version that is wanted before the extension.</summary>
    internal string? Find(string platform, string name)
    {
        if (!name.StartsWith(platform + "_", StringComparison.Ordinal) || !name.EndsWith(Extension, StringComparison.Ordinal))
            return null;
        string asked = name[(platform.Length + 1)..^Extension.Length];
        if (Files.TryGetValue(asked, out var entry))
            return entry.Path;
        int dot = asked.LastIndexOf('.');
        return dot > 0 && Files.TryGetValue(asked[..dot], out entry) && entry.Hash == asked[(dot + 1)..] ? entry.Path : null;
    }

    private Dictionary<string, Entry> Files
    {
        get
        {
            string list = Path.Combine(folder, "bundles.json");
            lock (_gate)
            {
                var written = File.GetLastWriteTimeUtc(list);
                if (written == _read || !File.Exists(list))
                    return _files;
                using var json = JsonDocument.Parse(File.ReadAllText(list));
                _files = json.RootElement.GetProperty("bundles").EnumerateArray().ToDictionary(
                    bundle => bundle.GetProperty("name").GetString()!,
                    bundle => new Entry(Path.Combine(folder, bundle.GetProperty("file").GetString()!), bundle.GetProperty("hash").GetString()!));
                _read = written;
                return _files;
            }
        }
    }
}
