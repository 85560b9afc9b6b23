/// <summary>Rows of things to offer are marked while their thing is offered, whatever was clicked last.</summary>
internal static class OfferMarks
{
    /// <summary>Keeps a row in a list of things marked for as long as the player offers its thing in a trade.</summary>
    public static void FollowOffer(this UI_LazyListItem<Item> row)
    {
        row.Listen<ItemAddedToTradeMessage>(OnOfferChanged);
        row.Listen<ItemRemovedFromTradeMessage>(OnOfferChanged);

        void OnOfferChanged(TradeItemMessage message)
        {
            if (message.ItemOwnerIsMe && message.Item.Id == row.Data?.Id)
                row.ShowIsOffered();
        }
    }

    public static void ShowIsOffered(this UI_LazyListItem<Item> row) =>
        row.Button.OrNull()?.SetIsOnNoNotify(row.Data is { } item && TradeManager.instance.OrFail().IsOffered(item));
}
