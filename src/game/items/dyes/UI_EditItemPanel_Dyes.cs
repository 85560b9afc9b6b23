/// <summary>
/// Lets the player choose a dye, or the original colour, for each area of an item. Dyes are used up only after the player has
/// confirmed.
/// </summary>
public class UI_EditItemPanel_Dyes : BehaviourBase
{
    /// <summary>The dye that the player has chosen for one area.</summary>
    public class DyeAssignment(UI_ColorChannelTab channelTab, Item? dye)
    {
        public readonly UI_ColorChannelTab channelTab = channelTab;
        public Item? dye = dye;

        /// <summary>False without a choice, and if the area has the chosen colour already. Such a dye isn't used up.</summary>
        internal bool ChangesColor => channelTab.TargetColor is { } color && !color.Equals(channelTab.CurrentColor);
    }

    [Authored] private UI_TabGroup _colorChannelTabGroup;

    /// <summary>The tabs of all areas that an item can have.</summary>
    [Authored] private List<UI_ColorChannelTab> _colorChannelTabs = [];
    [Authored] private UI_LazyItemList_EditItemDye _itemList;
    [Authored] private SceneObject _colorableGroup;
    [Authored] private SceneObject _notColorableGroup;
    [Authored] private TamselButton _applyBtn;

    private readonly List<DyeAssignment> _dyeAssignments = [];
    private Item? _item;
    private DyeAssignment? _selectedColorChannelTab;
    private bool _isShowingChannel;

    public Item? SelectedDyeItem => _itemList.CurrentlySelectedData;

    protected override void OnCreate()
    {
        _itemList.OnItemSelected += OnDyeSelected;
        this.Listen<InventoryItemRemovedEvent>(_ => DropMissingDyes());
    }

    public void Setup(Item item)
    {
        _item = item;
        _dyeAssignments.Clear();
        var colors = item.GetComponent<ColorableItemComponent>();
        int channels = colors?.AvailableChannels ?? 0;
        for (int i = 0; i < _colorChannelTabs.Count; i++)
        {
            var tab = _colorChannelTabs[i];
            tab.SceneObject.SetActive(i < channels);
            if (i >= channels)
                continue;
            tab.TargetColor = null;
            tab.CurrentColor = colors!.GetColor(i);
            tab.DefaultColor = colors.GetDefaultColor(i);
            _dyeAssignments.Add(new DyeAssignment(tab, null));
        }
        _colorableGroup.SetActive(channels > 0);
        _notColorableGroup.SetActive(channels == 0);
        RefreshPreview();
        if (channels > 0)
            _colorChannelTabGroup.Setup(-1, OnChannelSelected);
    }

    /// <summary>Shows the chosen colours on the stage.</summary>
    public void RefreshPreview()
    {
        UI_Stage_3DItem.instance.OrNull()?.SetColors(
            [.. _dyeAssignments.Select(static channel => channel.channelTab.TargetColor ?? channel.channelTab.CurrentColor)]);
        _applyBtn.Interactable = _dyeAssignments.Exists(static channel => channel.ChangesColor);
    }

    /// <summary>Selects the area's dye in the list. The choices for the areas stay as they are.</summary>
    private void OnChannelSelected(int index)
    {
        if (index < 0 || index >= _dyeAssignments.Count || _selectedColorChannelTab == _dyeAssignments[index])
            return;
        _selectedColorChannelTab = _dyeAssignments[index];
        ShowSelected(_selectedColorChannelTab.dye);
        _itemList.Refresh();
    }

    private void ShowSelected(Item? dye)
    {
        if (dye == SelectedDyeItem)
            return;
        _isShowingChannel = true;
        if (dye is not null)
            (_itemList.CurrentSearchString, _itemList.CategoryIndex) = ("", -1);
        _itemList.SelectItem(dye);
        _isShowingChannel = false;
    }

    private void OnDyeSelected(Item? dye)
    {
        if (_isShowingChannel || _selectedColorChannelTab is not { } channel)
            return;
        channel.dye = dye;
        channel.channelTab.TargetColor = dye?.GetDefComponent<ColorDefComponent>()?.color;
        RefreshPreview();
        _itemList.Refresh();
    }

    [Callable]
    public void BtnClicked_ClearColorChannel(int channel) => Assign(channel, null);

    [Callable]
    public void BtnClicked_UndyeColorChannel(int channel) => Assign(channel, _dyeAssignments[channel].channelTab.DefaultColor);

    private void Assign(int channel, HSVColor? withoutDye)
    {
        var assignment = _dyeAssignments[channel];
        assignment.dye = null;
        assignment.channelTab.TargetColor = withoutDye;
        if (assignment == _selectedColorChannelTab)
            ShowSelected(null);
        _itemList.Refresh();
        RefreshPreview();
    }

    /// <summary>The player can trade in front of this window. Areas keep their colour if their dye is gone.</summary>
    private void DropMissingDyes()
    {
        for (int i = 0; i < _dyeAssignments.Count; i++)
        {
            if (_dyeAssignments[i].dye is { } dye && (UserManager.Me?.Inventory.Contains(dye.Id) != true || GetAvailableDyeCount(dye) < 0))
                Assign(i, null);
        }
    }

    /// <summary>How much of a dye is left, if all choices are applied.</summary>
    public int GetAvailableDyeCount(Item dye) =>
        (dye.GetComponent<QuantityItemComponent>()?.value ?? 0) - _dyeAssignments.Count(channel => channel.dye?.Id == dye.Id && channel.ChangesColor);

    [Callable]
    public void BtnClicked_Apply()
    {
        var operations = _dyeAssignments.Select(static (channel, index) => (channel, index))
            .Where(static entry => entry.channel.ChangesColor)
            .Select(static entry => (entry.channel.dye, entry.index)).ToList();
        if (operations.Count > 0)
            UI_Window_DyeConfirmation.OpenWindow(operations, confirmed => Apply(operations, confirmed));
    }

    private void Apply(List<(Item? Dye, int Channel)> operations, bool confirmed)
    {
        if (!confirmed || _item is null)
            return;
        Send(_item, operations).FireAndForget();
        // From now on, the server subtracts the dyes. While the window closes, the stage keeps the new colours.
        _dyeAssignments.Clear();
        _selectedColorChannelTab = null;
        UI_Window_EditItem.CloseWindow();
    }

    /// <summary>Asks the server to dye the item. The answer comes after this window has closed, so a popup reports failures.</summary>
    private static async Task Send(Item item, List<(Item? Dye, int Channel)> operations)
    {
        var dyed = operations.FindAll(static operation => operation.Dye is not null);
        var answer = await InventoryXtHandler.RequestDyeItem(item.Id,
            [.. dyed.Select(static operation => operation.Dye!.Id)], [.. dyed.Select(static operation => operation.Channel)],
            [.. operations.Where(static operation => operation.Dye is null).Select(static operation => operation.Channel)]);
        // A lost connection has a message of its own.
        if (answer is { Success: true } || !NetworkManager.IsLoggedIn)
            return;
        UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(
            answer is null ? LocalizationDefDefines.UI_NOANSWER : LocalizationDefDefines.INVENTORY_DYEINGFAILED));
        if (UI_Stage_3DItem.instance.OrNull() is { Item: { } shown } stage && shown.Id == item.Id)
            await stage.SetItem(item);
    }

    /// <summary>Called when the window closes. Colours that were not applied are no longer shown.</summary>
    public void Leave()
    {
        if (_dyeAssignments.Count == 0)
            return;
        foreach (var channel in _dyeAssignments)
            channel.channelTab.TargetColor = null;
        RefreshPreview();
    }
}
