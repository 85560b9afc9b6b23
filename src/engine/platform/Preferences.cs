using System.Globalization;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Small values that stay on this device from one run to the next. Use only on the main thread.</summary>
public static class Preferences
{
    private const string FileName = "preferences.json";
    private static readonly JsonSerializerOptions _format = new() { WriteIndented = true };

    private static readonly Dictionary<string, string> _values = [];
    private static string? _path; // null: the values aren't saved and last as long as the program
    private static bool _changed;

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
        _changed = true;
    }

    public static bool Has(string key) => _values.ContainsKey(key);
    public static void Delete(string key) => _changed |= _values.Remove(key);

    public static void DeleteAll()
    {
        _changed |= _values.Count > 0;
        _values.Clear();
    }

    /// <summary>Writes changes to disk now. Otherwise they are written when the program ends.</summary>
    public static void Save()
    {
        if (!_changed || _path is null)
            return;
        try
        {
            SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(_values, _format));
            _changed = false;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings are not saved: {problem.Message} Free disk space or allow writing there. The next save tries again.");
        }
    }

    internal static void Open(string folder)
    {
        _values.Clear();
        _changed = false;
        _path = folder.Length == 0 ? null : Path.Combine(folder, FileName);
        if (_path is null || !File.Exists(_path))
            return;
        try
        {
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(_path)) ?? [])
                _values[key] = value;
        }
        catch (JsonException problem)
        {
            string aside = _path + ".broken";
            File.Move(_path, aside, overwrite: true);
            Log.Warning($"The settings could not be read and were reset; the old file is kept as {aside}. {problem.Message}");
        }
    }

    private static string? Find(string key) => _values.GetValueOrDefault(key);
}
