/// <summary>A window of the star shop. The server says what is on sale.</summary>
public abstract class UI_Window_StarShop : UI_Window_FilledShop
{
    private CancellationTokenSource _cancellationTokenSource = new();

    /// <summary>Cancels what is still loading, and returns the token for whatever loads next.</summary>
    protected CancellationToken Restart()
    {
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource = new CancellationTokenSource();
        return _cancellationTokenSource.Token;
    }

    public override void OnOpen()
    {
        base.OnOpen();
        ShopManager.Instance.AstralShopWindowVisitRecord.RecordVisit();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _cancellationTokenSource.Cancel();
    }
}
