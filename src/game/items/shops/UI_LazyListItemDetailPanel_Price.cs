using System.Globalization;

/// <summary>Shows the price of a list's chosen thing, and lets the player choose a number of pieces.</summary>
public abstract class UI_LazyListItemDetailPanel_Price<T> : UI_LazyListItemDetailPanel<T> where T : class
{
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private UI_ItemCraftRequirement _requirementTemplate;
    [Authored] private Transform _requirementParent;
    [Authored] private InputField _quantityInputField;
    [Authored] protected SceneObject _quantityGroup;

    /// <summary>Makes the thing, or takes it apart.</summary>
    [Authored] protected KxButton _craftBtn;

    /// <summary>Plays while the button is held.</summary>
    [Authored] private TamselAudioInfo _craftSound = new();

    protected readonly List<UI_ItemCraftRequirement> _requirementItems = [];
    private int _chosenQuantity = 1;
    private bool _craftingInProgress;

    /// <summary>The highest number that the player can choose now.</summary>
    protected virtual int MaxQuantity => ShopLimits.MaxQuantity;

    public int ChosenQuantity
    {
        get => _chosenQuantity;
        set
        {
            Choose(value);
            _quantityInputField.SetSilently(_chosenQuantity.ToString(CultureInfo.InvariantCulture));
        }
    }

    protected override void OnCreate()
    {
        _craftBtn.onLongPressProgress.Add(LongPressProgress_Craft);
        _craftBtn.onLongPressCancel.Add(LongPressEnd_Craft);
        _craftBtn.onLongPressEnd.Add(LongPressEnd_Craft);
    }

    protected override void OnUpdate()
    {
        // A key can start a machine while the button is held. Another button then takes its place, and it never tells that the press has ended.
        if (_craftingInProgress && !_craftBtn.SceneObject.Active)
            LongPressEnd_Craft();
    }

    private void LongPressProgress_Craft(float progress)
    {
        if (_craftingInProgress)
            return;
        _craftingInProgress = true;
        _craftSound.Play(SceneObject);
    }

    private void LongPressEnd_Craft()
    {
        _craftingInProgress = false;
        _craftSound.Stop(SceneObject);
    }

    private void Choose(int wanted)
    {
        int quantity = Math.Clamp(wanted, 1, MaxQuantity);
        if (quantity == _chosenQuantity)
            return;
        _chosenQuantity = quantity;
        RefreshCosts();
    }

    protected abstract BaseDef? DefOf(T data);

    public override void Setup(T? inData)
    {
        base.Setup(inData);
        FadeWithSelection(_canvasGroup);
        if (Data is null || DefOf(Data) is not { } thing)
            return;
        _nameText.Text = thing.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Name Missing";
        _rarityBadge.Setup(thing.GetComponent<PurchaseableDefComponent>()?.Good ?? thing);
        _chosenQuantity = 1;
        _quantityInputField.SetSilently("1");
        SpawnRequirementItems(thing.GetComponent<PurchaseableDefComponent>());
    }

    private void SpawnRequirementItems(PurchaseableDefComponent? price)
    {
        foreach (var row in _requirementItems)
            row.SceneObject.Destroy();
        _requirementItems.Clear();
        foreach (var cost in price?.Cost ?? [])
        {
            var row = _requirementTemplate.SceneObject.Copy(_requirementParent.SceneObject).Get<UI_ItemCraftRequirement>()!;
            row.Setup(cost, _chosenQuantity);
            row.SceneObject.SetActive(true);
            _requirementItems.Add(row);
        }
    }

    protected virtual void RefreshCosts()
    {
        foreach (var row in _requirementItems)
            row.Refresh(_chosenQuantity);
    }

    // Beyond the highest number, it begins at one again.

    [Callable]
    public void BtnClicked_IncreaseChosenQuantity() => ChosenQuantity = _chosenQuantity == MaxQuantity ? 1 : _chosenQuantity + 1;

    [Callable]
    public void BtnClicked_DecreaseChosenQuantity() => ChosenQuantity = _chosenQuantity == 1 ? MaxQuantity : _chosenQuantity - 1;

    /// <summary>Updates the price while the player types. An amount that isn't possible is corrected when the player leaves the field.</summary>
    [Callable]
    public void InputChanged_ChosenQuantity(string text)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out int quantity))
            Choose(quantity);
    }

    [Callable]
    public void InputEnded_ChosenQuantity(string text) =>
        ChosenQuantity = int.TryParse(text, CultureInfo.InvariantCulture, out int quantity) ? quantity : _chosenQuantity;
}
