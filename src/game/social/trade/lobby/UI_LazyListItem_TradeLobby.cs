/// <summary>A thing that one of the two offers.</summary>
public abstract class UI_LazyListItem_TradeLobby : UI_LazyListItem_Item
{
    public override void MarkAsSelected(bool inIsSelected) { }
}

/// <summary>A thing that the player offers. A button takes it back.</summary>
public class UI_LazyListItem_TradeLobbyMine : UI_LazyListItem_TradeLobby
{
    [Callable]
    public void BtnClicked_Remove()
    {
        if (Data is { } item)
            TradeManager.instance.OrFail().RemoveItemFromTrade(item);
    }
}

/// <summary>A thing that the other player offers.</summary>
public class UI_LazyListItem_TradeLobbyTheirs : UI_LazyListItem_TradeLobby;
