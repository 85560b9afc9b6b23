/// <summary>The stage on which a window shows an item. Each window has its own, or shares that of the window behind it.</summary>
public sealed class ItemStage
{
    private const string Level = LevelDefDefines.UI_3DITEMSTAGE;

    /// <summary>The last window that has asked for a stage. It may wait for one that began to load for another window.</summary>
    [CoreResetTarget] private static UI_Window? _latest;

    private readonly UI_Window _window;
    private readonly UI_StageSubjectPositioner _positioner;
    private readonly Action? _ready;
    private readonly Item? _first;
    private Routine? _load;
    private bool _isReady;

    /// <param name="window">The window with the stage.</param>
    /// <param name="positioner">Turns what is on the stage.</param>
    /// <param name="ready">Called when the stage shows its first item.</param>
    /// <param name="first">The first item. Null for an empty stage.</param>
    private ItemStage(UI_Window window, UI_StageSubjectPositioner positioner, Action? ready, Item? first) =>
        (_window, _positioner, _ready, _first) = (window, positioner, ready, first);

    /// <summary>Null until the stage has loaded.</summary>
    public UI_Stage_3DItem? Stage { get; private set; }

    /// <summary>False if the stage belongs to another window.</summary>
    public bool IsOwn => _load is not null;

    public static ItemStage Load(UI_Window window, UI_StageSubjectPositioner positioner, Action ready, Item? first = null)
    {
        var made = Expect(window, positioner, ready, first);
        _latest = window;
        made._load = RoomManager.instance.OrFail().AddLevel(Level);
        return made;
    }

    /// <summary>For windows that load and remove the stage themselves.</summary>
    public static ItemStage Expect(UI_Window window, UI_StageSubjectPositioner positioner, Action ready, Item? first = null)
    {
        var made = new ItemStage(window, positioner, ready, first);
        CoreMessageManager.AddListener<UI3DItemStageLoadedMessage>(made.OnLoaded);
        CoreMessageManager.AddListener<UI3DItemStageInitializedMessage>(made.OnInitialized);
        return made;
    }

    /// <summary>Uses the stage of the window behind this one.</summary>
    public static ItemStage Share(UI_Window window, UI_StageSubjectPositioner positioner, UI_Stage_3DItem stage)
    {
        var made = new ItemStage(window, positioner, null, null) { Stage = stage, _isReady = true };
        made.Place(stage);
        return made;
    }

    /// <summary>Ends when the stage shows its first item. After some seconds, the window has to do without a stage.</summary>
    public IEnumerator WaitUntilReady() => UI_Stage.WaitFor(() => _isReady);

    /// <summary>Must be called when the window closes. A stage that is still loading is removed as soon as it has loaded.</summary>
    public void Leave()
    {
        CoreMessageManager.RemoveListener<UI3DItemStageLoadedMessage>(OnLoaded);
        CoreMessageManager.RemoveListener<UI3DItemStageInitializedMessage>(OnInitialized);
        if (!IsOwn)
            return;
        if (Stage.Exists())
            Stage.RemoveScene(Level);
        else
            UI_Stage.RemoveOnceLoaded(Level, _load, static () => _latest.OrNull() is { IsOpenOrOpening: true });
    }

    private void OnLoaded(UI3DItemStageLoadedMessage message)
    {
        if (Stage.Exists())
            return;
        Stage = message.stage;
        Stage.Setup(_first);
    }

    private void OnInitialized(UI3DItemStageInitializedMessage message)
    {
        _isReady = true;
        Place(message.stage);
        _ready?.Invoke();
    }

    private void Place(UI_Stage_3DItem stage) => _positioner.Setup(_window.canvas.OrNull()?.Outermost.Camera, stage);
}
