using System.Globalization;
using System.Reflection;

/// <summary>
/// Base of the small games that players play in the middle of a level. It leads through intro, play and results, and then removes
/// the game. A game overrides <see cref="ShowIntro"/>, <see cref="QuickGameUpdate"/> and <see cref="ShowResults"/>.
/// </summary>
public partial class QuickGamesBase : ManagedBehaviour, IOverWorld
{
    public enum EQuickGamesState { NONE = 0, INTRO = 1, PLAYING = 2, RESULTS = 3 }
    public enum EQuickGamesResults { NONE = 0, WIN = 1, SURVIVING = 2, LOSE = 3 }
    public enum EQuickGameRewardTier { NONE = 0, BRONZE = 1, SILVER = 2, GOLD = 3, PRIZE = 4, CONSOLATION_PRIZE = 5 }

    /// <summary>The distance of the game's own canvas from the camera. The canvases of the frame are nearer.</summary>
    private const float ElementsDistance = 100;

    /// <summary>The game that is being played.</summary>
    public static QuickGamesBase? instance;

    /// <summary>The name of the game, for the list of games and the frame.</summary>
    public LocalizedText title;

    /// <summary>The goal of the game, in one sentence.</summary>
    public LocalizedText inGameInstructionsText;

    /// <summary>The keys of the game, in words. {0} stands for the first of <see cref="controlKeys"/>.</summary>
    public LocalizedText controls;
    public List<Key> controlKeys = [];

    /// <summary>The gamepad buttons of the game, in words. Empty for games that are played with a <see cref="KeyPointer"/>.</summary>
    public LocalizedText padControls;

    /// <summary>How the game is played on a touch screen. If empty, players read <see cref="controls"/> there, too.</summary>
    public LocalizedText touchControls;

    /// <summary>Shows how the game is played, before it begins.</summary>
    public Sprite? howTo;

    /// <summary>Shown beside the number that counts in this game.</summary>
    public Sprite? scorePicture;

    /// <summary>The picture behind the game. It shows where the game is usually played.</summary>
    public Picture? scenery;

    /// <summary>The definition that names the game's template. The client sends this id to the server with the result.</summary>
    [ChartDef("BundleID", Needs = typeof(QuickGameDefComponent))] public string gameDefId = "";
    public QuickGamesHUD? quickGamesHUD;

    /// <summary>The canvas of the game itself.</summary>
    public SceneObject? HUDElements;

    /// <summary>The game's own music. Empty for the music of all small games.</summary>
    public TamselAudioInfo music = new();

    /// <summary>The time limit in seconds. Games that have one count it down themselves.</summary>
    public float timeToComplete = 5.9f;

    /// <summary>Seconds between the results and the end of the game.</summary>
    public float timeForResults = 2;
    public float timeForResultsGUI = 2;
    public bool autoDestroyOnGameOver = true;

    /// <summary>How likely the game begins when the player has gathered something at a place that names the game, in percent.</summary>
    public float chanceOfQuickGame;
    public List<WinIngredient> winIngredients = [];

    /// <summary>The world event that hears the result. -1 for none.</summary>
    public int worldEventId { get; set; } = -1;

    /// <summary>Whether the server gives likes for a win. Graphs that start a game decide that themselves.</summary>
    [Runtime] public bool giveReward = true;

    /// <summary>The player plays just for fun. A win brings no likes, but it counts for the tasks of the season.</summary>
    [Runtime] public bool isForFun;
    [Runtime] public float _currentTimeToComplete;
    [Runtime] protected QuickGamesHUD? _quickGamesHUD;

    public QuickGameReward GameReward { get; set; } = new();
    public EQuickGamesState QuickGamesState { get; set; }
    public EQuickGamesResults QuickGamesResults { get; set; }
    public EQuickGameRewardTier QuickGameRewardTier { get; set; }
    public Dictionary<string, object> QuickGameCustomResults { get; } = [];

