public partial class QuickGamesBase
{
    /// <summary>A game that hasn't been loaded after so many seconds no longer keeps players from starting another.</summary>
    private const double LongestLoad = 20;

    private static double _loadsUntil;

    /// <summary>Loads a game and starts it as a child of something in the world. Does nothing if a game is already on its way.</summary>
    /// <param name="bundleDefId">The definition that names the game's template.</param>
    /// <param name="place">What offers the game. If it is gone when the game has been loaded, the game doesn't start.</param>
    /// <param name="pays">Whether the server gives a prize for a win.</param>
    /// <param name="started">Called with the game before its first frame.</param>
    public static void Start(string bundleDefId, SceneObject place, bool pays, Action<QuickGamesBase>? started = null)
    {
        if (instance.Exists() || Clock.UnscaledTime < _loadsUntil)
            return;
        _loadsUntil = Clock.UnscaledTime + LongestLoad;
        Load(bundleDefId, place, pays, started, isRepeated: false);
    }

    private static void Load(string bundleDefId, SceneObject place, bool pays, Action<QuickGamesBase>? started, bool isRepeated)
    {
        string bundle = BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleDefId, true)!.BundleID;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(bundle, null, null, true, copy =>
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
