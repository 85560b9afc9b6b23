/// <summary>The news board: a page for each kind of notice.</summary>
public class UI_Window_Decrees : UI_Window
{
    private const string SavedDecrees = "saveddecree";

    /// <summary>The templates of the notices: one for each layout, in the order of <see cref="DecreeItem.DecreeLayoutType"/>.</summary>
    [Authored] private List<UI_DecreeItem> _decreeItemTemplates = [];

    /// <summary>One for each category, in the order of <see cref="DecreeItem.DecreeCategory"/>.</summary>
    [Authored] private List<Rect> _decreeCategoryParents = [];
    [Authored] private KxTextLabel _categoryHeaderText;
    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>The board waits for its moment. The player may come back to the island meanwhile, which asks for it again.</summary>
    [CoreResetTarget] private static bool _isQueued;

    /// <summary>What the board shows when it opens by itself. Otherwise it has to ask first, and would be empty for a moment.</summary>
    private ListDecreesResponse? _known;

    private static readonly string[] _headers =
        [LocalizationDefDefines.DECREE_FRONTPAGE, LocalizationDefDefines.DECREE_EVENTS, LocalizationDefDefines.DECREE_CHECKITOUT];

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Decrees>(static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Decrees>();

    /// <summary>Opens the board as soon as the player has a moment.</summary>
    /// <param name="known">What is on it, if the caller knows.</param>
    /// <param name="seen">Called once it is open.</param>
    /// <param name="isPlace">Whether the player may be shown news now.</param>
    public static void QueueWindow(ListDecreesResponse? known = null, Action? seen = null, Func<bool>? isPlace = null) =>
        CalmMoment.Open<UI_Window_Decrees>(window =>
        {
            window.Setup();
            window._known = known;
            window.OnOpenCompleteEvent.Add(_ => seen?.Invoke());
        }, isPlace);

    /// <summary>Opens the board as soon as the player has a moment, if something on it is new to them.</summary>
    public static async Task QueueWindowIfChanged(Func<bool>? isPlace = null)
    {
        var decrees = await DecreeSrvHandler.RequestDecrees();
        if (Core.IsResetting || UserManager.Me is null || _isQueued)
            return;
        string now = string.Concat(decrees.items.Select(static decree => $"{decree.decreeCategory}|{decree.decreeLayoutType}|"
            + $"{decree.headerLocalizationDefId}|{decree.imageDefId}|{decree.messageLocalizationDefId}"));
        if (now == LocalSaveManager.instance.GetString(SavedDecrees, true))
            return;
        // An empty board is no news.
        if (now.Length == 0)
        {
            LocalSaveManager.instance.SetString(SavedDecrees, now, true);
            return;
        }
        _isQueued = true;
        QueueWindow(decrees, () =>
        {
            LocalSaveManager.instance.SetString(SavedDecrees, now, true);
            _isQueued = false;
        }, isPlace);
    }

    public void Setup() => SceneObject.MoveLast();

    public override void OnOpen()
    {
        base.OnOpen();
        _tabGroup.Setup(0, OnTabSelected);
        SpawnDecrees().FireAndForget();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        DespawnDecrees();
    }

    public void OnTabSelected(int inTabIndex)
    {
        if (_headers.ElementAtOrDefault(inTabIndex) is { } header)
            _categoryHeaderText.Text = LocalizationChartData.GetString(header);
    }

    public async Task SpawnDecrees()
    {
        var decrees = _known ?? await DecreeSrvHandler.RequestDecrees();
        if (!this.Exists() || !IsOpenOrOpening)
            return;
        // The window may have been closed and opened again meanwhile.
        DespawnDecrees();
        foreach (var decree in decrees.items)
            SpawnDecree(decree);
    }

    public void SpawnDecree(DecreeItem inDecreeItem)
    {
        var parent = _decreeCategoryParents.ElementAtOrDefault((int)inDecreeItem.decreeCategory);
        var template = _decreeItemTemplates.ElementAtOrDefault((int)inDecreeItem.decreeLayoutType);
        if (!parent.Exists() || !template.Exists())
            return;
        var made = template.SceneObject.Copy(parent.SceneObject, active: false);
        made.Get<UI_DecreeItem>()!.Setup(inDecreeItem);
        made.SetActive(true);
    }

    public void DespawnDecrees()
    {
        var shown = _decreeCategoryParents.SelectMany(static parent => parent.SceneObject.Children).Where(static child => child.ActiveSelf);
        foreach (var decree in shown.ToArray())
            decree.Destroy();
    }
}

/// <summary>A notice on the board.</summary>
public class UI_DecreeItem : BehaviourBase
{
    [Authored] private KxTextLabel? _headerText;
    [Authored] private KxTextLabel? _messageText;
    [Authored] private KxImage? _image;

    public void Setup(DecreeItem inDecreeItem)
    {
        Show(_headerText, inDecreeItem.headerLocalizationDefId);
        Show(_messageText, inDecreeItem.messageLocalizationDefId);
        if (_image.Exists() && BaseDef.isValidDefID(inDecreeItem.imageDefId))
            CoreSharedUtils.SetIconUsingImageComponentDefID(inDecreeItem.imageDefId, _image);
    }

    private static void Show(KxTextLabel? label, string text)
    {
        if (label.Exists() && BaseDef.isValidDefID(text))
            label.Text = LocalizationChartData.GetString(text);
    }
}
