public partial class QuickGamesBase
{
    /// <summary>A game that hasn't been loaded after this many seconds no longer keeps players from starting another.</summary>
    private const double LongestLoad = 20;

    [CoreResetTarget] private static double _loadsUntil;

    /// <summary>Whether the game that the player has just chosen is still loading.</summary>
    public static bool IsLoading => Clock.UnscaledTime < _loadsUntil;

    /// <summary>Loads a game and starts it as a child of something in the world. Does nothing if a game is already on its way.</summary>
    /// <param name="bundleDefId">The definition that names the game's template.</param>
    /// <param name="place">What offers the game. If it is gone when the game has been loaded, the game doesn't start.</param>
    /// <param name="pays">Whether the server gives a prize for a win.</param>
    /// <param name="started">Called with the game before its first frame.</param>
    public static void Start(string bundleDefId, SceneObject place, bool pays, Action<QuickGamesBase>? started = null)
    {
        if (instance.Exists() || IsLoading)
            return;
        Load(bundleDefId, place, pays, started, isRepeated: false);
    }

    /// <summary>Starts a game as often as its <see cref="chanceOfQuickGame"/> says.</summary>
    /// <inheritdoc cref="Start"/>
    public static void StartByChance(string bundleDefId, SceneObject place) =>
        CoreBundleManager2.LoadBundledAsset<SceneObject>(BundleOf(bundleDefId), place, template =>
        {
            if (Rng.Range(0f, 100f) < template.Get<QuickGamesBase>()!.chanceOfQuickGame)
                Start(bundleDefId, place, pays: true);
        });

    private static string BundleOf(string defId) => BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(defId, true)!.BundleID;

    private static void Load(string bundleDefId, SceneObject place, bool pays, Action<QuickGamesBase>? started, bool isRepeated)
    {
        _loadsUntil = Clock.UnscaledTime + LongestLoad;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(BundleOf(bundleDefId), null, null, true, copy =>
        {
            _loadsUntil = 0;
            if (!place.Exists())
            {
                copy.Destroy();
                return;
            }
            copy.SetParent(place);
            var game = copy.Get<QuickGamesBase>()!;
            (game.giveReward, game.StartsAtOnce) = (pays, isRepeated);
            game.PlayAgain = () => Load(bundleDefId, place, pays, started, isRepeated: true);
            started?.Invoke(game);
        });
    }
}
