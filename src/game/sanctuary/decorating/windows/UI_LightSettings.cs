/// <summary>Lists the lights that rooms can have.</summary>
public class UI_LazyItemList_SanctuaryLight : UI_LazyItemList<SanctuaryLightDefComponent>
{
    [Authored] private UI_LazyListItem_SanctuaryLight _itemTemplate;

    /// <summary>
    /// Setup and OnDisable empty and refill this one list instead of replacing it, and GetDataItems
    /// hands out the same instance.
    /// </summary>
    private readonly List<SanctuaryLightDefComponent> _dataItems = [];

    protected override List<SanctuaryLightDefComponent> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<SanctuaryLightDefComponent> GetListItemPrefab() => _itemTemplate;

    /// <summary>Does nothing: the lights stay in the order of the definitions.</summary>
    protected override void SortData() { }

    protected override void OnCreate()
    {
        OnItemSelected += OnLightSelected;
        this.Listen<SanctuaryIndoorRoomMessage>(OnRoomChange);
    }

    protected override void OnDisable()
    {
        ClearAllData();
        _dataItems.Clear();
    }

    public override void Setup()
    {
        // Without this, a second Setup would list each light twice.
        _dataItems.Clear();
        // A missing list definition counts as an empty one, and an id without a light component is
        // skipped. The rows keep the order of DefIDs, as SortData does nothing.
        foreach (string id in ListChartData.GetDefComponentWithDefID<ListDefComponent>(ListDefDefines.SANCTUARY_INTERIORLIGHTS)?.DefIDs ?? [])
        {
            if (CraftableItemChartData.GetDefComponentWithDefID<SanctuaryLightDefComponent>(id) is { } light)
                _dataItems.Add(light);
        }
        // Comes after the filling, because the base class takes its data from GetDataItems.
        base.Setup();
    }

    /// <summary>
    /// Null means that no light is selected, and the room then keeps the one it has. The rows need
    /// a refresh after the change because they read their state from the controller, not from the
    /// selection.
    /// </summary>
    private void OnLightSelected(SanctuaryLightDefComponent? light)
    {
        if (light is null)
            return;
        SanctuaryController.instance.OrNull()?.ChangeLightColor(light);
        RefreshRows();
    }

    /// <summary>
    /// Brings the selection in line with the room that is now shown. Without a room the light is
    /// null, which clears the selection.
    /// </summary>
    private void OnRoomChange(SanctuaryIndoorRoomMessage message)
    {
        if (!IsOn)
            return;
        // A click on the selected light would deselect it.
        var light = message.room.Exists() ? SanctuaryController.instance.OrNull()?.GetLightColor() : null;
        if (light != CurrentlySelectedData)
            SelectItem(light);
        // Needed even if the light is the same, because a row also depends on whether the player
        // is inside.
        RefreshRows();
    }

    private void RefreshRows()
    {
        foreach (var item in Items)
            item.uiItem.OrNull()?.Refresh();
    }
}

/// <summary>A light for a room.</summary>
public class UI_LazyListItem_SanctuaryLight : UI_LazyListItem<SanctuaryLightDefComponent>
{
    [Authored] private UI_ItemImage? _itemImage;
    [Authored] private KxTextLabel _nameText;

    public override void Setup(Action<UI_LazyListItem<SanctuaryLightDefComponent>> inOnClicked, SanctuaryLightDefComponent inData,
        UI_LazyItemList<SanctuaryLightDefComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.OrNull()?.Setup(inData.def);
        // A light without a localized name shows its defName.
        _nameText.Text = inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inData.defName;
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        var controller = SanctuaryController.instance;
        // Compares ids, so the row is on when the room's light has the same definition. Without
        // data, a controller or a light, it is off. Setting it without notification keeps a
        // refresh from acting like a click.
        Button.OrNull()?.SetIsOnNoNotify(Data is not null && controller.OrNull()?.GetLightColor()?.defID == Data.defID);
        Button.OrNull()?.Interactable = controller.OrNull() is { isInterior: true };
    }

    /// <summary>Does nothing: the button shows which light the room has.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }
}

/// <summary>Sets the light of the room: its colour, how bright it is and where it comes from.</summary>
public class UI_SanctuaryDecorationPanel_LightSettings : BehaviourBase
{
    [Authored] private UI_LazyItemList_SanctuaryLight _itemList;
    [Authored] private ConstrainedSlider _rotationSlider;
    [Authored] private ConstrainedSlider _brightnessSlider;

    /// <summary>
    /// The light that the sliders are set up for. It is null until a room change or a selection
    /// provides one.
    /// </summary>
    private SanctuaryLightDefComponent? _currentLight;

    private static SanctuaryController? Controller => SanctuaryController.instance;

    protected override void OnStart()
    {
        _itemList.OnItemSelected += OnLightItemSelected;
        this.Listen<SanctuaryIndoorRoomMessage>(_ => OnRoomChange());
        // The room may have been entered before this panel began to listen, so the first state is
        // fetched directly.
        OnRoomChange();
    }

    public void OnRoomChange()
    {
        _currentLight = Controller.OrNull()?.GetLightColor();
        RefreshSliders();
    }

    private void OnLightItemSelected(SanctuaryLightDefComponent? inLight)
    {
        if (inLight is null)
            return;
        _currentLight = inLight;
        RefreshSliders();
    }

    private void RefreshSliders()
    {
        if (_currentLight is null)
        {
            Dbg.LogError("Current Light cannot be null! Something has gone wrong");
            return;
        }
        // A blank light has nothing to adjust, and outside there is no room to light, so both
        // sliders are locked.
        bool canChange = !_currentLight.isBlank && Controller.OrNull() is { isInterior: true };
        _rotationSlider.Slider.Interactable = _brightnessSlider.Slider.Interactable = canChange;
        // For a blank light the sliders keep their last range and values, and are only locked.
        if (_currentLight.isBlank || Controller.OrNull() is not { } controller)
            return;
        var (min, max) = (_currentLight.MinBrightness, _currentLight.MaxBrightness);
        // The new range must not change the stored values.
        float brightness = controller.GetLightIntensity(), rotation = controller.GetLightRotation();
        _brightnessSlider.SetAvailableValues(min, max, min, max);
        // Puts back what the new range may have clamped. With 3 stored, a slider at 1 and a new
        // range of 2 to 4, the slider could jump to 2 and report that as a change; the 3 read
        // beforehand then restores it.
        _brightnessSlider.Slider.Value = brightness;
        _rotationSlider.Slider.Value = rotation;
    }

    [Callable]
    public void SliderValueChanged_LightAngle(float inValue) => Controller.OrNull()?.ChangeLightRotation(inValue);

    /// <summary>
    /// Passes the value on unchanged, so the range set in RefreshSliders is the only limit applied
    /// here.
    /// </summary>
    [Callable]
    public void SliderValueChanged_LightIntensity(float inValue) => Controller.OrNull()?.ChangeLightIntensity(inValue);
}
