/*
 * Builds the steps of a scripted player: log in or start as a new player, wait for the island,
 * then walk, dance and open windows, with pictures on the way. The methods are iterators, so a
 * step is made only when the next one is asked for. Many steps hold a condition that later steps
 * rely on: the login comes before the island, and the creature must be built before it walks. The
 * walk ends in another level, and the dance and the windows follow there.
 */
using System.Numerics;
using Tamsel.Engine;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>What the scripted player does in the running game: as far as the game goes today. Longer with each feature.</summary>
internal static class Visit
{
    private const string Login = nameof(UI_Window_Login);

    /// <param name="serverFolder">Holds the passwords of the accounts that every server has.</param>
    /// <param name="isSecond">Another program runs the server: most likely its player is in the world already.</param>
    /// <param name="isNew">They have no account yet.</param>
    internal static IEnumerable<Step> Steps(string serverFolder, bool isSecond, bool isNew)
    {
        yield return new("the core", () => Core.Loaded);
        yield return new("the login window", () => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true });
        yield return Step.Picture("login");
        // A new player goes through NewPlayer and not through the seeded accounts. Otherwise a
        // second program logs in as Friend, because the first one's player is probably in the
        // world as Ready.
        foreach (var step in isNew ? NewPlayer.Steps(serverFolder) : LogIn(isSecond ? SeedAccounts.Friend : SeedAccounts.Ready, serverFolder))
            yield return step;
        yield return new("the island", () => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.CITYULMORA }, 60);
        // The window can be open while the progress screen still covers it, so both are checked
        // before the picture is taken.
        yield return new("the buttons of the world", () => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true } && !CoreLoadingManager.ProgressScreenIsVisible);
        yield return new("others on the island", () => ActorBase.RegisteredNetworkAvatars.Count > 0);
        yield return Step.Frames(60);
        yield return Step.Picture("island");
        // There is not much in their bag yet.
        if (isNew)
            yield break;
        // WalkAbout leads to the port, so the other three run there and not on the island.
        foreach (var step in WalkAbout().Concat(Dance()).Concat(LookIntoTheInventory()).Concat(LookAtSettings()))
            yield return step;
    }

    /// <summary>Along the path to the house, over the meadow, and into the sea.</summary>
    private static IEnumerable<Step> WalkAbout()
    {
        yield return new("the creature", () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        yield return VisitorLegs.WalkTo("the path", new Vector3(1, 0, -11));
        yield return VisitorLegs.WalkTo("the house", new Vector3(6, 0, -1.5f), Key.LeftShift);
        yield return Step.Picture("house");
        yield return VisitorLegs.WalkTo("the meadow", new Vector3(9, 0, -12), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the sea", new Vector3(4, 0, -32), Key.LeftShift);
        // The walk only aims at a place. The picture needs a creature that really swims, so this
        // asks its mover. The first step of the walk has made sure that the creature exists.
        yield return new("deep water", () => Avatar_Local.instance!.MoverSwimming);
        yield return Step.Picture("sea");
        yield return VisitorLegs.WalkTo("the beach", new Vector3(2, 0, -20), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the east", new Vector3(18, 0, -4), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the hill", new Vector3(22.5f, 0, 7), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the stones", new Vector3(19.4f, 0, 15.6f), Key.LeftShift);
        yield return Step.Picture("gate");
        yield return VisitorLegs.WalkTo("the gate", new Vector3(21, 0, 19));
        // While the level changes, the room manager may be missing or still name the island. So
        // the level's ID is checked together with its loading state, and the progress screen must
        // be gone too.
        yield return new("the port", () => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT } && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        yield return VisitorLegs.WalkTo("the market", new Vector3(2, 0, 5), Key.LeftShift);
        yield return Step.Picture("port");
    }

    private static IEnumerable<Step> Dance()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/EmoteWheelButton");
        yield return new("the wheel of actions", () => CoreWindowManager.GetWindow<UI_Window_AvatarActionWheel>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("wheel");
        yield return Step.Press("Action2");
        yield return new("a dance", () => Avatar_Local.instance!.AnimationInAction);
        yield return Step.Frames(30);
        yield return Step.Picture("dance");
    }

    private static IEnumerable<Step> LookAtSettings()
    {
        const string settings = nameof(UI_Window_Settings);
        // The condition itself points at the button and is met once PointAt returns true. The 60
        // frames after it give the hint time to appear.
        yield return new("the settings button to point at", () => Hand.PointAt($"{nameof(UI_Window_HUD)}/SettingsButton"));
        yield return Step.Frames(60);
        yield return Step.Picture("hint");
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SettingsButton");
        yield return new("the settings", () => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        // Each name serves twice: "Sound" presses SoundTab and names the picture settingsSound.
        foreach (string tab in new[] { "Sound", "Graphics", "Controls", "ChatAndHelp", "Privacy" })
        {
            yield return Step.Press($"{settings}/{tab}Tab");
            yield return Step.Frames(30);
            yield return Step.Picture("settings" + tab);
        }
        yield return Step.Press($"{settings}/CloseButton");
        yield return new("the settings to close", () => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
    }

    private static IEnumerable<Step> LookIntoTheInventory()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the inventory", () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/ItemCell");
        yield return Step.Frames(60);
        yield return Step.Picture("inventory");
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/CloseButton");
        yield return Step.Frames(30);
    }

    private static IEnumerable<Step> LogIn(string email, string serverFolder)
    {
        foreach (var (field, text) in new[] { ("EmailField", email), ("PasswordField", SeedAccounts.PasswordOf(email, serverFolder)) })
        {
            yield return Step.Press($"{Login}/{field}");
            yield return Step.Frames(2);
            // Hand.Type isn't told a field, so the text goes where the focus is. That is why the
            // field is pressed first and has two frames to take the focus.
            yield return Step.Do($"{field} to type into", () => Hand.Type(text));
            yield return Step.Frames(2);
        }
        yield return Step.Press($"{Login}/LoginButton");
        // Being logged in isn't enough: the look of the player's active avatar must have arrived
        // too.
        yield return new("the login", () => NetworkManager.IsLoggedIn && UserManager.Me is { ActiveAvatarLookItem: not null });
    }
}
