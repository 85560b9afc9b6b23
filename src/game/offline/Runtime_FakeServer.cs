/// <summary>Starts the game directly in a level, without the splash scene and the login window. For developers.</summary>
public static class Runtime_FakeServer
{
    /// <summary>The first scene only brings the screens for loading and for errors.</summary>
    private const string FirstScene = "LevelStart", MainScene = "Main";

    /// <summary>The scene of the level in which the game starts. Null if it starts as players know it.</summary>
    public static string? Level { get; private set; }

    /// <summary>
    /// Starts the managers, and then the level: its objects need the definitions. Without a server, the game also comes back here when it
    /// starts over.
    /// </summary>
    public static void Runtime_FakeServer_Init(string level)
    {
        Level = level;
        Scenes.Load(FirstScene);
        Scenes.Load(MainScene);
        GCR.instance!.StartRoutine(RoomManager.InitCurrentLevelFromFakeServer());
    }

    /// <summary>Starts in the same level again after a core reset.</summary>
    /// <returns>False if there is a server: then the player can log in again.</returns>
    internal static bool BeginAgain()
    {
        if (InstalledContent.Folder is null || Level is null)
        {
            Level = null;
            return false;
        }
        Runtime_FakeServer_Init(Level);
        return true;
    }
}
