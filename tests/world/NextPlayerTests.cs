/*
 * Logs out in the middle of something, logs in as another player and checks that nothing of the
 * former session is left. State reads static fields and the fields of managers by reflection into
 * sorted texts. The test takes such a picture after one change of players, disturbs the game,
 * changes players again and reports each field that now differs and isn't listed in _usual.
 * Disturb provides the moments, one for each name in Moments.
 */
using System.Reflection;

namespace Tamsel.World.Tests;

/// <summary>Whatever a player was doing when the game started over, the next one on this machine must not notice it.</summary>
public class NextPlayerTests : WorldTest
{
    private const string Help = "UpdraftTutorial";
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>These differ between two logins for good reasons: keys of the connection, growing numbers, places of creatures, what waits.</summary>
    private static readonly string[] _usual =
    [
        "NetworkManager.", "ChatSrvHandler.<Session>", "ChatManager._session", "Layer", "ActorBase._", "ActorBodyPart._eyesDrawnIn",
        "_lastFramePlayerPositionUpdated", "TamselCamera._ownTurnFrame", "InteractionManager.", "CoreObjectCacheManager.",
        "SeasonPassManager._changes", "KxButton._frameOfLastButtonPress", "TamselAudioUI._lastFrame", "ServerAnswers._", "_initializerNeedsSorting",
    ];

    /// <summary>
    /// The end of the connection is awaited before the main menu, so that the login can't fall into
    /// the session that is just ending. The last seconds let the island settle before State is
    /// read.
    /// </summary>
    private void LeaveAndLogIn(string email)
    {
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.Logout);
        Until(() => !NetworkManager.IsLoggedIn, what: "the end of the connection");
        UntilMainMenu();
        LogInByWindow(email);
        UntilIn(Island);
        Run(5);
    }

    /// <summary>
    /// Each text has to match a case in Disturb. An unknown one would only wait there and test
    /// nothing.
    /// </summary>
    public static TheoryData<string> Moments => ["a quick game", "decorating", "a talk", "running", "a journey"];

    [Theory, MemberData(nameof(Moments))]
    public void The_next_player_finds_the_game_as_after_its_start(string moment)
    {
        Arrive();
        Run(3);
        // The first picture is also taken after a logout and a login, so what any such change
        // leaves behind is in both pictures and doesn't count as a difference.
        LeaveAndLogIn(SeedAccounts.Friend);
        var before = State();
        Disturb(moment);
        LeaveAndLogIn(SeedAccounts.Friend);
        // An entry of _usual excuses each key that contains it, so "InteractionManager." covers
        // all fields of that class. A field that has a value only in the second picture is
        // reported too, as its former value is null.
        var left = State().Where(entry => before.GetValueOrDefault(entry.Key) != entry.Value && !Array.Exists(_usual, entry.Key.Contains));
        Assert.Empty(left.Select(entry => $"{entry.Key}: {before.GetValueOrDefault(entry.Key)} -> {entry.Value}"));
        Assert.False(BusyHold.IsPlayerBusy);
        Assert.False(OnServer("Friend", player => Part<Rooms>().IsBusy(player)));
        // Disturb queues this help behind a running game. The logout comes before it could open,
        // so it must not be marked as seen.
        Assert.False(LocalSaveManager.instance.GetBool(Help, true), "The game takes help for seen that never opened.");
    }

    private void Disturb(string moment)
    {
        switch (moment)
        {
            case "a quick game":
                QuickGamesBase? game = null;
                QuickGamesBase.Start("43680", new SceneObject("Sign"), pays: true, started => game = started);
                Until(() => game.Exists());
                // Help waits until the game is over.
                GameTutorialController.IsOn = true;
                // Queued while the quick game still runs. IsOn is true only for these calls, so no
                // other help appears in the test.
                UI_Window_GlideTutorial.QueueWindow();
                CoreMessageManager.SendMessage(new UpdraftTutorialMessage(false));
                GameTutorialController.IsOn = false;
                break;
            case "decorating":
                SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
                Until(() => SanctuaryController.instance.OrNull() is { hasInitialized: true } && !CoreLoadingManager.ProgressScreenIsVisible, 60);
                UI_Window_SanctuaryDecorate.OpenWindow();
                Until(() => CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>().OrNull() is { IsOpen: true });
                break;
            case "a talk":
                // The dialogue is started without anybody being spoken to and is left open for the
                // logout.
                Objects.All<DialogueTreeController>()[0].StartGraph();
                break;
            case "running":
                // Pressed twice, the key makes the creature run by itself.
                for (int i = 0; i < 2; i++)
                {
                    Hand.Hold(Key.LeftShift);
                    Run(0.1f);
                    Hand.LetGo(Key.LeftShift);
                    Run(0.05f);
                }
                break;
            case "a journey":
                RoomManager.instance!.LoadLevel("9687");
                // The return below skips the three seconds that the other moments get, so the
                // logout comes about 0.6 seconds into the journey.
                Run(0.6f);
                return;
        }
        Run(3);
    }

    /// <summary>The static fields of the game, and the fields of its managers, as far as they are flags, numbers or texts. Caches may grow.</summary>
    private static SortedDictionary<string, string> State()
    {
        var state = new SortedDictionary<string, string>(StringComparer.Ordinal);
        string[] assemblies = ["Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames"];
        foreach (var type in assemblies.SelectMany(static name => Assembly.Load(name).GetTypes()))
        {
            // Static fields of open generic types can't be read, because they exist only for each
            // closed type.
            if (!type.ContainsGenericParameters && !type.Name.StartsWith('<'))
                Add(type, null);
        }
        foreach (var manager in Objects.Everywhere<ManagerBase>())
        {
            // Own asks for the fields that a type declares itself, so the loop climbs through the
            // base classes to reach theirs, private ones included. It stops at Behaviour.
            for (var type = manager.GetType(); type is not null && type != typeof(Behaviour); type = type.BaseType)
                Add(type, manager);
        }
        return state;

        void Add(Type type, object? owner)
        {
            foreach (var field in type.GetFields(Own | (owner is null ? BindingFlags.Static : BindingFlags.Instance)))
            {
                // Constants can't change and are skipped. So are values for which Describe gives
                // null.
                if (!field.IsLiteral && Describe(field.GetValue(owner)) is { } value)
                    state[$"{type.Name}.{field.Name}"] = value;
            }
        }
    }

    /// <summary>
    /// Reduces a value to what can be compared between two sessions. An engine object counts only
    /// as there or not, and a destroyed one equals null. Other objects and fractions give null and
    /// drop out of State, so a cache that is filled for the first time isn't reported, while one
    /// that becomes null is, as "nothing".
    /// </summary>
    private static string? Describe(object? value) => value switch
    {
        null => "nothing",
        EngineObject thing => thing.Exists() ? "something" : "nothing",
        bool or int or Enum or string => $"{value}",
        _ => null,
    };
}
