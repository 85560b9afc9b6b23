// What the level asks for, and how much material is left for it.
public partial class BuildersFollyUIManager
{
    /// <summary>The list of goals. Players can close it, and open it again.</summary>
    public SceneObject goalsList;
    public SceneObject openGoalsButton;

    /// <summary>The template of the rows that show the goals.</summary>
    public BuildersFollyUI_GoalListItem goalsListItem;

    /// <summary>The template of the counters, one for each material.</summary>
    public BuildersFollyUI_ResoureDisplay resourceDisplay;

    /// <summary>Tells the player something for a moment. It lies above all screens.</summary>
    public AlphaGroup notice;
    public Label noticeText;

    private const float SecondsToRead = 3;

    private readonly List<BuildersFollyUI_GoalListItem> _goalsLists = [];
    private readonly List<BuildersFollyUI_ResoureDisplay> _counters = [];

    private void InitGoalsList()
    {
        foreach (var row in _goalsLists)
            row.SceneObject.Destroy();
        _goalsLists.Clear();
        foreach (var goal in game.currentLevelData!.goals)
        {
            var row = goalsListItem.SceneObject.Copy(goalsListItem.SceneObject.Parent, active: true).Get<BuildersFollyUI_GoalListItem>()!;
            row.Init(goal, this);
            _goalsLists.Add(row);
        }
        ShowGoalsList(true);
        InitResources();
    }

    public void ShowGoalsList(bool inShow)
    {
        goalsList.SetActive(inShow);
        openGoalsButton.SetActive(!inShow);
    }

    [Callable]
    public void BtnClicked_CloseGoalsList() => ShowGoalsList(false);

    [Callable]
    public void BtnClicked_OpenGoalsList() => ShowGoalsList(true);

    /// <summary>Makes a counter for each material. Several piles of the same material share one.</summary>
    private void InitResources()
    {
        foreach (var counter in _counters)
            counter.SceneObject.Destroy();
        _counters.Clear();
        foreach (var tile in game.tileManager.resourceTiles)
        {
            if (_counters.Exists(counter => ReferenceEquals(counter.resource, tile.resource)))
                continue;
            var made = resourceDisplay.SceneObject.Copy(resourceDisplay.SceneObject.Parent, active: true).Get<BuildersFollyUI_ResoureDisplay>()!;
            made.Init(tile, this);
            _counters.Add(made);
        }
        // They spread from the middle, alternately to the left and to the right.
        for (int i = 0; i < _counters.Count; i++)
        {
            if ((_counters.Count - i) % 2 == 0)
                _counters[i].SceneObject.MoveFirst();
        }
    }

    /// <summary>Draws the eye to something that has changed.</summary>
    public void PulseTransform(Transform changed) =>
        changed.PunchScale(new Vector3(starPulseScale - 1), starPulseTime, vibrato: 1, elasticity: 0);

    private void OnBoardChanged()
    {
        foreach (var row in _goalsLists)
            row.SetStars(starColorFilled, starColorUnfilled);
        foreach (var counter in _counters)
            counter.UpdateAmount();
        infoWindow.Refresh();
    }

    /// <summary>Says why a station may not stand where it does. While the player is still moving one, nothing is said.</summary>
    private void ShowObjection(bool isPlanning)
    {
        string? reason = isPlanning && !inputManager.selectedTile.Exists() ? game.tileManager.Objection : null;
        objection.SetActive(reason is not null);
        if (reason is not null)
            objectionText.Text = LocalizationChartData.GetString(reason);
    }

    /// <summary>Says that a material is used up. Players have to delete a path before they can draw another one.</summary>
    private void OnNothingLeft(BuildersFollyResourceTile tile)
    {
        _counters.Find(counter => ReferenceEquals(counter.resource, tile.resource)).OrNull()?.Pulse();
        Tell(LocalizationChartData.Format(LocalizationDefDefines.YARD_NOTHINGLEFT, tile.resource.OrNull()?.ResourceName ?? ""));
    }

    private void Tell(string text)
    {
        noticeText.Text = text;
        Tweens.Kill(notice);
        notice.Alpha = 1;
        notice.TweenAlpha(0, 0.5f).After(SecondsToRead);
    }
}