    /// <summary>The time that the player sees, in whole seconds.</summary>
    public int DisplayTime { get; set; }

    /// <summary>
    /// What the player has found in the game: a bit for each of the game's prizes, which its definition lists. The server gives them
    /// after a win.
    /// </summary>
    public int Finds { get; set; }

    /// <summary>Whether the player has collected things, which are theirs even without a win. Some games only count points.</summary>
    internal bool KeepsCollected => (GameReward.embers > 0 || Finds != 0)
        && BundleIDChartData.GetDefComponentWithDefID<QuickGameDefComponent>(gameDefId, true) is { embers.Count: > 0 };

    /// <summary>What the player keeps of this game, however it ends: a piece for each thing, and another prize for the rare one.</summary>
    protected void Keep(int things, bool hasRare) => (GameReward.embers, Finds) = (things, hasRare ? 1 : 0);

    /// <summary>Starts the same game once more. Null if the player can't choose that.</summary>
    public Action? PlayAgain { get; set; }

    /// <summary>Set when the player has chosen to play once more after this game.</summary>
    public bool IsRepeated { get; set; }

    /// <summary>True if the player has just read the instructions. The game then begins without them.</summary>
    public bool StartsAtOnce { get; set; }

    /// <summary>The step of a graph that has started the game and waits for its result.</summary>
    public StartGameQGE? NodeActionStartGameQGE { get; set; }

    /// <summary>The place in the world whose challenge this game is, if it is one.</summary>
    public IQuickGameHost? WorldChallenge { get; set; }

    private BusyHold _busy;
    private TimeHold _time;

    /// <summary>True if the player has enough for a win, and only goes on for a better prize. Whoever closes the game then has won.</summary>
    public virtual bool HasReachedGoal => false;

    /// <summary>True if the player has ended the game before it was won.</summary>
    protected internal bool IsClosed { get; private set; }

    /// <summary>The keys or gamepad buttons of the game, named as on the player's own keyboard.</summary>
    public string Controls => string.Format(CultureInfo.InvariantCulture, KeyPointer.Choose(controls, padControls, touchControls),
        [.. controlKeys.Select(Keyboard.NameOf)]);

    public string Title => title.ToString() is { Length: > 0 } text ? text : SceneObject.Name;

    /// <summary>Gives the game another title in this place. The HUD shows the old one already.</summary>
    public void Rename(LocalizedText newTitle)
    {
        title = newTitle;
        _quickGamesHUD.OrNull()?.ShowTitle(Title);
    }

    protected override void UAwake()
    {
        base.UAwake();
        (Transform.Pose, Transform.WorldScale) = (Pose.Identity, Vector3.One);
        _currentTimeToComplete = timeToComplete;
        DisplayTime = (int)timeToComplete;
        if (quickGamesHUD.Exists())
        {
            _quickGamesHUD = quickGamesHUD.SceneObject.Copy(SceneObject, active: true).Get<QuickGamesHUD>()!;
            _quickGamesHUD.Init(this);
            if (HUDElements.Exists())
            {
                var canvas = HUDElements.Get<Canvas>()!;
                (canvas.Camera, canvas.PlaneDistance) = (_quickGamesHUD.quickGamesCamera, ElementsDistance);
                HUDElements.SetActive(true);
            }
        }
        GameReward = InitReward();
    }

