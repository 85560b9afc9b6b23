/// <summary>The player's sketches, and a thought bubble. The right sketches together in the bubble solve a riddle.</summary>
public class UI_Window_Inspirations : FullScreenWindow
{
    private const int MostInspirations = 3, LeastInspirations = 2;

    [Authored] private UI_InspirationThoughtBubble _thoughtBubble;
    [Authored] private UI_LazyItemList_Inspiration _itemList;
    [Authored] private TamselButton _combineButton;
    [Authored] private TamselAudioInfo _successAudioInfo = new();
    [Authored] private TamselAudioInfo _failureAudioInfo = new();

    /// <summary>One sound for each place in the bubble.</summary>
    [Authored] private TamselAudioInfo[] _addInspirationSounds = [];
    [Authored] private TamselAudioInfo _removeInspirationSound = new();

    [Authored] private UI_RiddleList _riddles;

    /// <summary>Says what is in the bubble, or what to do with it.</summary>
    [Authored] private KxTextLabel _hintText;

    /// <summary>
    /// The sketches in the bubble, in the order in which they were added. The bubble only mirrors
    /// this list, so change both together through AddInspiration and RemoveInspiration.
    /// </summary>
    private readonly List<InspirationItemComponent> _inspirations = [];
    /// <summary>
    /// A copy of the solved riddles, not a live view: SetupEnigmaList reads it anew from the
    /// inventory, and EmptyBubble adds a riddle that was just solved.
    /// </summary>
    private List<EnigmaDefComponent> _enigmasInInventory = [];
    private EnigmaDefComponent? _currentEnigmaResult;
    /// <summary>
    /// Set while a request and its animation run. Meanwhile the player can't add or remove sketches
    /// or start another try.
    /// </summary>
    private bool _isCombining;

    public event Action<InspirationItemComponent>? OnInspirationAdded;
    public event Action<InspirationItemComponent>? OnInspirationRemoved;

