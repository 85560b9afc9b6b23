using Tamsel.Engine;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>Takes the scripted player from the start of the program into the world. Each feature then has a <see cref="Tour"/>.</summary>
internal static class Visit
{
    private const string Login = nameof(UI_Window_Login);

    /// <param name="serverFolder">Holds the passwords of the accounts that every server has.</param>
    /// <param name="isSecond">True if another program runs the server. Its player uses the first account, so this one takes another.</param>
    /// <param name="isNew">True if the player has no account yet and creates one.</param>
    /// <param name="onlyTour">Plays only the tours whose class names start with one of these, separated by commas. Null for all.</param>
    /// <param name="share">Plays only this part of the tours, so that several programs can play all of them in less time.</param>
    internal static IEnumerable<Step> Steps(string serverFolder, bool isSecond, bool isNew, string? onlyTour, Share share)
    {
        Tour.ServerFolder = serverFolder;
        Tour.IsAlone = onlyTour is not null;
        yield return new("the core", () => Core.Loaded);
        yield return new("the login window", () => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true });
        yield return Step.Picture("login");
        foreach (var step in isNew ? NewPlayer.Steps() : LogIn(isSecond ? SeedAccounts.Friend : SeedAccounts.Ready, serverFolder))
            yield return step;
        yield return new("the island", static () =>
            RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.CITYULMORA }, 60);
        yield return new("the buttons of the world", static () =>
            CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true } && !CoreLoadingManager.ProgressScreenIsVisible);
        yield return new("others on the island", () => ActorBase.RegisteredNetworkAvatars.Count > 0);
        yield return Step.Frames(60);
        yield return Step.Picture("island");
        // The tours need things that new players don't own yet.
        if (isNew)
            yield break;
        var names = (onlyTour ?? "").Split(',');
        var tours = Tour.All.Where(tour => names.Any(name => IsCalled(tour, name)))
            .Where((_, place) => place % share.Of == share.Number - 1).OrderBy(static tour => tour.GoesToAnotherDay);
        foreach (var step in tours.SelectMany(static tour => tour is ProgressTour ? tour.Steps() : tour.Steps().Select(WithGifts)))
            yield return step;
    }

    private static bool IsCalled(Tour tour, string name) => tour.GetType().Name.StartsWith(name, StringComparison.OrdinalIgnoreCase);

    /// <summary>Refuses names of tours that don't exist. Otherwise a visit without any tour would seem to have gone well.</summary>
    internal static string? CheckNames(string? onlyTour)
    {
        foreach (string name in onlyTour?.Split(',') ?? [])
        {
            if (!Tour.All.Any(tour => IsCalled(tour, name)))
                throw new ArgumentException($"There is no tour \"{name}\", but {string.Join(", ", Tour.All.Select(NameOf).Order())}.");
        }
        return onlyTour;

        static string NameOf(Tour tour) => tour.GetType().Name.Replace(nameof(Tour), "");
    }

    /// <summary>What the visitor does brings new levels and tiers of the season at any time. The visitor opens these gifts first.</summary>
    internal static Step WithGifts(Step step) => step with
    {
        Done = () =>
        {
            if (!IsGiftOpen)
                return step.Done();
            if (KxButton.AcceptsClicks)
                Hand.Press($"{nameof(UI_Window_ItemPopup)}/ButtonA");
            return false;
        },
    };

    /// <summary>
    /// Only gifts are collected, and only if they haven't made way for a talk and aren't behind a question. The tours themselves close the popups
    /// about rewards of quests and things that they have bought.
    /// </summary>
    private static bool IsGiftOpen => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true } popup && popup.canvas!.Enabled
        && (!CoreWindowManager.IsPopupInFront || ReferenceEquals(CoreWindowManager.GetFocusedWindow(), popup))
        && popup.SceneObject.FindBelow("ButtonA")?.GetInChildren<Label>()?.Text is { } button
        && (button == LocalizationChartData.GetString(LocalizationDefDefines.GIFT_COLLECT)
            || button == LocalizationChartData.GetString(LocalizationDefDefines.GIFT_THANKS));

    private static IEnumerable<Step> LogIn(string email, string serverFolder)
    {
        foreach (var (field, text) in new[] { ("EmailField", email), ("PasswordField", SeedAccounts.PasswordOf(email, serverFolder)) })
        {
            yield return Step.Press($"{Login}/{field}");
            yield return Step.Frames(2);
            yield return Step.Do($"{field} to type into", () => Hand.Type(text));
            yield return Step.Frames(2);
        }
        yield return Step.Press($"{Login}/LoginButton");
        yield return new("the login", () => NetworkManager.IsLoggedIn && UserManager.Me is { ActiveAvatarLookItem: not null });
    }
}
