using System.Globalization;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>Base of tests in the world: the player is on the island, with the real server and its residents.</summary>
public abstract class WorldTest : NetTest
{
    protected const string Island = "820";

    /// <summary>
    /// Closes the card that names the most important keys. As long as players could still try them, no gifts, help or news come, for up to two
    /// minutes.
    /// </summary>
    protected void EndFirstSteps()
    {
        UI_Window_HUD? hud = null;
        Until(() => (hud = CoreWindowManager.GetWindow<UI_Window_HUD>()).Exists());
        hud!.GetInChildren<UI_FirstSteps>().OrNull()?.BtnClicked_Close();
    }

    /// <summary>Switches help and news on. They come only to players who know the keys and have had their first talk.</summary>
    protected void BeginHelp()
    {
        EndFirstSteps();
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 1));
        Until(static () => QuestManager.instance.OrNull() is { HasJustArrived: false }, what: "the end of the first talk");
        GameTutorialController.IsOn = true;
    }

    /// <summary>Takes the player to something that they can use, as if they had come from where the camera is.</summary>
    protected void StandBefore(SceneObject thing)
    {
        var avatar = Avatar_Local.instance!;
        var toThing = (thing.Transform.Position - PlayerCamera.instance!.CachedCamera!.Transform.Position) with { Y = 0 };
        avatar.Teleport(thing.Transform.Position - toThing.Normalized() * 1.5f + Vector3.UnitY, avatar.Transform.Rotation);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, thing.Get<Interactable>()), what: thing.Name);
    }

    /// <summary>Starts the game, logs in and waits until the player is on the island.</summary>
    protected void Arrive()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        LogInByWindow();
        UntilIn(Island);
    }

    protected void LogInByWindow(string email = SeedAccounts.Ready)
    {
        var window = CoreWindowManager.GetWindow<UI_Window_Login>()!;
        (window.Email, window.Password) = (email, PasswordOf(email));
        Press("UI_Window_Login/LoginButton");
    }

    /// <summary>When a sound last began, by the game's clock.</summary>
    protected static double LastHeard(string sound) => AudioSystem.FindEvent(sound)!.LastStart;

    protected void Travel(string level)
    {
        RoomManager.instance!.LoadLevel(level);
        UntilIn(level);
    }

    protected void UntilIn(string level) =>
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == level
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60,
        "the level " + level);

    /// <summary>Cuts the player's connection and waits until the game notices. It then connects again by itself.</summary>
    /// <param name="meanwhile">What happens on the server after the end of the connection. The game doesn't hear of it.</param>
    protected void LoseConnection(Action? meanwhile = null)
    {
        OnServer(() =>
        {
            Part<Players>().Find(UserManager.Me!.UUID)!.Session.End("Test");
            meanwhile?.Invoke();
        });
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
    }

    protected void UntilReturned() => Until(() => NetworkManager.IsLoggedIn && NetworkManager.RoomID >= 0, what: "the return");

    /// <summary>Brings another player into the game.</summary>
    protected Guest Visitor(string email = SeedAccounts.Friend, string level = Island)
    {
        var guest = Enter(email);
        GoTo(guest, level);
        return guest;
    }

    /// <summary>Brings another player into a level, and waits until everything has come that the server sends on arrival.</summary>
    protected void GoTo(Guest guest, string level)
    {
        guest.Send(XtCmd.RoomJoin, level, "0");
        Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
        guest.Send(XtCmd.WorldReady, "", "");
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        // Answers come in the order of the questions.
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
    }

    /// <summary>Moves another player, and waits until the server knows it.</summary>
    protected static void Move(Guest guest, Vector3 position, float yaw, ActorActionType? action = null)
    {
        SendMove(guest, position, yaw, action);
        // No frames run between the two calls, so the game's clock stands still and a busy machine changes nothing.
        guest.Send(XtCmd.SyncClock);
        Assert.True(SpinWait.SpinUntil(() => guest.Take(XtCmd.SyncClock) is not null, TimeSpan.FromSeconds(30)), "The server doesn't answer.");
        Thread.Sleep(20);
    }

    protected static void SendMove(Guest guest, Vector3 position, float yaw, ActorActionType? action = null)
    {
        var turn = Rotations.FromAngles(0, yaw, 0);
        float[] numbers = [position.X, position.Y, position.Z, 0, 0, 0, turn.X, turn.Y, turn.Z, turn.W, 1];
        string[] fields = [action is null ? "2" : "4", .. numbers.Select(number => number.ToString(CultureInfo.InvariantCulture))];
        guest.Send(XtCmd.WorldObjectUpdate, action is null ? fields : [.. fields, $"{(int)action}"]);
    }

    /// <summary>What the server has told a player about quests since the last call, such as "main: objective 1, side 0: task 2 at 1".</summary>
    protected string Told(Guest guest)
    {
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        var told = new List<string>();
        while (guest.Take(XtCmd.QuestCommand) is { } message)
        {
            var command = new RecievedQuestCommandMessage(message);
            // The states of things that all players share come by the same command.
            if (command.Command != EQuestCMD.SET_STATE)
                told.Add(Describe(command));
        }
        return string.Join(", ", told);
    }

    private static string Describe(RecievedQuestCommandMessage told)
    {
        string list = told.Key == RecievedQuestCommandMessage.PrimaryKey ? "main" : $"side {told.Key}";
        return told.Command switch
        {
            EQuestCMD.GIVE_OBJECTIVE => $"{list}: objective {told.Index}"
                + string.Concat(told.Tasks.Select(static task => $" with task {task.Task} at {task.Progress}")),
            EQuestCMD.TASK_PROGRESS => $"{list}: task {told.Index} at {told.Value}",
            EQuestCMD.SUMMARY_TALLY => $"{(QuestSummary.TallyType)told.Index}: {told.Value}",
            _ => $"{told.Command}",
        };
    }

    /// <summary>Walks with the keys until the creature is there, or something happens.</summary>
    protected void WalkUntil(Vector3 place, Func<bool> happens)
    {
        var creature = Avatar_Local.instance!.Transform;
        Key[] keys = [Key.W, Key.S, Key.D, Key.A];
        bool[] held = new bool[keys.Length];
        Until(() =>
        {
            var way = (place - creature.Position) with { Y = 0 };
            bool isThere = way.Length() < 0.25f || happens();
            var eye = PlayerCamera.instance!.CachedCamera!.Transform;
            float ahead = Vector3.Dot(way.Normalized(), (eye.Forward with { Y = 0 }).Normalized()), right = Vector3.Dot(way.Normalized(), eye.Right);
            bool[] wanted = [ahead > 0.4f, ahead < -0.4f, right > 0.4f, right < -0.4f];
            for (int i = 0; i < keys.Length; i++)
            {
                if (held[i] == (wanted[i] && !isThere))
                    continue;
                held[i] = !held[i];
                if (held[i])
                    Hand.Hold(keys[i]);
                else
                    Hand.LetGo(keys[i]);
            }
            return isThere;
        }, 15, $"the way to {place} from {creature.Position}");
    }

    protected Avatar_Network Other(string name)
    {
        Avatar_Network? found = null;
        Until(() => (found = Objects.All<Avatar_Network>().Find(avatar => avatar.ActorName == name && avatar.BuildState == ActorBuildState.Built))
            .Exists(), what: name);
        return found!;
    }
}
