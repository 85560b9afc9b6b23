/// <summary>Edits one decal of the creature. Players place it by dragging it over the creature.</summary>
public partial class UI_LazyListItemDetailPanel_DecalEntry : UI_LazyListItemDetailPanel<ActorInfoDecalEntry>
{
    private const float PulseSeconds = 0.5f, FadeSeconds = 0.25f;

    [Authored] private LayerMask _raycastLayerMask;
    [Authored] private KxTextLabel? _decalNameText;
    [Authored] private Picture _decalIconImage;
    [Authored] private TamselButton _enableDecalButton;
    [Authored] private TamselButton _layerUpButton;
    [Authored] private TamselButton _layerDownButton;
    [Authored] private TamselButton _mirrorDecalButton;
    [Authored] private ConstrainedSlider _sizeSlider;
    [Authored] private ConstrainedSlider _rotationSlider;
    [Authored] private UI_Control_HSVSliders _colorSliders;
    [Authored] private UI_LazyItemList_DecalEntry _itemList;
    [Authored] private UI_CustomizationNavPanel _navPanel;
    [Authored] private TamselButton _duplicateDecalButton;
    [Authored] private UI_DecalDragger? _decalDragger;

    /// <summary>
    /// The color that the sliders and the icon work with. The setter of DecalColor compares new
    /// values with it.
    /// </summary>
    private HSVColor _decalColor;
    /// <summary>
    /// The body part that carries the decal. Placing updates it when the decal moves to another
    /// part. While it is null, Edit does nothing.
    /// </summary>
    private ActorInfoBodyPart? _bodyPart;
    private ActorInfoDecalEntry? _data;
    private Tween? _pulseTween;
    private UI_Window_CreatureCustomization? _window;

    private UI_Window_CreatureCustomization? Window => _window.Exists() ? _window : _window = UI_Window_CreatureCustomization.Current;

    protected override void OnCreate()
    {
        // These handlers stay attached while other decals are shown. Setup therefore moves the
        // sliders silently, so that opening a decal doesn't count as an edit.
        _sizeSlider.Slider.onChange.Add(SliderValueChanged_Size);
        _rotationSlider.Slider.onChange.Add(SliderValueChanged_Rotation);
    }

    protected override void OnEnable()
    {
        if (Window.OrNull() is not { } window)
            return;
        window.OnDecalCountChanged += OnDecalCountChanged;
        OnDecalCountChanged(window.CurrentDecalCount);
    }

    protected override void OnDisable()
    {
        Window.OrNull()?.OnDecalCountChanged -= OnDecalCountChanged;
        EndDrag();
        // While the handle shows, OnUpdate returns before it gets to EndDrag. So the handle is
        // hidden here, and the player can spin the creature again.
        if (_decalDragger.OrNull() is { IsShowing: true } handle)
        {
            handle.Show(false);
            _itemList.AvatarPositioner.SetSpinEnabled(true);
        }
        StopPulse();
        if (UI_Stage_Avatar.EditedLook is { SelectedDecalEntry: not null } look)
            look.SelectedDecalEntry = null;
        _data = null;
    }

    /// <summary>
    /// Without a window the limit counts as 0, so the button is off for any count.
    /// </summary>
    public void OnDecalCountChanged(int inCount) => _duplicateDecalButton.Interactable = inCount < (Window.OrNull()?.MaxDecals ?? 0);

    /// <summary>Shows a selected decal. Ignores that the list deselects it when this page opens.</summary>
    public override void Setup(ActorInfoDecalEntry? inData)
    {
        base.Setup(inData);
        if (inData is not { } decal)
            return;
        // The tween of the decal before must end first, or two of them would write the same
        // outline value.
        StopPulse();
        _data = decal;
        if (UI_Stage_Avatar.EditedLook is not { } look)
            return;
        look.SelectedDecalEntry = decal;
        _bodyPart = look.GetDecalBodyPart(decal);
        if (_decalNameText.Exists())
            _decalNameText.Text = DecalPictures.NameOf(decal.defID);
        // Sets the field and not the property, which would send the color back to the look as an
        // edit. RefreshIcon draws with this field, so it has to come after.
        _decalColor = decal.color1HSV;
        RefreshIcon();
        _colorSliders.Setup(_decalColor, color => DecalColor = color);
        _sizeSlider.SetAvailableValues(0, 1, 0, 1);
        _sizeSlider.Slider.SetSilently(decal.Scale);
        _rotationSlider.SetAvailableValues(0, 360, 0, 360);
        _rotationSlider.Slider.SetSilently(decal.Rotation);
        _enableDecalButton.SetIsOnNoNotify(!decal.disabled);
        _mirrorDecalButton.SetIsOnNoNotify(decal.mirror);
        // Placing finds the body part by the collider that the pointer hits. The table is built
        // anew for each decal, as parts may have changed.
        SetupBodyPartLookup();
        RefreshLayerButtons();
        // Runs from 1 to 0 in half a second and back again, so a full beat takes one second. It
        // repeats until StopPulse ends it, and skips steps while there is no decal or body part.
        _pulseTween = Tweens.Run(1, 0, PulseSeconds, pulse =>
        {
            if (_data is not null && _bodyPart is not null)
                UI_Stage_Avatar.EditedLook?.SelectedDecalEntryOutlinePulse = pulse;
        }, this).Eased(Ease.Linear).Looped(-1, LoopKind.BackAndForth);
    }

