using System.Globalization;

/// <summary>Asks how many pieces of a thing the player wants to offer.</summary>
public class UI_Window_TradeItemQuantity : UI_Window
{
    private const int MostPieces = 99;

    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_RarityBadge _rarityBadge;

    /// <summary>How many pieces the player keeps.</summary>
    [Authored] private KxTextLabel _ownedCountText;
    [Authored] private InputField _quantityInput;
    [Authored] private TamselButton _moreButton;

    private int _itemQuantity = 1;
    private int _chosenQuantity;
    private Action<int>? _onResult;

    public static void OpenWindow(Item inItem, Action<int> inOnResult) =>
        CoreWindowManager.OpenWindow<UI_Window_TradeItemQuantity>(window => window.Setup(inItem, inOnResult));

    public static void QueueWindow(Item inItem, Action<int> inOnResult) => CoreWindowManager.QueueWindow<UI_Window_TradeItemQuantity>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItem, inOnResult));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeItemQuantity>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeEndedMessage>(_ => Close());
        this.Listen<TradeConfirmationInitiatedMessage>(_ => Close());
    }

    public void Setup(Item inItem, Action<int> inOnResult)
    {
        _onResult = inOnResult;
        _nameText.Text = inItem.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inItem.Def?.defName ?? "";
        _itemImage.Setup(inItem);
        _rarityBadge.Setup(inItem.Def);
        _itemQuantity = inItem.GetComponent<QuantityItemComponent>()?.value ?? 1;
        ChosenQuantity = 1;
    }

    public int ChosenQuantity
    {
        get => _chosenQuantity;
        set
        {
            _chosenQuantity = Math.Clamp(value, 0, Math.Min(_itemQuantity, MostPieces));
            _quantityInput.SetSilently(_chosenQuantity.ToString(CultureInfo.InvariantCulture));
            // With fewer pieces, "more" begins at one again.
            _moreButton.Interactable = _chosenQuantity < MostPieces || _itemQuantity == MostPieces;
            int left = _itemQuantity - _chosenQuantity;
            _ownedCountText.Text = left > MostPieces ? $"{MostPieces}+" : $"{left}";
        }
    }

    [Callable]
    public void BtnClicked_Increase() => ChosenQuantity = _chosenQuantity == _itemQuantity ? 1 : _chosenQuantity + 1;

    [Callable]
    public void BtnClicked_Decrease() => ChosenQuantity = _chosenQuantity <= 1 ? _itemQuantity : _chosenQuantity - 1;

    [Callable]
    public void InputEnded_ChosenQuantity(string text) =>
        ChosenQuantity = int.TryParse(text, CultureInfo.InvariantCulture, out int quantity) ? quantity : _chosenQuantity;

    [Callable]
    public void BtnClicked_OK()
    {
        _onResult?.Invoke(_chosenQuantity);
        Close();
    }
}
