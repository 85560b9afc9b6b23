/// <summary>Shows the map of all lands on the whole screen. Players choose on it where they want to go.</summary>
public class UI_Window_QuickTravel : UI_Window
{
    [Authored] private SceneObject _backButton;
    [Authored] private Widget _homeButton;

    /// <summary>
    /// Null until the stage's message arrives, and again after closing. Null therefore means that
    /// there are no lands to show or to step back through yet.
    /// </summary>
    private UI_WorldMapStage? _stage;
    /// <summary>
    /// Kept so that closing can still deal with a stage whose load has not yet reported back.
    /// </summary>
    private Routine? _stageLoad;
    /// <summary>
    /// True between the hold and its release, so that each is sent once even if opening or closing
    /// runs twice.
    /// </summary>
    private bool _holdsInput;
    private string _landDefId = "", _placeId = "";

    public static bool IsInstantiatedAndOpen => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpenOrOpening: true };

    [Callable]
    public static void OpenWindow() => OpenWindow("", "");

    /// <param name="landDefId">The land whose places are shown first. Empty for the whole world.</param>
    /// <param name="placeId">The place in it that the player looks for. Empty for none.</param>
    public static void OpenWindow(string landDefId, string placeId)
    {
        // A call while the window is open or opening is dropped, and the land and place shown stay
        // as they were.
        if (!IsInstantiatedAndOpen)
            CoreWindowManager.OpenWindow<UI_Window_QuickTravel>(window => (window._landDefId, window._placeId) = (landDefId, placeId));
    }

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_QuickTravel>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_QuickTravel>();

    public override void OnOpen()
    {
        if (!_holdsInput)
            HoldInput(true);
        // Listens before the load starts, so that the stage's message can't be missed.
        CoreMessageManager.AddListener<UIWorldMapStageLoadedMessage>(OnStageLoaded);
        _backButton.SetActive(false);
        _stageLoad = RoomManager.instance.OrFail().AddLevel(LevelDefDefines.UI_WORLDMAPSTAGE);
        base.OnOpen();
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceLandsAreThere());

    private IEnumerator OpenOnceLandsAreThere()
    {
        // A missing stage fails the pattern too, so this waits both for the stage to arrive and
        // for its lands.
        yield return StartRoutine(UI_Stage.WaitFor(() => _stage.OrNull() is { ShowsLands: true }));
        var playersLand = _stage.OrNull()?.ConnectKeysWith(_homeButton);
        // The land asked for gets the first selection. If ShowLand returns nothing, the selection
        // falls back to what ConnectKeysWith returned.
        _selectOnFocus = _stage.OrNull()?.ShowLand(_landDefId, _placeId).OrNull() ?? playersLand;
        PlayOpenAnimation();
    }

    private void OnStageLoaded(UIWorldMapStageLoadedMessage message)
    {
        _stage = message.stage;
        // The button hides only while the root is selected, where there is no land to step back
        // from.
        _stage.OnLevelButtonSelected += button => _backButton.OrNull()?.SetActive(!ReferenceEquals(button, message.stage.RootButton));
    }

    public override void OnBackButton() => BtnClicked_Back();

    [Callable]
    public void BtnClicked_Back()
    {
        // Before the stage has arrived, back closes the window, so a slow load can't trap the
        // player.
        if (_stage.Exists())
            _stage.BtnClicked_Back();
        else
            Close();
    }

    /// <summary>Takes the player home.</summary>
    [Callable] public void BtnClicked_Sanctuary() => SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        CoreMessageManager.RemoveListener<UIWorldMapStageLoadedMessage>(OnStageLoaded);
        if (_holdsInput)
            HoldInput(false);
        if (_stage.Exists())
            _stage.RemoveScene(LevelDefDefines.UI_WORLDMAPSTAGE);
        else
            UI_Stage.RemoveOnceLoaded(LevelDefDefines.UI_WORLDMAPSTAGE, _stageLoad, static () => IsInstantiatedAndOpen);
        // Cleared last, because the branches above read it. A stage left here could end the wait
        // of the next opening too early.
        _stage = null;
    }

    private void HoldInput(bool holds)
    {
        _holdsInput = holds;
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(holds, false));
        CoreMessageManager.SendMessage(new HideHUDCommand(holds));
        CoreMessageManager.SendMessage(new HideNamebarsCommand(holds));
    }
}
