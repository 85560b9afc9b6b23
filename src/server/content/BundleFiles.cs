using System.Text.Json;

namespace Tamsel.Server;

/// <summary>Finds built bundles by the names that clients use. When the builder writes a new list, the new one counts.</summary>
internal sealed class BundleFiles(string folder)
{
    private const string Extension = ".bundle";

    private readonly Lock _gate = new();
    private Dictionary<string, Entry> _files = [];
    private DateTime _lastRead;

    private sealed record Entry(string Path, string Hash);

    /// <param name="name">Such as "win32_ui_panel.bundle". A hash before the extension asks for one version of the bundle.</param>
    /// <returns>The file's path; null if there is no such bundle.</returns>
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
                var changed = File.GetLastWriteTimeUtc(list);
                if (changed == _lastRead || !File.Exists(list))
                    return _files;
                using var json = JsonDocument.Parse(File.ReadAllText(list));
                _files = json.RootElement.GetProperty("bundles").EnumerateArray().ToDictionary(
                    bundle => bundle.GetProperty("name").GetString()!,
                    bundle => new Entry(Path.Combine(folder, bundle.GetProperty("file").GetString()!), bundle.GetProperty("hash").GetString()!));
                _lastRead = changed;
                return _files;
            }
        }
    }
}
