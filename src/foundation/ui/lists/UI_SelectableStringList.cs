/// <summary>A selectable list of texts.</summary>
public class UI_SelectableStringList : UI_SelectableList<string>
{
    [Authored] private UI_SelectableListStringItem _stringItemPrefab;

    protected override UI_SelectableListItem<string> ListItemPrefab => _stringItemPrefab;

    /// <summary>
    /// Inserts in the middle: with 4 rows, "test item 5" goes to index 2. After removals, the count
    /// can lead to a text that is still listed, and AddItem then ignores it.
    /// </summary>
    [Callable]
    public void AddTestItem() => AddItem($"test item {Count + 1}", Count / 2);

    /// <summary>
    /// Does nothing if the list is empty, because RemoveAt checks the index.
    /// </summary>
    [Callable]
    public void RemoveFirstItem() => RemoveAt(0);
}

/// <summary>A row of a <see cref="UI_SelectableStringList"/>.</summary>
public class UI_SelectableListStringItem : UI_SelectableListItem<string>
{
    [Authored] private KxTextLabel _text;

    public override void Setup(
        string inData, Action<UI_SelectableListItem<string>> inOnClicked, Action<UI_SelectableListItem<string>> inOnLongPressed)
    {
        base.Setup(inData, inOnClicked, inOnLongPressed);
        _text.Text = inData;
    }
}
