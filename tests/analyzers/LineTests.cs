/*
 * Reads the longest allowed line from the editor settings and searches the source folders for
 * longer ones. Each hit becomes a message with its file and line, so a failure lists them all at
 * once.
 */
namespace Tamsel.Analyzers.Tests;

public class LineTests
{
    /// <summary>The compiler doesn't refuse long lines, so that nobody has to wrap them before trying a change.</summary>
    [Fact]
    public void No_line_of_code_is_longer_than_the_editor_settings_allow()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        // The tests run from a build folder, so this climbs until it finds the folder with the
        // settings.
        while (!File.Exists(Path.Combine(root.FullName, ".editorconfig")))
            root = root.Parent!;
        const string Setting = "max_line_length = ";
        var settings = File.ReadLines(Path.Combine(root.FullName, ".editorconfig"));
        // Takes the rest of the first line that starts with the setting: "max_line_length = 150"
        // would give 150. The spaces have to match as well.
        int longest = int.Parse(settings.First(line => line.StartsWith(Setting))[Setting.Length..]);
        string[] folders = ["src", "tests", "benchmarks"];
        // Folders named obj hold generated code and are left out. Index counts from zero, hence
        // the 1 added in the message.
        Assert.Empty(
            from folder in folders
            from file in Directory.EnumerateFiles(Path.Combine(root.FullName, folder), "*.cs", SearchOption.AllDirectories)
            where !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")
            from line in File.ReadLines(file).Index()
            where line.Item.Length > longest
            select $"{Path.GetRelativePath(root.FullName, file)}:{line.Index + 1} has {line.Item.Length} characters: at most {longest}");
    }
}