    private void StopPulse()
    {
        _pulseTween?.Kill();
        // Killing the tween leaves the outline at the value it had reached, so it is put back to
        // 0. If no pulse was running, the look isn't touched.
        if (_pulseTween is not null)
            UI_Stage_Avatar.EditedLook?.SelectedDecalEntryOutlinePulse = 0;
        _pulseTween = null;
    }

    public HSVColor DecalColor
    {
        get => _decalColor;
        set
        {
            if (_decalColor == value)
                return;
            // Stored before the look is told, so that the same color coming back would end at the
            // comparison above. RefreshIcon needs the new value, too.
            _decalColor = value;
            Edit((look, decal, part) => look.SetDecalColor(value, decal, part));
            RefreshIcon();
        }
    }

    public void RefreshIcon()
    {
        if (_data is not null)
            DecalPictures.Show(_decalIconImage, _data.defID, _decalColor);
    }

    /// <summary>
    /// Only reads from the look, but uses Edit for its checks. Without a decal or a body part, the
    /// buttons stay as they are. Call it after anything that changes the layer or the body part.
    /// </summary>
    public void RefreshLayerButtons() => Edit((look, decal, part) =>
    {
        _layerUpButton.Interactable = !look.DecalIsAtTopLayer(decal, part);
        _layerDownButton.Interactable = !look.DecalIsAtBottomLayer(decal, part);
    });

    /// <summary>Calls a function with the look, the decal and its body part, if all of them exist.</summary>
    private void Edit(Action<ActorInfo, ActorInfoDecalEntry, ActorInfoBodyPart> edit)
    {
        // The sliders and most buttons change the decal through here, so input that arrives while
        // no decal is shown has no effect.
        if (UI_Stage_Avatar.EditedLook is { } look && _data is not null && _bodyPart is not null)
            edit(look, _data, _bodyPart);
    }

    public void SliderValueChanged_Size(float inValue) => Edit((look, decal, part) => look.SetDecalScale(inValue, decal, part));
    public void SliderValueChanged_Rotation(float inValue) => Edit((look, decal, part) => look.SetDecalRotation(inValue, decal, part));
    [Callable] public void BtnToggled_EnableDecal(bool inOn) => Edit((look, decal, part) => look.SetDecalEnabled(inOn, decal, part));
    [Callable] public void BtnToggled_MirrorDecal(bool inOn) => Edit((look, decal, part) => look.MirrorDecal(decal, part, inOn));
    [Callable] public void BtnClicked_FlipDecalX() => Edit(static (look, decal, part) => look.FlipDecalX(decal, part));
    [Callable] public void BtnClicked_FlipDecalY() => Edit(static (look, decal, part) => look.FlipDecalY(decal, part));

    [Callable]
    public void BtnClicked_LayerUp()
    {
        Edit(static (look, decal, part) => look.MoveDecalUp(decal, part));
        // Asks again after the move: a decal that has just reached the top can't go further up,
        // but can now go down.
        RefreshLayerButtons();
    }

    [Callable]
    public void BtnClicked_LayerDown()
    {
        Edit(static (look, decal, part) => look.MoveDecalDown(decal, part));
        RefreshLayerButtons();
    }

    [Callable]
    public void BtnClicked_DeleteDecal()
    {
        if (_data is null)
            return;
        // Removes the decal before leaving, because OnDisable sets _data to null when the page
        // closes.
        UI_Stage_Avatar.EditedLook?.RemoveDecal(_data);
        _itemList.NavigationController.NavigateBack();
    }

    [Callable]
    public void BtnClicked_ChangeDecal() => CoreWindowManager.OpenWindow<UI_Window_SelectDecal>(window => window.Setup(def =>
    {
        if (!this.Exists())
            return;
        Edit((look, decal, part) => look.SetDecalShape(def, decal, part));
        _itemList.EditDecalPageInfo.SetTitle("");
        _navPanel.Refresh(_itemList.EditDecalPageInfo);
        if (_decalNameText.Exists())
            _decalNameText.Text = DecalPictures.NameOf(def.defID);
        // The icon is looked up by the defID of the entry, so this must follow SetDecalShape. The
        // name above comes from the chosen def itself.
        RefreshIcon();
    }));

    [Callable]
    public void BtnClicked_DuplicateDecal()
    {
        if (_data is null || UI_Stage_Avatar.EditedLook?.AddDuplicateDecal(_data) is not { } copy)
            return;
        // Ends the pulse of the old decal before the panel fades. Setup starts a new one for the
        // copy.
        StopPulse();
        if (Get<AlphaGroup>() is not { } group)
        {
            Setup(copy);
            return;
        }
        // Ends a fade that is still running, for example after a quick second click, so that two
        // tweens don't pull at the same alpha.
        Tweens.Kill(group);
        // The copy is filled in while the panel is invisible: a quarter of a second out, the
        // change, a quarter of a second in.
        group.TweenAlpha(0, FadeSeconds).OnComplete(() =>
        {
            // The player may have left the page. The creature would keep the outline of the decal.
            if (IsOn)
                Setup(copy);
            // Runs even if the player has left the page, or the panel would still be invisible at
            // its next opening.
            group.TweenAlpha(1, FadeSeconds);
        });
    }
}
