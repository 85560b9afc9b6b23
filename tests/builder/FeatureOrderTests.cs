using System.Reflection;
using System.Text.RegularExpressions;

namespace Tamsel.Builder.Tests;

/// <summary>
/// The features of the game stand in an order, and each may use only those before it. Some older classes still use later ones. They are listed, so
/// that nobody adds more without noticing.
/// </summary>
public partial class FeatureOrderTests
{
    private static readonly string _source = FindSource();

    [Fact]
    public void Features_use_only_those_before_them_except_for_the_listed_classes()
    {
        var order = ReadOrder();
        var features = ReadClasses(order);
        var uses = new CodeUses([typeof(ActorBase).Assembly]);
        var found = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var used in typeof(ActorBase).Assembly.GetTypes().Where(static type => !type.IsNested))
        {
            if (!features.TryGetValue(PlainName(used), out string? later))
                continue;
            foreach (var user in uses.UsersOf(used))
            {
                string name = PlainName(CodeUses.Outermost(user as Type ?? user.DeclaringType!));
                if (features.TryGetValue(name, out string? earlier) && order.IndexOf(earlier) < order.IndexOf(later))
                    found.Add($"{earlier}/{name} uses {later}");
            }
        }

        string[] listed = File.ReadAllLines(Path.Combine(_source, "../tests/builder/feature-order.txt"));
        var complaints = found.Except(listed).Select(static use => $"{use}, which comes after it in src/README.md: let the later feature do that.")
            .Concat(listed.Except(found).Select(static use => $"No longer true, so remove it from feature-order.txt: {use}")).ToList();
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    private static string PlainName(Type type) => type.Name.Split('`')[0];

    /// <summary>The folders of src/game, in the order of their table in src/README.md.</summary>
    private static List<string> ReadOrder()
    {
        var table = File.ReadLines(Path.Combine(_source, "README.md")).SkipWhile(static line => line != "## Folders of `game`")
            .Where(static line => line.StartsWith("| `"));
        var order = table.SelectMany(static row => FolderName().Matches(row.Split('|')[1])).Select(static name => name.Groups[1].Value).ToList();
        var folders = Directory.GetDirectories(Path.Combine(_source, "game")).Select(Path.GetFileName)
            .Where(static name => name is not ("bin" or "obj"));
        Assert.Equal(folders.Order(), order.Order());
        return order;
    }

    /// <summary>Each class of the game with its feature. Later features may add parts to a class, which then belongs to the first one.</summary>
    private static Dictionary<string, string> ReadClasses(List<string> order)
    {
        var features = new Dictionary<string, string>();
        foreach (string feature in order)
        {
            foreach (string file in Directory.EnumerateFiles(Path.Combine(_source, "game", feature), "*.cs", SearchOption.AllDirectories))
            {
                foreach (Match declared in DeclaredType().Matches(File.ReadAllText(file)))
                    features.TryAdd(declared.Groups[1].Value, feature);
            }
        }
        return features;
    }

    private static string FindSource()
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(at.FullName, "src", "README.md")))
            at = at.Parent ?? throw new DirectoryNotFoundException("The source code is not above this test's folder.");
        return Path.Combine(at.FullName, "src");
    }

    [GeneratedRegex("`([a-z_]+)`")]
    private static partial Regex FolderName();

    /// <summary>A class, struct, record, interface or enum that is in no other one.</summary>
    [GeneratedRegex(@"^(?:[a-z]+ )*(?:class|struct|record|interface|enum) (\w+)", RegexOptions.Multiline)]
    private static partial Regex DeclaredType();
}
