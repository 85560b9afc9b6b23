/// <summary>Lets players choose a plot and plant a seed there. Each plot has a marker that follows it on the screen.</summary>
public class UI_Window_SanctuaryGreenhouse : FullScreenWindow
{
    private const float SlideSeconds = 0.25f;

    [Authored] private UI_SanctuaryGreenhousePlot _plotUITemplate;
    [Authored] private Transform _plotUIParent;
    [Authored] private Rect _body;
    [Authored] private AlphaGroup _seedSelectionGroup;
    [Authored] private Rect _seedListRect;
    [Authored] private UI_LazyItemList_SeedSelection _seedItemList;

    public UI_SanctuaryGreenhousePlot? SelectedPlot { get; private set; }

    /// <summary>Players can leave their home while the window is open. Without the beds, it has nothing to show.</summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<SanctuaryExitMessage>(static _ =>
        CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull()?.DoNextFrame(CloseWindow));

    /// <param name="inPlots">The plots in which one can plant.</param>
    /// <param name="inPoint">The place from which the player sees them. Without one, the view stays as it is.</param>
    public static void OpenWindow(List<SanctuaryGreenHousePlot> inPlots, SanctuaryGreenHouseCameraInteractable? inPoint = null) =>
        CoreWindowManager.OpenWindow<UI_Window_SanctuaryGreenhouse>(window =>
        {
            window.Setup(inPlots);
            // The player may have left the home while the window was loading.
            if (inPlots.Exists(static plot => plot.Exists()))
                inPoint.OrNull()?.ShowBeds();
            else
                window.DoNextFrame(CloseWindow);
        });

    public static void QueueWindow(List<SanctuaryGreenHousePlot> inPlots) =>
        CoreWindowManager.QueueWindow<UI_Window_SanctuaryGreenhouse>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inPlots));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SanctuaryGreenhouse>();

    public void Setup(List<SanctuaryGreenHousePlot> inPlots)
    {
        RequestSeeds().FireAndForget();
        foreach (var plot in inPlots)
            _plotUITemplate.SceneObject.Copy(_plotUIParent.SceneObject, active: true).Get<UI_SanctuaryGreenhousePlot>()!.Setup(this, plot);
        ShowSeeds(false, 0);
    }

    /// <summary>The login doesn't ask for seeds. So those that come only now are not new.</summary>
    private static async Task RequestSeeds()
    {
        if (UserManager.Me?.Inventory is not { } inventory)
            return;
        var known = inventory.GetAllOfType(ItemType.Seed).ToHashSet();
        await InventoryXtHandler.RequestItemsOfCategory(ItemType.Seed);
        foreach (var seed in inventory.GetAllOfType(ItemType.Seed).Where(seed => !known.Contains(seed)).ToList())
            seed.MarkAsRead();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull()?.EnableCamera(null);
    }

    /// <summary>Selects a plot, or ends the selection if it was selected already.</summary>
    public void TogglePlotSelection(UI_SanctuaryGreenhousePlot? inPlot)
    {
        var before = SelectedPlot;
        before.OrNull()?.SetSelected(false);
        SelectedPlot = ReferenceEquals(before, inPlot) ? null : inPlot;
        SelectedPlot.OrNull()?.SetSelected(true);
        ShowSeeds(SelectedPlot.Exists(), SlideSeconds);
    }

    [Callable]
    public void BtnClicked_DeselectPlot() => TogglePlotSelection(null);

    /// <summary>Slides the list of seeds in or out. The rest of the window makes room for it.</summary>
    private void ShowSeeds(bool show, float seconds)
    {
        float width = _seedListRect.Width, shift = show ? -width : 0;
        Tweens.Kill(_body);
        Tweens.Run(_body.AnchoredPosition.X, shift, seconds, x =>
        {
            _body.AnchoredPosition = _body.AnchoredPosition with { X = x };
            _seedListRect.AnchoredPosition = _seedListRect.AnchoredPosition with { X = width + x };
        }, _body);
        Tweens.Kill(_seedSelectionGroup);
        _seedSelectionGroup.TweenAlpha(show ? 1 : 0, seconds);
        // Keys that were among the seeds go back to the plots.
        if (!show && Focus.Selected.OrNull()?.IsBelowOrSame(_seedListRect.SceneObject) == true)
            Focus.Select(FindFirstControl(_plotUIParent.SceneObject));
        _seedSelectionGroup.BlocksPointer = _seedSelectionGroup.Interactable = show;
        if (show)
            _seedItemList.Setup([.. SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull()?.PlantedSeeds ?? []]);
        else
            _seedItemList.ClearList();
    }
}

/// <summary>The marker of a plot. Players press it to plant there.</summary>
public class UI_SanctuaryGreenhousePlot : ManagedBehaviour
{
    private const float FadeSeconds = 0.25f;

    [Authored] private TamselButton _selectBtn;
    [Authored] private AlphaGroup _selectedGroup;
    [Authored] private AlphaGroup _emptyGroup;

    /// <summary>Shows how long the plant still needs.</summary>
    [Authored] private KxTextLabel _timeText;

    private SanctuaryGreenHousePlot? _plot;
    private UI_Window_SanctuaryGreenhouse? _window;
    private bool _isSelected;
    private long _shownSeconds = -1;

    public SanctuaryGreenHousePlot? Plot => _plot.OrNull();

    public void Setup(UI_Window_SanctuaryGreenhouse inWindow, SanctuaryGreenHousePlot inPlot)
    {
        (_window, _plot) = (inWindow, inPlot);
        inPlot.OnPlanted += Refresh;
        inPlot.OnMatured += Refresh;
        inPlot.OnHarvested += Refresh;
        SceneObject.SetActive(true);
        Refresh(true);
    }

    protected override void MOnDestroy()
    {
        if (_plot.Exists())
        {
            _plot.OnPlanted -= Refresh;
            _plot.OnMatured -= Refresh;
            _plot.OnHarvested -= Refresh;
        }
        base.MOnDestroy();
    }

    private void Refresh() => Refresh(false);

    public void Refresh(bool inFromSetup)
    {
        if (!_plot.Exists())
            return;
        bool isFree = _plot.CanPlant();
        _selectBtn.Interactable = isFree;
        if (_isSelected && !isFree)
            _window.OrNull()?.TogglePlotSelection(this);
        Fade(_emptyGroup, isFree, inFromSetup ? 0 : FadeSeconds);
    }

    private static void Fade(AlphaGroup group, bool show, float seconds)
    {
        Tweens.Kill(group);
        group.TweenAlpha(show ? 1 : 0, seconds);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        var camera = PlayerCamera.instance.OrNull()?.CachedCamera;
        var canvas = SceneObject.GetInParents<Canvas>(inactive: true).OrNull()?.Outermost;
        if (!_plot.Exists() || !camera.Exists() || !canvas.Exists())
            return;
        var point = camera.WorldToScreen(_plot.Transform.Position);
        var rect = (Rect)Transform;
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        rect.AnchoredPosition = new Vector2(point.X, point.Y) / canvas.ScaleFactor;
        ShowTime((long)Math.Ceiling(_plot.CanHarvest() ? -1 : _plot.GetSecondsRemaining()));
    }

    private void ShowTime(long seconds)
    {
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _timeText.Text = seconds < 0 ? "" : $"{NumberText.Write(seconds)} s";
    }

    public void SetSelected(bool inSelected)
    {
        Fade(_selectedGroup, inSelected, FadeSeconds);
        _isSelected = inSelected;
    }

    [Callable]
    public void BtnClicked_SelectPlot() => _window.OrNull()?.TogglePlotSelection(this);
}
