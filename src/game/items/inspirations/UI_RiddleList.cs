/// <summary>The riddles that sketches can solve. Solved ones have a mark and say what they are about.</summary>
public class UI_RiddleList : BehaviourBase
{
    [Authored] private UI_RiddleRow _rowTemplate;
    [Authored] private Transform _rowParent;

    private readonly List<UI_RiddleRow> _rows = [];

    /// <summary>
    /// Builds the rows once, one for each riddle definition. Later changes only reach the marks,
    /// through Refresh.
    /// </summary>
    protected override void OnStart()
    {
        foreach (var riddle in CraftableItemChartData.GetDefsWithComponent<EnigmaDefComponent>())
        {
            var row = _rowTemplate.SceneObject.Copy(_rowParent.SceneObject, active: true).Get<UI_RiddleRow>()!;
            row.Setup(riddle.def);
            _rows.Add(row);
        }
    }

    public void Refresh() => _rows.ForEach(static row => row.Refresh());
}

/// <summary>A riddle in the list.</summary>
public class UI_RiddleRow : BehaviourBase
{
    [Authored] private KxTextLabel _text;
    [Authored] private SceneObject _solvedMark;

    private BaseDef? _riddle;

    public void Setup(BaseDef inRiddle)
    {
        // Must be set before Refresh, which reads it to decide about the mark.
        _riddle = inRiddle;
        _text.Text = inRiddle.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        Refresh();
    }

    /// <summary>
    /// A solved riddle is itself an item in the inventory, so owning one with the riddle's
    /// definition id counts as solved. Without a current user, the riddle shows as unsolved.
    /// </summary>
    public void Refresh() => _solvedMark.SetActive(_riddle is not null && UserManager.Me?.Inventory.GetItemByDefId(_riddle.defID) is not null);
}
