/// <summary>The cards of all products that the player can buy now.</summary>
public class UI_IAPShopItems : BehaviourBase
{
    [Authored] private UI_IAPShopItem _shopItemTemplate;
    [Authored] private Transform _shopItemParent;

    /// <summary>Shown while there are no products.</summary>
    [Authored] private SceneObject? _noItemsGroup;
    [Authored] private UI_LoadingGroup _loading;

    private readonly List<UI_IAPShopItem> _shopItems = [];
    private CancellationTokenSource _cancellationTokenSource = new();

    /// <summary>Makes the cards anew. Ends when all pictures have come.</summary>
    public Task Setup()
    {
        Clear();
        if (IAPManager.instance.OrNull() is { Items: null } store)
        {
            // The offers are still on their way. Once they are there, the window calls this method again.
            _noItemsGroup.OrNull()?.SetActive(false);
            return _loading.Load(store.GetIAPs);
        }
        var cancel = _cancellationTokenSource.Token;
        _noItemsGroup.OrNull()?.SetActive(IAPManager.instance.OrNull()?.Available.Any() != true);
        return Task.WhenAll((IAPManager.instance.OrNull()?.Available ?? []).Select(AddCard).ToList());

        Task AddCard(IAPItem product)
        {
            var card = _shopItemTemplate.SceneObject.Copy(_shopItemParent.SceneObject, active: true).Get<UI_IAPShopItem>()!;
            _shopItems.Add(card);
            return card.Setup(product, cancel);
        }
    }

    /// <summary>Removes the cards. Pictures that are still loading no longer matter.</summary>
    public void Clear()
    {
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource = new CancellationTokenSource();
        _shopItems.ForEach(static card => card.SceneObject.Destroy());
        _shopItems.Clear();
    }
}
