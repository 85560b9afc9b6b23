/*
 * Shows the chosen row's name, text and colours, and passes what the player does here on to the
 * look on the stage. Setup fills the controls from the row and finds the entry in the look that
 * stands for the piece, if it is worn. From then on, every colour goes through Recolor, which
 * writes it to the row and to that entry. Putting on and taking off only asks the look; its
 * OnClothingEquip event then brings the new state back to the button and the fields.
 */
using Kx.Waiters;

/// <summary>
/// The details of a piece of clothing, in the list below it. Players can try other colours here. Only dyes make these stay, as the server
/// knows the colours of each item.
/// </summary>
public class UI_LazyListItemDetailPanel_ClothingInfo : UI_LazyListItemDetailPanel<ColorableItemComponent>
{
    private const int FramesForLayout = 3;
    private const float RoomBelowSliders = 32;

    /// <summary>
    /// The hue is a fraction of the colour circle: 5/6 is 300 degrees and 0.5 is 180 degrees.
    /// </summary>
    private static readonly HSVColor _magenta = new(5 / 6f, 1, 1), _cyan = new(0.5f, 1, 1);

    [Authored] private List<Graphic> _searchModeOffGraphics = [];
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private TamselAudioInfo _equipAudioInfo = new();
    [Authored] private TamselAudioInfo _removeAudioInfo = new();

    /// <summary>Points at the row to which the details belong.</summary>
    [Authored] private Transform _arrow;

    /// <summary>On while the creature wears the piece.</summary>
    [Authored] private TamselButton _equipBtn;
    [Authored] private UI_Control_HSVSliders _clothingColorSliders;
    [Authored] private UI_TabGroup _clothingColorTabGroup;
    [Authored] private Graphic _clothingColor1Icon;
    [Authored] private Graphic _clothingColor2Icon;
    [Authored] private Graphic _clothingColor3Icon;
    [Authored] private Graphic _clothingColor4Icon;

    /// <summary>Opens the window that dyes the piece.</summary>
    [Authored] private SceneObject? _dyeBtn;

    /// <summary>Says that a tried colour doesn't stay.</summary>
    [Authored] private SceneObject? _tryOnHint;

    /// <summary>Says that the creature can't wear the piece.</summary>
    [Authored] private SceneObject? _misfitHint;

    private HSVColor _clothingColor1 = _magenta, _clothingColor2 = _cyan, _clothingColor3 = _magenta, _clothingColor4 = _cyan;
    /// <summary>
    /// The look that got the handler in OnEnable. It is kept because Look may give another one by
    /// the time of OnDisable, and the handler would then stay on the first.
    /// </summary>
    private ActorInfo? _observedLook;
    /// <summary>
    /// The look's own entry for this piece, or null while it isn't worn. Recolor writes into it, so
    /// it must never belong to another row.
    /// </summary>
    private ActorInfoClothingItem? _equippedClothingItem;
    private bool _clothingIsEquipped;

    private static ActorInfo? Look => UI_Stage_Avatar.EditedLook;

    protected override void OnEnable()
    {
        _observedLook = Look;
        _observedLook?.OnClothingEquip += OnClothingEquipped;
    }

    protected override void OnDisable()
    {
        _observedLook?.OnClothingEquip -= OnClothingEquipped;
        _observedLook = null;
    }

    /// <summary>
    /// Without data, this returns early and the controls keep what they showed before.
    /// </summary>
    public override void Setup(ColorableItemComponent? inData)
    {
        base.Setup(inData);
        if (Data is not { } data)
            return;
        var item = data.item;
        _nameText.Text = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _descriptionText.Text = item.GetDefComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        _clothingIsEquipped = Look?.ClothingItemIsEquipped(item) == true;
        RefreshEquipped();
        // This must come before the colours are set below. Their setters write into this entry, so
        // an old one would give the colours of this piece to the piece shown before.
        _equippedClothingItem = Look?.clothingItems.Find(worn => worn.itemInvID == item.Id);
        PlaceArrow();
        (ClothingColor1, ClothingColor2, ClothingColor3, ClothingColor4) = (data.color1HSV, data.color2HSV, data.color3HSV, data.color4HSV);
        // A piece without ColorableDefComponent has no channels, which hides the tabs. With two
        // channels, tabs 0 and 1 show, and 2 and 3 are hidden.
        int channels = item.HasDefComponent<ColorableDefComponent>() ? data.AvailableChannels : 0;
        _clothingColorTabGroup.SceneObject.SetActive(channels > 0);
        for (int i = 0; i < _clothingColorTabGroup.Tabs.Count; i++)
            _clothingColorTabGroup.Tabs[i].button.SceneObject.SetActive(i < channels);
        // No tab has the index -1, so the details start without a chosen colour.
        _clothingColorTabGroup.Setup(-1, OnTabSelected_ClothingColor);
        // Like the shop, dyes hide the customization, which saves the look first. With too many decals, it can't.
        _dyeBtn.OrNull()?.SetActive(channels > 0 && !UI_CustomizationControl.DesignMode
            && UI_Window_CreatureCustomization.Current.OrNull() is not { MaxDecalsExceeded: true });
        // HasPlaceFor also says yes while the creature isn't built, so the hint only shows when a
        // joint is known to be missing.
        _misfitHint.OrNull()?.SetActive(!UI_LazyItemList_ClothingInfo.HasPlaceFor(data));
    }

    /// <summary>The row moves while the list arranges itself, so the arrow follows it.</summary>
    protected override void OnLateUpdate() => PlaceArrow();

