/*
 * Runs the content builder from the command line: it reads the options, checks the source folder,
 * loads the game's assemblies and hands all of this to ContentBuilder. The exit code is 0 for
 * success or help, 1 if the build reports failure, and 2 for wrong options or a missing folder.
 */
using System.Reflection;

namespace Tamsel.Builder;

internal static class Program
{
    private const string Help = """
        Tamsel.Builder [options]       builds and checks the content; the exit code is 0 when it has no errors
          --assets FOLDER              where it is written (assets)
          --output FOLDER              where the result goes (build)
        """;

    private static int Main(string[] arguments)
    {
        string assets = "assets", output = "build";
        for (int i = 0; i < arguments.Length; i++)
        {
            // Null after the last argument, so "--assets" at the very end leads to the help text
            // and exit code 2. With "--assets art", the branch below moves i from 0 to 1, and the
            // loop goes on behind the value.
            string? value = i + 1 < arguments.Length ? arguments[i + 1] : null;
            if (arguments[i] == "--assets" && value is not null)
                assets = arguments[++i];
            else if (arguments[i] == "--output" && value is not null)
                output = arguments[++i];
            else
            {
                Console.WriteLine(Help);
                return arguments[i] == "--help" ? 0 : 2;
            }
        }
        if (!Directory.Exists(assets))
        {
            Console.Error.WriteLine($"There is no folder \"{Path.GetFullPath(assets)}\". Start this in the project's folder, or use --assets.");
            return 2;
        }
        // Content finds classes by name, and only in assemblies that are loaded. The server only names definitions.
        string[] assemblies = ["Tamsel.Protocol", "Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames", "Tamsel.Gallery", "Tamsel.Server"];
        Assembly[] game = [.. assemblies.Select(Assembly.Load)];
        return new ContentBuilder(assets, output, Console.Out, game).Run() ? 0 : 1;
    }
}