    protected override bool ClosesOnJourney => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Inspirations>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Inspirations>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Inspirations>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<InventoryItemAddedEvent>(added =>
        {
            // AddNew refuses other items and sketches already listed. A first sketch has to
            // replace the hint that there are none, hence the refresh.
            if (_itemList.AddNew(added.Item))
                RefreshCombinationResult();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // Must come before the refresh, which searches this list.
        SetupEnigmaList();
        RefreshCombinationResult();
    }

    public void SetupEnigmaList() => _enigmasInInventory = [.. (UserManager.Me?.Inventory.GetAllWithComponentAs<EnigmaItemComponent>() ?? [])
        .Select(static enigma => enigma.EnigmaDefComponent).OfType<EnigmaDefComponent>()];

    public bool InspirationIsAdded(InspirationItemComponent inInspiration) => _inspirations.Contains(inInspiration);

    public void AddInspiration(InspirationItemComponent inInspiration)
    {
        if (_isCombining || InspirationIsAdded(inInspiration) || _inspirations.Count == MostInspirations)
            return;
        // Played before the sketch joins the list, so the count is the index of its place: the
        // first sketch plays sound 0. If there is no sound for a place, it stays silent.
        _addInspirationSounds.ElementAtOrDefault(_inspirations.Count)?.Play(SceneObject);
        _inspirations.Add(inInspiration);
        _thoughtBubble.AddInspiration(inInspiration);
        // Raised after the list has changed, because the rows answer it by asking
        // InspirationIsAdded.
        OnInspirationAdded?.Invoke(inInspiration);
        RefreshCombinationResult();
    }

    /// <summary>Takes a sketch out of the bubble because the player wants it.</summary>
    public void RemoveInspiration(InspirationItemComponent inInspiration)
    {
        if (!_isCombining)
            RemoveInspiration(inInspiration, true);
    }

    /// <summary>
    /// Doesn't check _isCombining, unlike the overload for the player. A sketch that isn't in the
    /// bubble changes nothing and raises no event.
    /// </summary>
    public void RemoveInspiration(InspirationItemComponent inInspiration, bool inPlaySound)
    {
        if (!_inspirations.Remove(inInspiration))
            return;
        if (inPlaySound)
            _removeInspirationSound.Play(SceneObject);
        _thoughtBubble.RemoveInspiration(inInspiration);
        OnInspirationRemoved?.Invoke(inInspiration);
        RefreshCombinationResult();
    }

    /// <summary>Finds out whether the player has already solved a riddle with the sketches in the bubble.</summary>
    public EnigmaDefComponent? GetCombinationResultFromInventory()
    {
        // A set of definition ids, so order doesn't matter and two copies of one sketch count
        // once: A and A give one id, too few for a result. The match must be exact: A, B and C
        // don't match a recipe of A and B.
        var chosen = _inspirations.Select(static inspiration => inspiration.item.defID).ToHashSet();
        return chosen.Count < LeastInspirations ? null : _enigmasInInventory.Find(enigma => chosen.SetEquals(enigma.recipe.DefIDs));
    }

    public void RefreshCombinationResult()
    {
        _currentEnigmaResult = GetCombinationResultFromInventory();
        _thoughtBubble.SetEnigma(_currentEnigmaResult);
        // Two or three sketches enable the button, unless they form a riddle that is already
        // solved or a try is running.
        _combineButton.Interactable = !_isCombining && _currentEnigmaResult is null && _inspirations.Count >= LeastInspirations;
        // The order matters: having no sketches at all takes precedence over a solved riddle, and
        // the general hint is what remains.
        _hintText.Text = LocalizationChartData.GetString(
            _itemList.DataItems.Count == 0 ? LocalizationDefDefines.SKETCHES_NONE
            : _currentEnigmaResult is not null ? LocalizationDefDefines.SKETCHES_SOLVED
            : LocalizationDefDefines.SKETCHES_HINT);
    }

    [Callable]
    public void BtnClicked_Combine()
    {
        if (!_isCombining && _inspirations.Count >= LeastInspirations)
            Combine().FireAndForget();
    }

    private async Task Combine()
    {
        // Set before the first await, so that a second click can't send another request while this
        // one waits.
        _isCombining = true;
        _combineButton.Interactable = false;
        var response = await InventoryXtHandler.RequestInspirationCombine(_inspirations);
        if (response is null)
        {
            Dbg.LogError("Error doing inspiration combination! No response from server!");
            UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
                LocalizationChartData.GetString(LocalizationDefDefines.SKETCHES_NOANSWER));
        }
        // Stays null for any status but SUCCESS, and also if the riddle's definition or its
        // component can't be found. The code below then takes the path without a riddle.
        var enigma = response?.CombineStatus == InspirationCombineResponse.Status.SUCCESS
            ? BaseDef.GetDef(response.EnigmaDefId ?? "")?.GetComponent<EnigmaDefComponent>() : null;
        // Without an answer there is nothing to animate; the error popup has already told the
        // player.
        if (response is not null && IsStillOpen)
        {
            (enigma is null ? _failureAudioInfo : _successAudioInfo).Play(SceneObject);
            // Waits for the whole animation, about 2.5 seconds on success and 0.75 on failure, so
            // that the bubble isn't emptied in the middle of it.
            await Pause.Seconds(_thoughtBubble.DoCombination(enigma is not null));
        }
        // The player may have closed the window meanwhile, and shall still hear of the riddle.
        if (enigma is not null)
        {
            UI_Window_ItemPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.RIDDLE_DISCOVERED),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), enigma.def);
        }
        if (!IsStillOpen)
            return;
        // Must be cleared before the refreshes below, which would otherwise keep the button
        // disabled.
        _isCombining = false;
        // A wrong combination only changes the hint. Without a refresh, the button stays disabled
        // and the failure effect stays visible until something refreshes the result, such as a
        // change of sketches.
        if (enigma is not null)
            EmptyBubble(enigma);
        else if (response is null or { CombineStatus: InspirationCombineResponse.Status.ALREADY_OWNED })
        {
            // The answer to an earlier try may have been lost with the connection. Then the riddle is solved.
            SetupEnigmaList();
            // Also enables the button again if the riddle still isn't among the solved ones, so
            // that the player can retry after a lost answer.
            RefreshCombinationResult();
            _riddles.Refresh();
        }
        else
            _hintText.Text = LocalizationChartData.GetString(LocalizationDefDefines.SKETCHES_WRONG);
    }

    /// <summary>
    /// Checked again after each wait, since the window can be closed or destroyed in the meantime.
    /// </summary>
    private bool IsStillOpen => this.Exists() && IsOpenOrOpening;

    private void EmptyBubble(EnigmaDefComponent solved)
    {
        // Added by hand, so that the riddle counts as solved without another look into the
        // inventory.
        _enigmasInInventory.Add(solved);
        // Each removal shortens the list, so this takes the first sketch until none is left
        // instead of enumerating a list that changes.
        while (_inspirations is [var first, ..])
            RemoveInspiration(first, false);
        _riddles.Refresh();
        // Comes after the loop, because each removal refreshes the hint and would overwrite this
        // text.
        _hintText.Text = LocalizationChartData.GetString(LocalizationDefDefines.SKETCHES_SOLVED);
    }
}
