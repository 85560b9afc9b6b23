/// <summary>
/// Starts a quick game and waits until it is over. Its result is then in the variables "gameResults" and "gameRewardTier", and what
/// else the game reports in variables of their own.
/// </summary>
public class StartGameQGE : ActionTask
{
    /// <summary>The name of the variable with the result.</summary>
    public const string Results = "gameResults";

    private const string RewardTier = "gameRewardTier";

    [ChartDef("BundleID")] public string quickGameBundleId = "";

    /// <summary>What the game is called here, and the picture behind it. Empty for those of the game itself.</summary>
    public LocalizedText title;
    public Sprite? scenery;

    private QuickGamesBase? _quickGame;
    private int _loads;

    public override string Info => quickGameBundleId.Length == 0 ? "Game Missing (No bundle def id)!"
        : FindBundle(quickGameBundleId) is { } bundle ? $"Game: {bundle}"
        : $"Game Missing! Could not find game with bundle Id: {quickGameBundleId}";

    private static string? FindBundle(string defId) => BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(defId, false)?.BundleID;

    protected override void OnExecute()
    {
        if (quickGameBundleId.Length == 0)
        {
            Fail("names no quick game: set quickGameBundleId.");
            return;
        }
        if (FindBundle(quickGameBundleId) is not { Length: > 0 } bundle)
        {
            Fail($"found no bundle def component for the def id {quickGameBundleId}.");
            return;
        }
        int load = ++_loads;
        StartRoutine(Load(bundle, load));
    }

    private IEnumerator Load(string bundle, int load)
    {
        bool isLoaded = false;
        yield return CoreBundleManager2.InstantiateBundledAssetAndWait<SceneObject>(bundle, null, null, true, instance =>
        {
            isLoaded = true;
            Receive(instance, load);
        });
        if (!isLoaded && Status == GraphStatus.Running && load == _loads)
            Fail($"could not load the game of {quickGameBundleId}.");
    }

    /// <summary>The graph goes on without a result. That of an earlier game must not count once more.</summary>
    private void Fail(string problem)
    {
        Dbg.LogError($"{GetType().Name} of {Owner.Path} {problem}");
        ClearResults();
        EndAction();
    }

    private void ClearResults()
    {
        Variables.Set(Results, QuickGamesBase.EQuickGamesResults.NONE);
        Variables.Set(RewardTier, QuickGamesBase.EQuickGameRewardTier.NONE);
    }

    /// <summary>Players can start the graph anew while its game loads. Only the game of the last start is played then.</summary>
    private void Receive(SceneObject instance, int load)
    {
        if (Status != GraphStatus.Running || load != _loads)
            instance.Destroy();
        else if (instance.GetInChildren<QuickGamesBase>(inactive: true) is { } game)
            InitializeQuickGame(game);
        else
        {
            instance.Destroy();
            Fail($"found no quick game in the bundle of {quickGameBundleId}.");
        }
    }

    /// <summary>Prepares the game. Called before its first frame.</summary>
    protected virtual void InitializeQuickGame(QuickGamesBase game)
    {
        game.SceneObject.SetParent(AgentObject);
        _quickGame = game;
        // The graph decides what a win brings. It still counts for the season.
        (game.giveReward, game.isForFun) = (false, true);
        if (title.ToString() is { Length: > 0 })
            game.Rename(title);
        if (scenery.Exists() && game.scenery.Exists())
        {
            game.scenery.Sprite = scenery;
            // The game's usual scenery can have parts of its own, such as a light. They would float in front of the new scenery.
            foreach (var part in game.scenery.SceneObject.Children.ToList())
                part.Destroy();
        }
        game.NodeActionStartGameQGE = this;
        ClearResults();
    }

    /// <summary>The variables of the object that runs the graph.</summary>
    protected Blackboard Variables => AgentObject.GetOrAdd<Blackboard>();

    public void QuickGameReturn(
        QuickGamesBase.EQuickGamesResults results, QuickGamesBase.EQuickGameRewardTier rewardTier, Dictionary<string, object> customResults)
    {
        Variables.Set(Results, results);
        Variables.Set(RewardTier, rewardTier);
        foreach (var (name, value) in customResults)
            Variables.Set(name, value);
        _quickGame = null;
        EndAction();
    }

    /// <summary>A graph that is stopped takes its game away with it.</summary>
    protected override void OnStop()
    {
        _quickGame.OrNull()?.SceneObject.Destroy();
        _quickGame = null;
    }
}
