/// <summary>
/// Base of the lists in which the player chooses something for the creature on the stage. The list marks what the creature has now.
/// </summary>
public abstract class UI_LazyItemList_CreatureChoices<T> : UI_LazyItemList<T> where T : class
{
    private readonly List<T> _dataItems = [];

    public bool DesignerMode => UI_CustomizationControl.DesignMode;

    protected override void OnDisable()
    {
        OnItemSelected -= Apply;
        ClearAllData();
        _dataItems.Clear();
    }

    public override void Setup()
    {
        OnItemSelected -= Apply;
        OnItemSelected += Apply;
        if (_dataItems.Count == 0 && UI_Stage_Avatar.EditedLook is { } look)
            _dataItems.AddRange(FindChoices(look));
        base.Setup();
    }

    /// <summary>Finds everything that the player can choose, in the order of the list.</summary>
    protected abstract IEnumerable<T> FindChoices(ActorInfo look);

    /// <summary>Gives the creature what the player has chosen.</summary>
    protected abstract void Apply(T? choice);

    protected void RefreshRows()
    {
        foreach (var choice in _dataItems)
            RowOf(choice).OrNull()?.Refresh();
    }

    protected override List<T> GetDataItems() => _dataItems;

    /// <summary>Keeps the order of <see cref="FindChoices"/>.</summary>
    protected override void SortData() { }
}
