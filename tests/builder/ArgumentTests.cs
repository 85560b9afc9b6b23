/*
 * Checks which folder a server's name leads to when the program is started from the project's
 * folder on behalf of a caller elsewhere. A stored game in the project counts only if the caller
 * has none.
 */
using Tamsel.App;

namespace Tamsel.Builder.Tests;

public class ArgumentTests
{
    private const string Caller = "caller", Project = "project", Database = "server.db";

    /// <param name="games">Where there is a stored game already.</param>
    [Theory]
    [InlineData("", Caller)]
    [InlineData(Project, Project)]
    [InlineData(Project + " " + Caller, Caller)]
    public void Folders_belong_to_the_caller_unless_an_older_game_is_in_the_project(string games, string expected)
    {
        string former = Environment.CurrentDirectory, root = Directory.CreateTempSubdirectory("tamsel-").FullName;
        string FolderIn(string place) => Path.Combine(root, place, "friends");
        foreach (string place in (string[])[Caller, Project])
            Directory.CreateDirectory(FolderIn(place));
        // Both folders exist in each case, so only the database file decides. Without games the
        // split gives no places and no file is written.
        foreach (string place in games.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            File.WriteAllText(Path.Combine(FolderIn(place), Database), "");
        try
        {
            // As ./play does.
            Environment.CurrentDirectory = Path.Combine(root, Project);
            Environment.SetEnvironmentVariable("TAMSEL_FOLDER", Path.Combine(root, Caller));
            Assert.Equal(FolderIn(expected), new Arguments(["--server", "friends"]).Folder("--server", Database));
        }
        finally
        {
            // Directory and variable belong to the whole process and would reach other tests.
            // Leaving the folder also has to come before deleting it, which Windows refuses for
            // the current one.
            Environment.CurrentDirectory = former;
            Environment.SetEnvironmentVariable("TAMSEL_FOLDER", null);
            Directory.Delete(root, true);
        }
    }
}