    /// <summary>
    /// The game lies below the object that has started it. If that object moves or turns, the game's camera must not go with it:
    /// the pointer would no longer be where players see it.
    /// </summary>
    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (Transform.Pose != Pose.Identity)
            Transform.Pose = Pose.Identity;
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        instance = this;
        UI_Window_SystemNotifications.IsQuickGameRunning = true;
        _busy.Take();
    }

    protected override void MStart()
    {
        base.MStart();
        LoadSounds();
        QuickGamesState = EQuickGamesState.INTRO;
        StartRoutine(ShowIntro());
    }

    /// <summary>Loads the game's sounds while the player reads the instructions. Otherwise the first ones come too late.</summary>
    private void LoadSounds()
    {
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic))
            (field.GetValue(this) as TamselAudioInfo)?.Load(SceneObject);
    }

    protected override void MOnDisable()
    {
        if (ReferenceEquals(instance, this))
        {
            instance = null;
            UI_Window_SystemNotifications.IsQuickGameRunning = false;
        }
        _busy.Release();
        _time.Set(false);
        base.MOnDisable();
    }

    protected virtual QuickGameReward InitReward() => new(winIngredients);

    /// <summary>Begins the play. The game may have been closed during its own intro; then it stays closed.</summary>
    protected virtual IEnumerator ShowIntro()
    {
        if (QuickGamesState == EQuickGamesState.INTRO)
            QuickGamesState = EQuickGamesState.PLAYING;
        yield return null;
    }

    /// <summary>Ends the play. Set <see cref="QuickGamesResults"/> before. Further calls do nothing.</summary>
    public void QuickGameResults()
    {
        if (QuickGamesState == EQuickGamesState.RESULTS)
            return;
        QuickGamesState = EQuickGamesState.RESULTS;
        StartRoutine(ShowResults());
    }

    /// <summary>Ends the play with a result. A result that has been shown already stays.</summary>
    protected void EndWith(EQuickGamesResults result)
    {
        if (QuickGamesState == EQuickGamesState.RESULTS)
            return;
        QuickGamesResults = result;
        QuickGameResults();
    }

    /// <summary>Ends the game for a player who doesn't want to go on. A win that is certain already stays, and is paid.</summary>
    public virtual void Close()
    {
        // In its first frame, the game is still setting itself up.
        if (QuickGamesState is EQuickGamesState.NONE or EQuickGamesState.RESULTS)
            return;
        IsClosed = QuickGamesResults != EQuickGamesResults.WIN && !HasReachedGoal;
        QuickGamesResults = IsClosed ? EQuickGamesResults.LOSE : EQuickGamesResults.WIN;
        QuickGameResults();
    }

    /// <summary>Lets the frame say how the game has ended. Players who have closed the game know it.</summary>
    protected IEnumerator ShowEnd()
    {
        _quickGamesHUD.OrNull()?.Report();
        if (!IsClosed && _quickGamesHUD.Exists())
            yield return _quickGamesHUD.ShowEnd(timeForResultsGUI);
    }

    protected virtual IEnumerator ShowResults()
    {
        yield return Wait.Seconds(timeForResults);
        QuickGameOver();
    }

    public void QuickGameOver()
    {
        if (WorldChallenge is not null)
            WorldChallenge.QuickGameReturn();
        else
            NodeActionStartGameQGE?.QuickGameReturn(QuickGamesResults, QuickGameRewardTier, QuickGameCustomResults);
        if (IsRepeated)
            PlayAgain?.Invoke();
        if (autoDestroyOnGameOver)
            SceneObject.Destroy();
    }

    /// <summary>The point in the world under a point of the window.</summary>
    [NotYetUsed("For games that place things under the pointer themselves.")]
    public Vector3 ScreenToWorld(Vector3 screenPoint) =>
        _quickGamesHUD!.quickGamesCamera.ScreenToWorld(screenPoint);

    /// <summary>Where the pointer is, seen from the pivot of an element. It may be outside of the element.</summary>
    protected Vector2 PointerOn(Rect element) =>
        element.PointAt(Mouse.Position, _quickGamesHUD!.quickGamesCamera, out var local) ? local : Vector2.Zero;

    /// <summary>The point of an element's plane that lies under a point of the window. Zero if there is none.</summary>
    [NotYetUsed("For games on an element of the interface.")]
    public Vector3 ScreenPointToWorldPointInRectangle(Rect rectangle, Vector2 screenPoint) =>
        rectangle.PointAt(screenPoint, _quickGamesHUD!.quickGamesCamera, out var local) ? rectangle.ToWorld(new Vector3(local, 0)) : Vector3.Zero;
}
