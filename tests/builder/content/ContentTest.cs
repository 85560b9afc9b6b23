using Microsoft.Data.Sqlite;
using Tamsel.Engine.Tests;

namespace Tamsel.Builder.Tests;

/// <summary>Base of tests that write content into a folder, build it and load it.</summary>
public abstract class ContentTest : EngineTest, IDisposable
{
    /// <summary>Content finds classes by name, and only in assemblies that are loaded.</summary>
    static ContentTest()
    {
        foreach (string assembly in (string[])["Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames", "Tamsel.Gallery"])
            System.Reflection.Assembly.Load(assembly);
    }

    private readonly string _folder = Directory.CreateTempSubdirectory("tamsel-content-").FullName;

    protected string Output => Path.Combine(_folder, "build", "content");

    protected void Write(string file, string text)
    {
        string path = Path.Combine(_folder, "assets", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    protected void Delete(string file) => File.Delete(Path.Combine(_folder, "assets", file));

    /// <returns>The builder's output. Paths in it start at the test's folder.</returns>
    /// <param name="code">An assembly whose code may refer to definitions.</param>
    protected string Build(out bool good, System.Reflection.Assembly? code = null)
    {
        var log = new StringWriter();
        good = new ContentBuilder(Path.Combine(_folder, "assets"), Path.Combine(_folder, "build"), log, code is null ? [] : [code]).Run();
        return log.ToString();
    }

    protected void BuildAndOpen()
    {
        string log = Build(out bool good);
        Assert.True(good, log);
        Assets.Open(Output);
    }

    protected Bundle OpenBundle(string id) => Bundle.Open(Path.Combine(Output, "bundles", id.Replace('/', '_').ToLowerInvariant() + ".bundle"))!;

    protected List<string> Query(string database, string query)
    {
        using var connection = new SqliteConnection($"Data Source={Path.Combine(Output, "charts", database)};Mode=ReadOnly;Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = query;
        using var reader = command.ExecuteReader();
        var rows = new List<string>();
        while (reader.Read())
            rows.Add(reader.GetString(0));
        return rows;
    }

    void IDisposable.Dispose()
    {
        Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
