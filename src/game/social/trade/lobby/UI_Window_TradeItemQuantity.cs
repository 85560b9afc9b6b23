/*
 * Lets the player pick a number of pieces of one item and hands it to the callback given to
 * OpenWindow or QueueWindow. The buttons, the text field and OK all go through ChosenQuantity,
 * whose setter keeps the number in range and refreshes the display. Setup must store the item
 * before it sets the first quantity, because the upper limit comes from that item. The window does
 * not change the trade itself, and the callback must expect 0 as a result. If the base class
 * closes the window early, the callback is not called.
 */
using System.Globalization;

/// <summary>Asks how many pieces of a thing the player wants to offer.</summary>
public class UI_Window_TradeItemQuantity : OfferingWindow
{
    private const int MostPieces = 99;

    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_RarityBadge _rarityBadge;

    /// <summary>How many pieces the player keeps.</summary>
    [Authored] private KxTextLabel _ownedCountText;
    [Authored] private InputField _quantityInput;
    [Authored] private TamselButton _moreButton;

    private Item? _item;
    private int _chosenQuantity;
    private Action<int>? _onResult;

    public static void OpenWindow(Item inItem, Action<int> inOnResult) =>
        CoreWindowManager.OpenWindow<UI_Window_TradeItemQuantity>(window => window.Setup(inItem, inOnResult));

    public static void QueueWindow(Item inItem, Action<int> inOnResult) => CoreWindowManager.QueueWindow<UI_Window_TradeItemQuantity>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItem, inOnResult));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeItemQuantity>();

    /// <summary>How many pieces the player has. That can change while the window is open.</summary>
    private int Owned => _item?.GetComponent<QuantityItemComponent>()?.value ?? 1;

    public void Setup(Item inItem, Action<int> inOnResult)
    {
        (_item, _onResult) = (inItem, inOnResult);
        _nameText.Text = inItem.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inItem.Def?.defName ?? "";
        _itemImage.Setup(inItem);
        _rarityBadge.Setup(inItem.Def);
        ChosenQuantity = 1;
    }

    public int ChosenQuantity
    {
        get => _chosenQuantity;
        set
        {
            // With 5 pieces owned, 12 becomes 5 and -3 becomes 0. With 250 owned, the limit is 99.
            _chosenQuantity = Math.Clamp(value, 0, Math.Min(Owned, MostPieces));
            _quantityInput.SetSilently(_chosenQuantity.ToString(CultureInfo.InvariantCulture));
            // With fewer pieces, "more" begins at one again.
            _moreButton.Interactable = _chosenQuantity < MostPieces || Owned == MostPieces;
            int left = Owned - _chosenQuantity;
            // With 250 owned and 1 chosen, 249 are left and the text is "99+". With 5 owned and 2
            // chosen it is "3".
            _ownedCountText.Text = left > MostPieces ? $"{MostPieces}+" : $"{left}";
        }
    }

    /// <summary>
    /// Wraps around: with 5 owned, 5 is followed by 1.
    /// </summary>
    [Callable]
    public void BtnClicked_Increase() => ChosenQuantity = _chosenQuantity == Owned ? 1 : _chosenQuantity + 1;

    /// <summary>
    /// Wraps from 1 or 0 to all owned pieces, which the setter then limits: with 120 owned, 1 is
    /// followed by 99.
    /// </summary>
    [Callable]
    public void BtnClicked_Decrease() => ChosenQuantity = _chosenQuantity <= 1 ? Owned : _chosenQuantity - 1;

    /// <summary>
    /// Text that is not a whole number assigns the present quantity again, so the setter writes it
    /// back over the text.
    /// </summary>
    [Callable]
    public void InputEnded_ChosenQuantity(string text) =>
        ChosenQuantity = int.TryParse(text, CultureInfo.InvariantCulture, out int quantity) ? quantity : _chosenQuantity;

    [Callable]
    public void BtnClicked_OK()
    {
        // Applies the limit once more, because the stack may have shrunk since the last choice: 5
        // chosen with only 3 left becomes 3 before the callback gets it.
        ChosenQuantity = _chosenQuantity;
        _onResult?.Invoke(_chosenQuantity);
        Close();
    }
}