    private void PlaceArrow()
    {
        if (Row.OrNull() is { } row)
            _arrow.Position = _arrow.Position with { X = row.Transform.Position.X };
    }

    public override void SetSearchMode(bool inIsSearchMode)
    {
        base.SetSearchMode(inIsSearchMode);
        foreach (var graphic in _searchModeOffGraphics)
            graphic.Enabled = !inIsSearchMode;
    }

    /// <summary>
    /// Leaves out the button's listeners, as this only shows a state that the look already has.
    /// </summary>
    public void RefreshEquipped() => _equipBtn.SetIsOnNoNotify(_clothingIsEquipped);

    /// <summary>
    /// Setting one of these does more than store a colour, see Recolor. Channels count from 0, so
    /// ClothingColor1 is channel 0.
    /// </summary>
    public HSVColor ClothingColor1 { get => _clothingColor1; set => Recolor(0, ref _clothingColor1, value, _clothingColor1Icon); }
    public HSVColor ClothingColor2 { get => _clothingColor2; set => Recolor(1, ref _clothingColor2, value, _clothingColor2Icon); }
    public HSVColor ClothingColor3 { get => _clothingColor3; set => Recolor(2, ref _clothingColor3, value, _clothingColor3Icon); }
    public HSVColor ClothingColor4 { get => _clothingColor4; set => Recolor(3, ref _clothingColor4, value, _clothingColor4Icon); }

    private void Recolor(int channel, ref HSVColor shown, HSVColor color, Graphic icon)
    {
        shown = color;
        icon.Color = color.Color;
        // The row keeps the tried colour, so Setup finds it again when the same row is opened
        // later.
        Data?.SetColor(color, channel);
        ShowTryOnHint();
        // A piece that isn't worn changes only here and in its row.
        if (_equippedClothingItem is not { } worn)
            return;
        switch (channel)
        {
            case 0: worn.ClothingColor1HSV = color; break;
            case 1: worn.ClothingColor2HSV = color; break;
            case 2: worn.ClothingColor3HSV = color; break;
            default: worn.ClothingColor4HSV = color; break;
        }
        // Comes after the entry has its new colour, so that whoever redraws the look reads that
        // one.
        Look?.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }

    private void ShowTryOnHint()
    {
        // Compares with the item in the inventory, as the row is a copy that already has the tried
        // colours. Clothes that nobody owns give null and never show the hint.
        var own = UI_LazyItemList_ClothingInfo.OwnedItem(Data)?.GetComponent<ColorableItemComponent>();
        _tryOnHint.OrNull()?.SetActive(own is not null && Data?.HasColorsOf(own) == false);
    }

    public void OnTabSelected_ClothingColor(int inTab)
    {
        _clothingColorSliders.SceneObject.SetActive(inTab is >= 0 and < ColorChannels.Count);
        // The panel grows, and the list with it.
        WaitController.DoAfterFrames(FramesForLayout, () =>
        {
            // In the frames between, the panel may have gone or the sliders may have been hidden
            // again.
            if (this.Exists() && _clothingColorSliders.SceneObject.Active)
                GetInParents<ScrollView>().OrNull()?.Reveal(_clothingColorSliders.Rect, RoomBelowSliders);
        }).SetID(this);
        // The sliders start at the current colour and hand each change to the property, which
        // updates icon, row and creature. Other indices leave the sliders as they were, hidden.
        switch (inTab)
        {
            case 0: _clothingColorSliders.Setup(ClothingColor1, color => ClothingColor1 = color); break;
            case 1: _clothingColorSliders.Setup(ClothingColor2, color => ClothingColor2 = color); break;
            case 2: _clothingColorSliders.Setup(ClothingColor3, color => ClothingColor3 = color); break;
            case 3: _clothingColorSliders.Setup(ClothingColor4, color => ClothingColor4 = color); break;
        }
    }

    [Callable]
    public void BtnClicked_Equip()
    {
        // Only putting on needs a place on the body. A worn piece can be taken off even if
        // HasPlaceFor says no.
        if (Data is not { } data || Look is not { } look || !_clothingIsEquipped && !UI_LazyItemList_ClothingInfo.HasPlaceFor(data))
            return;
        (_clothingIsEquipped ? _removeAudioInfo : _equipAudioInfo).Play(SceneObject);
        // The field isn't set here: OnClothingEquipped does that when the look reports the change.
        // Adding can still fail after the check above, and the hint then shows.
        if (_clothingIsEquipped)
            look.RemoveClothingItem(data.item);
        else
            _misfitHint.OrNull()?.SetActive(look.AddClothingItem(data.item).Added is null);
    }

    /// <summary>Opens the player's dyes for this piece. The customization is hidden meanwhile.</summary>
    [Callable]
    public void BtnClicked_Dye()
    {
        if (UI_LazyItemList_ClothingInfo.OwnedItem(Data) is not { } item || CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_EditItem)))
            return;
        // The item is found before the window loads, so the window gets the clicked piece even if
        // another row is chosen meanwhile.
        CoreWindowManager.OpenWindow<UI_Window_EditItem>(window =>
        {
            window.Setup(item);
            UI_Window_CreatureCustomization.Current.OrNull()?.MakeRoomFor(window);
        });
    }

    public void OnClothingEquipped(ActorInfoClothingItem inEntry, bool inEquipped)
    {
        // The look reports changes of its other pieces too, and these must not touch the button or
        // the entry kept here.
        if (inEntry.itemInvID != Data?.item.Id)
            return;
        _equippedClothingItem = inEquipped ? inEntry : null;
        _clothingIsEquipped = inEquipped;
        RefreshEquipped();
    }
}
