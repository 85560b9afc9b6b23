/// <summary>Shows how much the player has of a currency. The number counts up or down after large changes.</summary>
public class UI_CurrencyDisplay : BehaviourBase
{
    public enum CurrencyDisplayType { LIKES = 0, LOCKPICKS = 1, STAR_FRAGMENTS = 2 }

    private const int LargestJump = 10;
    private const float CountSeconds = 0.25f;

    /// <summary>Numbers with more characters than 999,999 are written smaller, so that all currencies have room beside each other.</summary>
    private const int UsualLength = 7;

    public CurrencyDisplayType currencyDisplayType;

    /// <summary>The label. If null, the one on the same object is used.</summary>
    [Authored] private KxTextLabel? _currencyText;

    /// <summary>
    /// The value read last, which is where a running count will end, not necessarily the number on
    /// screen. Refresh uses it as the start of the next count.
    /// </summary>
    private int _lastCurrencyValue;

    private string? CurrencyDefId => currencyDisplayType switch
    {
        CurrencyDisplayType.LIKES => CraftableItemDefDefines.CURRENCY_LIKE,
        CurrencyDisplayType.LOCKPICKS => CraftableItemDefDefines.CURRENCY_LOCKPICK,
        CurrencyDisplayType.STAR_FRAGMENTS => CraftableItemDefDefines.CURRENCY_STARFRAGMENT,
        _ => null,
    };

    public static bool ItemIsCurrency(Item item) => item.ItemType == ItemType.Currency;

    public int GetCurrentValue()
    {
        switch (currencyDisplayType)
        {
            case CurrencyDisplayType.LIKES: return UserManager.Me?.Likes ?? 0;
            case CurrencyDisplayType.LOCKPICKS: return UserManager.Me?.Lockpicks ?? 0;
            case CurrencyDisplayType.STAR_FRAGMENTS: return UserManager.Me?.StarFragments ?? 0;
            default:
                Dbg.LogError($"unrecognized currencyDisplayType:{currencyDisplayType}, returning -1");
                return -1;
        }
    }

    protected override void OnStart()
    {
        if (!_currencyText.Exists())
            _currencyText = Get<KxTextLabel>();
        // Stays blank until ShowFirst finds a user, so that no 0 appears before the real amount is
        // known.
        Show("");
        this.Listen<InventoryItemChangedEvent>(OnItemChanged);
        this.Listen<InventoryItemRemovedEvent>(OnItemRemoved);
        this.Listen<InventoryListResponse>(OnItemList);
        Scenes.SceneLoaded += OnSceneLoaded;
        StartRoutine(ShowFirst());
    }

    protected override void OnDestroy()
    {
        // Scenes.SceneLoaded is a static event that outlives this object. Without this line it
        // would go on calling a destroyed display.
        Scenes.SceneLoaded -= OnSceneLoaded;
    }

    private IEnumerator ShowFirst()
    {
        while (UserManager.Me is null)
            yield return null;
        _lastCurrencyValue = GetCurrentValue();
        Show(NumberText.Write(_lastCurrencyValue));
    }

    private void OnSceneLoaded(Scene scene)
    {
        // Writes the label only. _lastCurrencyValue stays as it is, so the next Refresh still
        // measures its jump from the value stored before.
        if (currencyDisplayType == CurrencyDisplayType.LOCKPICKS)
            Show(NumberText.Write(GetCurrentValue()));
    }

    private void OnItemChanged(InventoryItemChangedEvent changed)
    {
        // The pattern rules out a null defID first. Otherwise an item without a definition would
        // match a display whose CurrencyDefId is null.
        if (changed.Item.defID is { } id && id == CurrencyDefId)
            Refresh();
    }

    private void OnItemRemoved(InventoryItemRemovedEvent removed)
    {
        // Reacts to the removal of any currency, not just the one shown. If this one hasn't
        // changed, the difference is 0 and the same number is written again.
        if (ItemIsCurrency(removed.Item))
            Refresh();
    }

    private void OnItemList(InventoryListResponse list)
    {
        if (list.Items.Exists(ItemIsCurrency))
            Refresh();
    }

    private void Refresh()
    {
        int old = _lastCurrencyValue;
        _lastCurrencyValue = GetCurrentValue();
        // Stop a number that is still counting towards the old value.
        Tweens.Kill(this);
        // From 100 to 110 the difference is 10 and the new number appears at once; from 100 to 111
        // it counts up for a quarter of a second. Passing this as the last argument lets
        // Tweens.Kill(this) find the count.
        if (Math.Abs(_lastCurrencyValue - old) > LargestJump)
            Tweens.Run(old, _lastCurrencyValue, CountSeconds, value => Show(NumberText.Write((int)MathF.Round(value))), this).Eased(Ease.InQuad);
        else
            Show(NumberText.Write(_lastCurrencyValue));
    }

    private void Show(string text)
    {
        if (_currencyText.Exists())
            _currencyText.Text = text.Length > UsualLength ? $"<size=68%>{text}</size>" : text;
    }
}
