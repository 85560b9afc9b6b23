using System.Text;
using System.Text.RegularExpressions;
using Tamsel.ChatVoice.Tests;
using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

/// <summary>The game of a random player, with a friend, a server and a network that do anything, too.</summary>
internal sealed partial class RandomGame : ChatTest
{
    /// <summary>
    /// Errors that the game logs on purpose when a web service doesn't answer in time. The game's clock runs faster than the machine's here.
    /// </summary>
    private static readonly string[] _expectedErrors =
        [
            "Error requesting display names. Response is null",
            // While the connections stand still, requests get no answer.
            "[HTTP] Network Error. Request timeout", "Download failed", "Error retrieving season pass", "Conversation History Request Failed",
            "Internet Connection Lost",
            // A second click.
            "Window already loading",
        ];

    /// <summary>Windows that are open while the player walks through the world.</summary>
    private static readonly string[] _always =
    [
        nameof(UI_Window_HUD), nameof(UI_Window_Minimap), nameof(UI_Window_GameplayNotifications), nameof(UI_Window_SystemNotifications),
        nameof(UI_Window_Chat), nameof(UI_Window_VoiceChat), nameof(UI_Window_SanctuaryHUD),
    ];

    private readonly List<string> _errors = [];
    private readonly StringBuilder _story = new();
    private readonly string _email;
    private readonly HeldLines _lines;

    public RandomGame(PlayerKind kind)
    {
        FrameSeconds = 1f / RandomPlayerTests.Number("FPS", 50);
        _email = kind == PlayerKind.Newcomer ? SeedAccounts.New : SeedAccounts.Ready;
        _lines = new HeldLines(Server.Address, TimeSpan.FromMilliseconds(RandomPlayerTests.Number("DELAY", 0)), ServerTime);
        ServerAddress.Current = _lines.Address;
        Log.Written += Note;
        Scenes.Load("Splash");
        UntilMainMenu();
        LogInByWindow(_email);
        if (kind == PlayerKind.Newcomer)
            ChooseCreature();
        UntilIn(Island);
        Run(2);
        if (kind != PlayerKind.Newcomer)
            GoOn(isRich: kind == PlayerKind.Rich);
        Settle();
    }

    /// <summary>What the player has done in this round.</summary>
    public string Story => _story.ToString();

    private static MyUserInfo User => UserManager.Me!;

    private static bool IsAtGame => RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.MINIGAME;

    private static bool IsLoading => CoreLoadingManager.IsLoading || CoreLoadingManager.ProgressScreenIsVisible
        || RoomManager.instance.OrNull() is not { IsLevelFinishedLoading: true }
        || !IsAtGame && Avatar_Local.instance.OrNull() is not { BuildState: ActorBuildState.Built };

    private static bool IsInWorld => !IsLoading && RoomManager.instance!.CurrentLevelDef!.levelType == ELevelType.WORLD;

    private static List<string> OpenWindows => [.. CoreWindowManager.Windows
        .Where(static window => window.Exists() && window.CurrentState != UI_Window.WindowState.Closed && !_always.Contains(window.Name))
        .Select(static window => window.Name)];

    /// <summary>Whether the player can walk.</summary>
    private static bool IsFree =>
        !IsLoading && OpenWindows.Count == 0 && TamselInputManager.instance.OrNull() is { IsGameplayActionCategoryEnabled: true };

    /// <returns>What doesn't work afterwards.</returns>
    /// <param name="triesButtons">Also tries all buttons of the HUD, which takes longer.</param>
    public List<string> PlayRound(string[] deeds, bool triesButtons)
    {
        _story.Clear();
        Array.ForEach(deeds, Do);
        Tell("\nSettle");
        Settle();
        var faults = FindFaults(triesButtons);
        if (faults.Count > 0)
        {
            // Some things take their time.
            Run(15);
            Settle();
            var lasting = FindFaults(triesButtons);
            faults = [.. faults.Where(static fault => fault.StartsWith(LogEntry)), .. lasting];
        }
        if (RandomPlayerTests.Setting("LOG") is { } file)
            File.AppendAllText(file, $"{deeds[0]}: {string.Join("; ", faults)}{Story}\n");
        return faults;
    }

    /// <summary>The fault without numbers and ids, which differ each time.</summary>
    public static string KindOf(string fault) => Numbers().Replace(fault.Split(':')[0], "");

    [GeneratedRegex(@"[0-9a-f]{8}-[0-9a-f-]{27}|[-\d.,<>]+")]
    private static partial Regex Numbers();

    private void Tell(string part) => _story.Append(part).Append(' ');

    private void Note(LogLine line)
    {
        if (line.Kind is not (LogKind.Error or LogKind.Exception) || _expectedErrors.Any(line.Text.Contains))
            return;
        lock (_errors)
            _errors.Add(string.Join(" | ", (line.Stack ?? line.Text).Split('\n').Take(5)));
    }

    private void ChooseCreature()
    {
        Press("UI_Window_SelectStartingAvatar/CatButton");
        Until(static () => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true } && UI_Stage_Avatar.EditedLook is not null);
        Run(0.5f);
        Press("UI_Window_CreatureCustomization/DoneButton");
    }

    /// <summary>Gives the player wings, and the possessions and the progress of somebody who has played for longer.</summary>
    private void GoOn(bool isRich)
    {
        OnServer(() =>
        {
            var player = Part<Players>().Find(User.UUID)!;
            Part<PlayerQuests>().Give(player, PlayerQuests.DarkLighthouse, -1, isRich ? 7 : 3);
            if (isRich)
                Enrich(player);
        });
        var look = User.ActiveAvatarLookItem!;
        look.info.SetBodyPart(User.Inventory.GetAllOfType(ItemType.BodyPart).Select(static item => item.GetDefComponent<ActorBodyPartDefComponent>())
            .First(part => part is { blank: false, bodyPartNodeDefID: ActorBodyPartNodeDefDefines.WINGS }
                && part.actorClassDef.DefID == look.info.actorClassDefID));
        look.SaveAndApply(ActorInfoDirtyType.BodyBodyParts).FireAndForget();
        Run(2);
    }

    private void Enrich(Player player)
    {
        var items = Part<Tamsel.Server.Items>();
        Part<Experience>().Give(player, 100_000);
        foreach (var (thing, facts) in Part<WorldFacts>().Things)
        {
            // Rooms are bought, but they never are in the bag.
            if (facts.Type is ItemType.Furniture or ItemType.Clothing or ItemType.Ingredient or ItemType.Dye
                && BaseDef.GetDef(thing)?.defName?.StartsWith("Room", StringComparison.Ordinal) != true)
                Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, thing, 3)]);
        }
        foreach (var money in items.Of(player.Uuid, ItemType.Currency))
        {
            money.Quantity = 50_000;
            items.Save(money);
            Tamsel.Server.Items.Tell(player, money);
        }
        var home = Part<Homes>().Of(player.Uuid)!;
        home.Stage = home.BoughtStage = 9;
        items.Save(home.House);
        items.Save(home.Class);
        // As after the purchase of rooms.
        var given = new List<Tamsel.Server.Item>();
        Part<Homes>().Cover(home, given);
        Tamsel.Server.Items.Tell(player, [.. given, home.House, home.Class]);
    }

    public override void Dispose()
    {
        Log.Written -= Note;
        _caller?.Dispose();
        _lines.Dispose();
        // They are among the faults.
        ForgetErrors();
        base.Dispose();
        FrameSeconds = UsualFrameSeconds;
    }
}
