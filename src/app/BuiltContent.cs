using System.Text.Json;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Finds built scenes and templates by what people call them: a path, its last part, or a window's class.</summary>
internal static class BuiltContent
{
    private const string Lands = "assets/world";

    private sealed record Entry(string Id, string File, string[] Scenes);

    /// <summary>Finds a scene's name or loads a template. Both are null if nothing matches, or several things do.</summary>
    internal static (string? Scene, SceneObject? Template) Find(string what)
    {
        if (Scenes.CanLoad(what))
            return (what, null);
        if (Assets.Exists(what))
            return (null, Assets.Load<SceneObject>(what));

        string folder = Assets.FindFolder() ?? "";
        var bundles = Read(folder);
        if (bundles.Find(bundle => bundle.Scenes.Contains(what)) is { } withScene && Open(folder, withScene) is not null)
            return (what, null);
        var fitting = bundles.FindAll(bundle => bundle.Id.Equals(what, StringComparison.OrdinalIgnoreCase));
        if (fitting.Count == 0)
            fitting = bundles.FindAll(bundle => IsCalled(bundle.Id, what));
        if (fitting is [var only] && Open(folder, only) is { } found)
            return (null, found.Load<SceneObject>(found.AssetNames[0]));

        if (fitting.Count == 0 && FindAuthoredPath(what) is { } path && Assets.Exists(path))
            return (null, Assets.Load<SceneObject>(path));

        // No exact match: suggest names that contain the word.
        var near = fitting.Count > 0 ? fitting : bundles.FindAll(bundle => bundle.Id.Contains(what, StringComparison.OrdinalIgnoreCase));
        var names = near.Select(bundle => bundle.Id).Concat(near.SelectMany(bundle => bundle.Scenes)).Order();
        Log.Error(near.Count > 0 ? $"\"{what}\" may be one of these: {string.Join(", ", names)}" : $"Nothing is called \"{what}\".");
        return default;
    }

    /// <summary>Whether this is the scene of a land.</summary>
    internal static bool IsLand(string what) => Directory.Exists(Lands) && Directory.EnumerateFiles(Lands, "*.xml", SearchOption.AllDirectories)
        .Any(file => Path.GetFileNameWithoutExtension(file) == what && File.ReadLines(file).FirstOrDefault("").StartsWith("<Scene"));

    /// <summary>The path of the only authored file with this name, without its extension. Null if there is none or several.</summary>
    private static string? FindAuthoredPath(string name)
    {
        string[] files = [.. Directory.EnumerateFiles("assets", "*", SearchOption.AllDirectories)
            .Where(file => Path.GetFileNameWithoutExtension(file).Equals(name, StringComparison.OrdinalIgnoreCase))];
        return files is [var only] ? Path.ChangeExtension(Path.GetRelativePath("assets", only), null).Replace('\\', '/') : null;
    }

    /// <summary>
    /// Whether a name is the end of a path. Clothes and furniture have folders of their own: "straw-hat" means "…/straw-hat/Model".
    /// </summary>
    private static bool IsCalled(string id, string what) => id.EndsWith("/" + what, StringComparison.OrdinalIgnoreCase)
        || id.EndsWith($"/{what}/Model", StringComparison.OrdinalIgnoreCase);

    private static Bundle? Open(string folder, Entry bundle) => Bundle.Open(Path.Combine(folder, bundle.File));

    private static List<Entry> Read(string folder)
    {
        string index = Path.Combine(folder, "bundles.json");
        if (!File.Exists(index))
            return [];
        using var json = JsonDocument.Parse(File.ReadAllText(index));
        return [.. json.RootElement.GetProperty("bundles").EnumerateArray().Select(bundle => new Entry(
            bundle.GetProperty("id").GetString()!, bundle.GetProperty("file").GetString()!,
            [.. bundle.GetProperty("scenes").EnumerateArray().Select(scene => scene.GetString()!)]))];
    }
}
