// The clothing that all creatures wear.
public partial class UI_Window_AvatarAccessoryViewer
{
    /// <summary>The number of buttons that stay below the rows.</summary>
    private const int FixedChildren = 2;

    [Authored] private UI_ListItem_AAVClothingChoice _clothingChoiceTemplate;
    [Authored] private Transform _clothingChoiceParent;

    /// <summary>
    /// Holds at most one row for each attach node, because OnClothingChosen reuses the row whose
    /// node matches. The order is that of creation, and MoveFocus follows it.
    /// </summary>
    private readonly List<UI_ListItem_AAVClothingChoice> _clothingChoices = [];
    private UI_ListItem_AAVClothingChoice? _focusedClothingChoice;

    [Callable] public void BtnClicked_ChooseItem() => UI_Window_ClothingPicker.OpenWindow(OnClothingChosen);

    /// <summary>Puts a piece of clothing on all creatures. Null takes everything off.</summary>
    public void OnClothingChosen(ActorClothingDefComponent? inClothing)
    {
        // Only undresses the creatures. The rows stay, and BtnClicked_ClearClothing removes them
        // afterwards.
        if (inClothing is null)
        {
            _previewItems.ForEach(static tile => tile.RemoveClothing());
            return;
        }
        // Setup of the window also comes through here with the piece of each existing row. The row
        // then finds itself, and only the new creatures change.
        if (_clothingChoices.Find(row => row.AttachNode == inClothing.attachNodeGroupDefID).OrNull() is { } row)
            row.Setup(inClothing);
        else
            SpawnClothingChoiceItem(inClothing);
        _previewItems.ForEach(tile => tile.SetClothing(inClothing));
    }

    private void SpawnClothingChoiceItem(ActorClothingDefComponent clothing)
    {
        var parent = _clothingChoiceParent.SceneObject;
        var row = _clothingChoiceTemplate.SceneObject.Copy(parent, active: true).Get<UI_ListItem_AAVClothingChoice>()!;
        // The copy is counted already. With two rows and two buttons before it, ChildCount is 5
        // and the index 5 - 1 - 2 = 2, right behind the rows at 0 and 1.
        row.SceneObject.SiblingIndex = parent.ChildCount - 1 - FixedChildren;
        row.Setup(clothing);
        _clothingChoices.Add(row);
        if (!_focusedClothingChoice.Exists())
            Focus(row);
    }

    public void BtnClicked_ReplaceItem(UI_ListItem_AAVClothingChoice inRow) => UI_Window_ClothingPicker.OpenWindow(chosen =>
    {
        // The row may be gone by the time the picker answers. A piece for another body part gets a
        // row of its own, so the old row has to go; for the same part, OnClothingChosen reuses it.
        if (inRow.Exists() && chosen.attachNodeGroupDefID != inRow.AttachNode)
            BtnClicked_RemoveClothingChoice(inRow, true);
        OnClothingChosen(chosen);
    });

    /// <summary>
    /// Takes the row's piece off all creatures. With inDestroyChoiceItem false the row stays and
    /// still names the old piece, until Step puts the next one in it.
    /// </summary>
    public void BtnClicked_RemoveClothingChoice(UI_ListItem_AAVClothingChoice inRow, bool inDestroyChoiceItem)
    {
        if (inRow.ClothingDef is { } clothing)
            _previewItems.ForEach(tile => tile.RemoveClothing(clothing));
        if (!inDestroyChoiceItem)
            return;
        // Must come before the focus is passed on, or the first row found could be the one just
        // destroyed. When no row is left, the focus becomes null.
        _clothingChoices.Remove(inRow);
        inRow.SceneObject.Destroy();
        if (ReferenceEquals(_focusedClothingChoice, inRow))
            Focus(_clothingChoices.FirstOrDefault());
    }

    public void BtnClicked_PrevItem(UI_ListItem_AAVClothingChoice inRow) => Step(inRow, -1);
    public void BtnClicked_NextItem(UI_ListItem_AAVClothingChoice inRow) => Step(inRow, 1);

    /// <summary>Replaces a piece by the next one for the same part of the body.</summary>
    private void Step(UI_ListItem_AAVClothingChoice row, int step)
    {
        // Sorted from the highest IdOf to the lowest, so a step of 1 leads to a lower one.
        var pieces = CraftableItemChartData.GetDefsWithComponent<ActorClothingDefComponent>()
            .Where(piece => piece.attachNodeGroupDefID == row.AttachNode).OrderByDescending(UI_Window_ClothingPicker.IdOf).ToList();
        int at = pieces.FindIndex(piece => piece.defID == row.ClothingDef?.defID);
        if (at < 0)
            return;
        BtnClicked_RemoveClothingChoice(row, false);
        // Adding Count keeps the index from going negative: with four pieces, a step of -1 from 0
        // gives (0 - 1 + 4) % 4 = 3, the last one. A single piece is taken off and put on again.
        OnClothingChosen(pieces[(at + step + pieces.Count) % pieces.Count]);
    }

    [Callable]
    public void BtnClicked_ClearClothing()
    {
        OnClothingChosen(null);
        foreach (var row in _clothingChoices)
            row.SceneObject.Destroy();
        _clothingChoices.Clear();
        _focusedClothingChoice = null;
    }

    public void FocusPrevClothingChoice() => MoveFocus(-1);
    public void FocusNextClothingChoice() => MoveFocus(1);

    /// <summary>
    /// Wraps around at both ends, and does nothing without a focused row. A focused row is in the
    /// list, so the division by Count is never by zero.
    /// </summary>
    private void MoveFocus(int step)
    {
        if (_focusedClothingChoice.OrNull() is { } focused)
            Focus(_clothingChoices[(_clothingChoices.IndexOf(focused) + step + _clothingChoices.Count) % _clothingChoices.Count]);
    }

    /// <summary>
    /// Moves the mark that decides which row reacts to the arrow keys. Null leaves no row marked.
    /// </summary>
    private void Focus(UI_ListItem_AAVClothingChoice? row)
    {
        _focusedClothingChoice.OrNull()?.SetSelected(false);
        _focusedClothingChoice = row;
        row.OrNull()?.SetSelected(true);
    }
}
