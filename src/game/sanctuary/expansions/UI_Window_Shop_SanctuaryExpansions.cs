/// <summary>
/// The plan of the player's house. Here players buy rooms, enlarge them, and switch them on and off. Nothing happens before the whole
/// plan is applied.
/// </summary>
public class UI_Window_Shop_SanctuaryExpansions : FullScreenWindow
{
    // The first rooms of the upper floor and of the basement.
    private const int Upstairs = 6, Basement = 9;

    // A house with fewer rooms has no upper floor or basement yet.
    private const int FirstStageWithUpstairs = 5, FirstStageWithBasement = 8;

    [Authored] private UI_SanctuaryExpansionRoomControlPanel _controlPanel;
    [Authored] private UI_TabGroup _floorTabGroup;
    [Authored] private KxTextLabel _headerText;
    [Authored] private TamselButton _applyBtn;

    /// <summary>The rooms of each floor.</summary>
    [Authored] private List<SceneObject> _floorContainers = [];

    /// <summary>
    /// Holds only the buttons that are enabled now, which means those of the visible floor. The
    /// buttons add and remove themselves through SetButtonActive.
    /// </summary>
    private readonly List<UI_SanctuaryExpansionRoomButton> _activeRoomButtons = [];
    private UI_Stage_SanctuaryExpansionShopStage? _stage;
    /// <summary>
    /// Kept so that OnClose can deal with a stage that is still loading when the window closes.
    /// </summary>
    private Routine? _stageLoad;
    private int _currentRoomIndex;
    private int _currentFloorIndex;

    private static SanctuaryController? Home => SanctuaryController.instance;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Shop_SanctuaryExpansions>(static window => window.Setup());

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Shop_SanctuaryExpansions>(
        CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_SanctuaryExpansions>();

    protected override bool ClosesOnJourney => true;

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SanctuaryBuildStateChangedMessage>(_ => Refresh());
        // The stage reports itself once it has started. The opening animation waits for this
        // field, so without this listener the wait would not see the stage.
        this.Listen<UISanctuaryExpansionsShopLoadedStage>(message => _stage = message.stage);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _stageLoad = RoomManager.instance.OrFail().AddLevel(LevelDefDefines.UI_SANCTUARYEXPANSIONSSHOPSTAGE);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return UI_Stage.WaitFor(() => _stage.Exists());
        PlayOpenAnimation();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // A loaded stage is removed at once. One still loading is removed when it arrives, unless
        // the window is open or opening again by then and needs it.
        if (_stage.Exists())
            _stage.RemoveScene(LevelDefDefines.UI_SANCTUARYEXPANSIONSSHOPSTAGE);
        else
        {
            UI_Stage.RemoveOnceLoaded(LevelDefDefines.UI_SANCTUARYEXPANSIONSSHOPSTAGE, _stageLoad,
                static () => CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().OrNull() is { IsOpenOrOpening: true });
        }
        (_stage, _stageLoad) = (null, null);
    }

    public void Setup()
    {
        // Sets the apply button right away, since a plan kept from last time may still hold
        // changes. Choosing a room has to wait for the controller and the buttons, so that runs as
        // a routine.
        Refresh();
        StartRoutine(ShowFirstRoom());
    }

    /// <summary>Selects a room with which the player can do something.</summary>
    private IEnumerator ShowFirstRoom()
    {
        while (!Home.Exists())
            yield return null;
        var home = Home;
        // A room that can be added comes first: with expansionIdx at 2, that is room 3. Otherwise
        // it looks for a room that can be enlarged, and falls back to room 0 if it finds none.
        int room = home.CanAddRoom() ? home.expansionIdx + 1 : Enumerable.Range(0, home.purchasedRoomIdx).FirstOrDefault(home.CanUpgradeRoom);
        int floor = home.expansionIdx >= FirstStageWithBasement ? room < FirstStageWithBasement ? 0 : 2
            : home.expansionIdx >= FirstStageWithUpstairs ? room >= FirstStageWithUpstairs ? 1 : 0
            : 0;
        _floorTabGroup.Setup(floor, ShowFloor);
        // Buttons register only when they are enabled, so the list can still be empty just after
        // the floor is chosen.
        while (_activeRoomButtons.Count == 0)
            yield return null;
        // ShowFloor selects the first room of its floor. That selection stays unless the wanted
        // room has a button on the visible floor.
        if (_activeRoomButtons.Exists(button => button.roomIndex == room))
            SetRoomSelection(room);
    }

