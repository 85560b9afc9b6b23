/// <summary>Asks whether to keep the changes to an item. Shows the item with them.</summary>
[NotYetUsed("For windows that change items and ask before they close. Dyeing has its own question, which also names the price.")]
public class UI_Window_ApplyItemChanges : UI_Window
{
    [Authored] private TexturePicture _rawImage;

    private Action<bool>? _responseCallback;

    public static void OpenWindow(Item inItem, Action<bool>? inResponseCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_ApplyItemChanges>(window => window.Setup(inItem, inResponseCallback));

    public static void QueueWindow(Item inItem, Action<bool>? inResponseCallback) => CoreWindowManager.QueueWindow<UI_Window_ApplyItemChanges>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItem, inResponseCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ApplyItemChanges>();

    public void Setup(Item inItem, Action<bool>? inResponseCallback)
    {
        _responseCallback = inResponseCallback;
        IconManager.instance.OrFail().AssignIconToRawImage(inItem, null, null, _rawImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }

    [Callable]
    public void BtnClicked_Response(bool inAnswer)
    {
        Answer(inAnswer);
        Close(true);
    }

    /// <summary>A window that is closed without an answer means "no".</summary>
    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        Answer(false);
    }

    private void Answer(bool answer)
    {
        var callback = _responseCallback;
        _responseCallback = null;
        callback?.Invoke(answer);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_rawImage);
    }
}
