/*
 * Starts the program and chooses between the game and the picture tool. Main first loads the
 * assemblies and sets the local player, which both ways share, then hands over to Look if the
 * first argument is "look", or else fills a Game from the options and runs it. The exit code comes
 * from whichever ran, while unusable arguments or outdated content give 2.
 */
using System.Reflection;
using Tamsel.Server;

namespace Tamsel.App;

internal static class Program
{
    private const string Help = """
        Tamsel [options]                opens the game
          --size 1280x720               size of the window
          --data FOLDER                 where settings, saved files and the log go
          --server FOLDER               the local server's data; games with the same folder share one server
          --offscreen                   draws without a window
          --level port                  starts inside a level, given by the name of its scene
          --offline                     plays the first land without any network and without the login; everything is kept
          --no-server                   as --offline, for developers: nobody else is there, the bag is full, and nothing is kept
          --fps                         shows the frames per second
          --sounds                      shows what the sounds take
          --console                     the back-quote key opens the console for developers
          --touch                       shows the controls of phones; the mouse is the finger, its right button two of them
          --free-camera                 F8 lets the camera fly freely, to record films
          --visit                       a scripted player walks through the game, then it closes
          --new-player                  that player has no account yet and makes one
          --tour NAME                   plays only this part of the visit: Walk, or several: Chat,Friends
          --part 1/2                    plays the first half of the tours, while another program plays 2/2
        Tamsel look WHAT [options]      draws a scene, template or window: see ./look --help
        """;

    private static int Main(string[] arguments)
    {
        // Content finds classes by name, and only in assemblies that are loaded.
        foreach (string assembly in (string[])["Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames"])
            Assembly.Load(assembly);
        // Set before the ways part, so that Look has it too when it starts the game's managers.
        LocalPlayer.Current = new LocalPlayerAnswers();
        try
        {
            // Only the first argument counts, so "look" after an option doesn't lead here. Look
            // gets the rest without that word.
            if (arguments is ["look", ..])
            {
                // The galleries of controls need classes that players don't.
                Assembly.Load("Tamsel.Gallery");
                return Look.Run(arguments[1..]);
            }
            var options = new Arguments(arguments);
            // Answered before a Game exists, so asking for help opens nothing and reads no other
            // option.
            if (options.Flag("--help"))
            {
                Console.WriteLine(Help);
                return 0;
            }
            // Options that are left out become null or false here, and only the two folders and
            // the share of tours get a default. The share 1/1 means that this program plays every
            // tour.
            var game = new Game
            {
                Size = options.Size("--size"),
                DataFolder = options.Folder("--data", "preferences.json") ?? Game.UserFolder,
                ServerFolder = options.Folder("--server", "server.db") ?? Path.Combine(Game.UserFolder, "server"),
                Offscreen = options.Flag("--offscreen"),
                Visit = options.Flag("--visit"),
                Level = options.Text("--level"),
                IsOffline = options.Flag("--offline"),
                HasNoServer = options.Flag("--no-server"),
                ShowsFrameRate = options.Flag("--fps"),
                ShowsSounds = options.Flag("--sounds"),
                HasConsole = options.Flag("--console"),
                IsTouched = options.Flag("--touch"),
                VisitorIsNew = options.Flag("--new-player"),
                OnlyTour = Visit.CheckNames(options.Text("--tour")),
                Tours = options.Share("--part") ?? new(1, 1),
            };
            // A static switch and no property of the game, so it has to be set before Run.
            RuntimeCreatedCutscene.IsAllowed = options.Flag("--free-camera");
            // Belongs after the last option is read and before the game runs, so a complaint about
            // the arguments comes before any window opens. A new option has to be read above it.
            options.End();
            return game.Run();
        }
        catch (Exception problem) when (problem is ArgumentException or OutdatedContentException)
        {
            // These problems are for the person at the command line to solve, so the message goes
            // out without a stack. It goes to the error stream, which keeps it apart from normal
            // output. Other exceptions aren't caught here. Look without a subject also ends here,
            // with its help as the message and code 2, whereas --help prints the same text to
            // normal output and gives 0.
            Console.Error.WriteLine(problem.Message);
            return 2;
        }
    }
}