    /// <summary>Shows the rooms of a floor, and selects the first of them.</summary>
    public void ShowFloor(int inFloor)
    {
        // Wraps the tab number into the three floors: 0 is the main floor, 1 upstairs, 2 the
        // basement, and 3 would be the main floor again.
        _currentFloorIndex = inFloor % 3;
        // Must come before the selection below. Showing a container enables its buttons, which
        // then register, and the selection can find only registered ones.
        for (int i = 0; i < _floorContainers.Count; i++)
            _floorContainers[i].SetActive(i == _currentFloorIndex);
        var (name, room) = _currentFloorIndex switch
        {
            0 => (LocalizationDefDefines.EXPANSION_MAINFLOOR, 0),
            1 => (LocalizationDefDefines.EXPANSION_UPSTAIRS, Upstairs),
            _ => (LocalizationDefDefines.EXPANSION_BASEMENT, Basement),
        };
        _headerText.Text = LocalizationChartData.GetString(name);
        SetRoomSelection(room);
    }

    public void SetRoomSelection(int inRoomIndex)
    {
        _currentRoomIndex = inRoomIndex;
        // Goes through all visible buttons, not just the new one, so that the previous room loses
        // its highlight.
        foreach (var button in _activeRoomButtons)
            button.SetButtonSelected(button.roomIndex == inRoomIndex);
        // Find gives null when the room has no enabled button, and the panel then hides itself.
        _controlPanel.Setup(inRoomIndex, _activeRoomButtons.Find(button => button.roomIndex == inRoomIndex));
    }

    /// <summary>Buttons call this when they appear and disappear.</summary>
    public void SetButtonActive(UI_SanctuaryExpansionRoomButton inButton, bool inActive)
    {
        // A button that reports twice is listed once, so a single removal is enough to take it
        // out.
        if (inActive)
            _activeRoomButtons.AddIfAbsent(inButton);
        else
            _activeRoomButtons.Remove(inButton);
    }

    /// <summary>
    /// Updates the apply button only. The room buttons listen to the same message and redraw
    /// themselves. Without a controller there is nothing to apply, so the button is off.
    /// </summary>
    public void Refresh() => _applyBtn.Interactable = Home.OrNull()?.HasModifications() == true;

    public override void OnCloseButton() => BtnClicked_Close();

    /// <summary>Asks first if the player would lose a plan. The back button doesn't ask, because it keeps the plan for the next time.</summary>
    public void BtnClicked_Close() => AskToClose().FireAndForget();

    private async Task AskToClose()
    {
        // With an unchanged plan there is nothing to lose, so the window closes without a
        // question.
        if (Home.OrNull()?.HasModifications() == true)
        {
            if (!await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.EXPANSION_LEAVEMESSAGE),
                LocalizationChartData.GetString(LocalizationDefDefines.EXPANSION_LEAVE), prefersNo: true, isSettled: () => !this.Exists()))
                return;
            // The controller is looked up again, because it may have gone while the question was
            // open. Answering no returns before this line and leaves both the window and the plan
            // as they were.
            Home.OrNull()?.ClearModifications();
        }
        // The window may also have been closed during the wait, so it is closed only if it still
        // exists.
        if (this.Exists())
            Close(false);
    }

    [Callable]
    public void BtnClicked_Apply()
    {
        // Checks the plan itself as well as relying on the button state, so a click without
        // changes never opens the confirmation.
        if (Home.OrNull() is not { } home || !home.HasModifications())
            return;
        // The price is worked out now, but the callback runs only when the player answers. A no
        // changes nothing, and the plan can be edited further.
        UI_Window_ExpansionShopConfirmation.OpenWindow(CostOf(home), isSure =>
        {
            if (!isSure)
                return;
            // The job starts before the window goes. CloseWindow skips the question in AskToClose,
            // which would otherwise offer to discard the plan.
            Home.OrNull()?.SetSanctuaryJobStart();
            CloseWindow();
        });
    }

    /// <summary>What the player pays for the plan. Switching rooms on and off costs nothing.</summary>
    private static List<(BaseDef? Def, int Count)> CostOf(SanctuaryController home)
    {
        // Finds the first room whose enlargement is ordered, or -1 if there is none. The explicit
        // default matters: the usual 0 would look like an order for room 0.
        int enlarged = Enumerable.Range(0, home.modifiedEnlargedAreas.Count).FirstOrDefault(room => home.IsPurchasingRoomUpgrade(room), -1);
        var price = enlarged >= 0 ? home.GetUpgradeDef(enlarged)?.GetComponent<PurchaseableDefComponent>() : null;
        // A new room is priced only if no enlargement price was found, so the list holds one
        // price, never a sum. Indexes below 1 are no purchase: -1 means none is chosen.
        if (price is null && home.modifiedPurchaseExpansionIdx >= 1)
            price = home.GetExpansionDef(home.modifiedPurchaseExpansionIdx)?.GetComponent<PurchaseableDefComponent>();
        // With neither purchase the list is empty, and the confirmation appears without cost rows.
        return price is null ? [] : [.. price.Cost.Select(static cost => (BaseDef.GetDef(cost.itemDefID), cost.count))];
    }
}
