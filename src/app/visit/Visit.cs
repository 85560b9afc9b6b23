using Tamsel.Engine;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>How the scripted player gets into the running game. What they do there stands in a <see cref="Tour"/> for each feature.</summary>
internal static class Visit
{
    private const string Login = nameof(UI_Window_Login);

    /// <param name="serverFolder">Holds the passwords of the accounts that every server has.</param>
    /// <param name="isSecond">Another program runs the server: most likely its player is in the world already.</param>
    /// <param name="isNew">They have no account yet.</param>
    /// <param name="onlyTour">The beginning of a tour's name; none for all.</param>
    internal static IEnumerable<Step> Steps(string serverFolder, bool isSecond, bool isNew, string? onlyTour)
    {
        Tour.ServerFolder = serverFolder;
        yield return new("the core", () => Core.Loaded);
        yield return new("the login window", () => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true });
        yield return Step.Picture("login");
        foreach (var step in isNew ? NewPlayer.Steps(serverFolder) : LogIn(isSecond ? SeedAccounts.Friend : SeedAccounts.Ready, serverFolder))
            yield return step;
        yield return new("the island", () => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.CITYULMORA }, 60);
        yield return new("the buttons of the world", () => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true } && !CoreLoadingManager.ProgressScreenIsVisible);
        yield return new("others on the island", () => ActorBase.RegisteredNetworkAvatars.Count > 0);
        yield return Step.Frames(60);
        yield return Step.Picture("island");
        // There is not much in their bag yet.
        if (isNew)
            yield break;
        foreach (var step in Tour.All.Where(tour => tour.GetType().Name.StartsWith(onlyTour ?? "", StringComparison.OrdinalIgnoreCase)).SelectMany(static tour => tour.Steps()))
            yield return step;
    }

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
