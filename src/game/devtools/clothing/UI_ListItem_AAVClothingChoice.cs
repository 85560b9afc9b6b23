/// <summary>A piece of clothing that all creatures of the accessory viewer wear. There is one row for each part of the body.</summary>
public class UI_ListItem_AAVClothingChoice : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    /// <summary>Marks the row that the arrow keys change.</summary>
    [Authored] private AlphaGroup _frameSelected;
    [Authored] private KxTextLabel _clothingNameText;
    [Authored] private UI_ItemImage _clothingItemImage;

    private bool _isSelected;

    /// <summary>
    /// Null until the first Setup. AttachNode is read from it, so both change together when the
    /// viewer puts another piece in this row.
    /// </summary>
    public ActorClothingDefComponent? ClothingDef { get; private set; }
    public string AttachNode => ClothingDef?.attachNodeGroupDefID ?? "";
    /// <summary>
    /// Read back from the label, so it includes the bundle prefix. The viewer builds the file names
    /// of its screenshots from it.
    /// </summary>
    public string FullName => _clothingNameText.Text;

    /// <summary>
    /// Looked up at each use. Without an open viewer this is null, and the buttons below do
    /// nothing.
    /// </summary>
    private static UI_Window_AvatarAccessoryViewer? Viewer => CoreWindowManager.GetWindow<UI_Window_AvatarAccessoryViewer>();

    /// <summary>
    /// The viewer calls this again on an existing row when the piece for its body part changes. The
    /// selection stays as it was.
    /// </summary>
    public void Setup(ActorClothingDefComponent inDef)
    {
        ClothingDef = inDef;
        _clothingItemImage.Setup(inDef.def);
        _clothingNameText.Text = UI_Window_ClothingPicker.BundlePrefix(inDef)
            + (inDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? inDef.defName);
    }

    public void SetSelected(bool isSelected)
    {
        // Takes effect at once for the keys, while the frame still fades for a quarter of a
        // second.
        _isSelected = isSelected;
        _frameSelected.TweenAlpha(isSelected ? 1 : 0, FadeSeconds);
    }

    [Callable] public void BtnClicked_Remove() => Viewer.OrNull()?.BtnClicked_RemoveClothingChoice(this, true);
    [Callable] public void BtnClicked_ReplaceItem() => Viewer.OrNull()?.BtnClicked_ReplaceItem(this);
    [Callable] public void BtnClicked_Prev() => Viewer.OrNull()?.BtnClicked_PrevItem(this);
    [Callable] public void BtnClicked_Next() => Viewer.OrNull()?.BtnClicked_NextItem(this);

    protected override void OnUpdate()
    {
        // Every row gets this update, so without the check for selection one key press would
        // change all rows.
        if (!_isSelected || Viewer.OrNull() is not { IsFocused: true })
            return;
        if (Keyboard.WasPressed(Key.LeftArrow))
            BtnClicked_Prev();
        else if (Keyboard.WasPressed(Key.RightArrow))
            BtnClicked_Next();
        if (Keyboard.WasPressed(Key.Minus) || Keyboard.WasPressed(Key.PadMinus))
            BtnClicked_Remove();
    }
}
