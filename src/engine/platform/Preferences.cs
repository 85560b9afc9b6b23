using System.Globalization;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>
/// Small values that stay on this device from one run to the next. Use only on the main thread.
/// Several games may use the same file at once, so saving writes only the values that this game has changed.
/// </summary>
public static class Preferences
{
    private const string FileName = "preferences.json";
    private static readonly JsonSerializerOptions _format = new() { WriteIndented = true };

    private static readonly Dictionary<string, string> _values = [];
    private static string? _path; // null: the values aren't saved and last as long as the program
    private static readonly HashSet<string> _changedKeys = [];
    private static bool _deletedAll;

    /// <summary>The stored value, or the fallback if the key is missing or holds another type.</summary>
    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(Find(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : fallback;

    /// <inheritdoc cref="GetInt"/>
    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(Find(key), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : fallback;

    /// <inheritdoc cref="GetInt"/>
    public static bool GetBool(string key, bool fallback = false) => bool.TryParse(Find(key), out bool value) ? value : fallback;

    public static string GetText(string key, string fallback = "") => Find(key) ?? fallback;

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));
    public static void Set(string key, bool value) => Set(key, value ? "true" : "false");

    public static void Set(string key, string value)
    {
        if (Find(key) == value)
            return;
        _values[key] = value;
        _changedKeys.Add(key);
    }

    public static bool Has(string key) => _values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (_values.Remove(key))
            _changedKeys.Add(key);
    }

    public static void DeleteAll()
    {
        _values.Clear();
        _changedKeys.Clear();
        _deletedAll = true;
    }

    /// <summary>Writes changes to disk now. Otherwise they are written when the program ends.</summary>
    public static void Save()
    {
        if (_path is null || _changedKeys.Count == 0 && !_deletedAll)
            return;
        try
        {
            using var turn = WaitForTurn(_path + ".lock");
            // If the file was lost or damaged meanwhile, everything that this game knows is written.
            var stored = _deletedAll ? [] : Read(_path) ?? new Dictionary<string, string>(_values);
            foreach (string key in _changedKeys)
            {
                if (_values.TryGetValue(key, out string? value))
                    stored[key] = value;
                else
                    stored.Remove(key);
            }
            SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(stored, _format));
            _changedKeys.Clear();
            _deletedAll = false;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings are not saved: {problem.Message} Free disk space or allow writing there. The next save tries again.");
        }
    }

    internal static void Open(string folder)
    {
        _values.Clear();
        _changedKeys.Clear();
        _deletedAll = false;
        _path = folder.Length == 0 ? null : Path.Combine(folder, FileName);
        if (_path is null)
            return;
        foreach (var (key, value) in Read(_path) ?? [])
            _values[key] = value;
    }

    /// <returns>Null if there is no file or it is damaged.</returns>
    private static Dictionary<string, string>? Read(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path));
        }
        catch (JsonException problem)
        {
            string aside = path + ".broken";
            File.Move(path, aside, overwrite: true);
            Log.Warning($"The settings could not be read and were reset; the old file is kept as {aside}. {problem.Message}");
            return null;
        }
    }

    /// <summary>Waits while another game saves its settings. Dispose the result after saving.</summary>
    /// <exception cref="IOException">The other game took too long.</exception>
    private static FileStream WaitForTurn(string lockFile)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(lockFile)!);
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (attempt < 50)
            {
                Thread.Sleep(2);
            }
        }
    }

    private static string? Find(string key) => _values.GetValueOrDefault(key);
}
