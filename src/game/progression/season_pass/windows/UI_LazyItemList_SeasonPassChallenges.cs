/// <summary>The challenges of the season. The first category has those in progress, all others the finished ones.</summary>
public class UI_LazyItemList_SeasonPassChallenges : UI_LazyItemList<ISeasonPassChallenge>
{
    [Authored] private UI_LazyListItem_SeasonPassChallenges _itemTemplate;

    /// <summary>
    /// A copy of the season's challenges, made in Setup. Later ones come in through
    /// OnChallengeCompleted.
    /// </summary>
    private List<ISeasonPassChallenge> _dataItems = [];
    /// <summary>
    /// Taken from the season without copying, so a challenge that the season adds to that same list
    /// can be found here without another Setup.
    /// </summary>
    private List<ISeasonPassChallenge> _availableChallenges = [];

    private static ISeasonPass? Season => SeasonPassManager.instance.OrNull()?.SeasonPass;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<SeasonPassChallengeCompleteResponse>(OnChallengeCompleted);
        // Points can change which challenges are finished, and the filter has to run again to move
        // them to their category.
        this.Listen<SeasonPassProgressMessage>(_ => FilterList(inInstant: true));
    }

    public override void Setup()
    {
        ClearAllData();
        (_dataItems, _availableChallenges) = ([.. Season?.Challenges ?? []], Season?.AvailableChallenges ?? []);
        // Comes after both fields are filled, so that GetDataItems and the category filter work
        // with the new season's data.
        base.Setup();
    }

    /// <summary>The season has heard of it before, so the next challenge is available already.</summary>
    private void OnChallengeCompleted(SeasonPassChallengeCompleteResponse message)
    {
        // If no available challenge has this id, nothing is added. The filter below still runs,
        // because the finished challenge has to change its category.
        if (_availableChallenges.Find(challenge => challenge.DefId == message.newChallengeDefId) is { } next)
            AddItem(next);
        FilterList(inInstant: true);
    }

    protected override UI_LazyListItem<ISeasonPassChallenge> GetListItemPrefab() => _itemTemplate;
    protected override List<ISeasonPassChallenge> GetDataItems() => _dataItems;
    protected override string GetDataItemName(ISeasonPassChallenge inData) => inData.LocalizedName;
    /// <summary>
    /// Left empty so that the challenges keep the order in which the season lists them.
    /// </summary>
    protected override void SortData() { }

    /// <summary>
    /// An available challenge at 3 of 5 shows in category 0, and at 5 of 5 in all others. One that
    /// is neither available nor finished shows in none.
    /// </summary>
    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex == 0
        ? !inItem.data.IsCompleted && _availableChallenges.Contains(inItem.data) : inItem.data.IsCompleted;
}

/// <summary>A challenge: what to do, how far the player is, and what it brings.</summary>
public class UI_LazyListItem_SeasonPassChallenges : UI_LazyListItem<ISeasonPassChallenge>
{
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private KxTextLabel _rewardText;
    [Authored] private KxImage _progressImage;
    [Authored] private SceneObject _completeGroup;
    [Authored] private KxTextLabel _progressText;
    [Authored] private Color _progressColorIncomplete = Color.Red;
    [Authored] private Color _progressColorComplete = Color.Green;

    protected override void OnStart()
    {
        base.OnStart();
        // These two messages name one challenge, so the other cells can ignore them. The progress
        // message names none and refreshes every listening cell.
        this.Listen<SeasonPassChallengeUpdateResponse>(message => RefreshIfAbout(message.defId));
        this.Listen<SeasonPassChallengeCompleteResponse>(message => RefreshIfAbout(message.defId));
        this.Listen<SeasonPassProgressMessage>(_ => Refresh());
    }

    public override void Setup(Action<UI_LazyListItem<ISeasonPassChallenge>> inOnClicked, ISeasonPassChallenge inData,
        UI_LazyItemList<ISeasonPassChallenge> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        // Name and reward are written only here. What changes as the player advances belongs in
        // Refresh, which the messages call again.
        _descriptionText.Text = inData.LocalizedName;
        _rewardText.Text = $"x{inData.AuraPoints}";
        Refresh();
    }

    private void RefreshIfAbout(string defId)
    {
        if (Data?.DefId == defId)
            Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        // A cell without a challenge has nothing to show.
        if (Data is not { } challenge)
            return;
        // At 3 of 5 the image is filled to 0.6 and the text has the incomplete colour; at 5 of 5
        // both switch to the finished look.
        _progressImage.FillAmount = challenge.NormalizedProgress;
        _completeGroup.SetActive(challenge.IsCompleted);
        _progressText.Text = $"{NumberText.Write(challenge.Progress)}/{NumberText.Write(challenge.Requirement)}";
        _progressText.Color = challenge.IsCompleted ? _progressColorComplete : _progressColorIncomplete;
    }
}
