/// <summary>Asks whether to keep the changes to an item. Shows the item with them.</summary>
[NotYetUsed("For windows that change items and ask before they close. Dyeing has its own question, which also names the price.")]
public class UI_Window_ApplyItemChanges : UI_MessageWindow<bool>
{
    [Authored] private TexturePicture _rawImage;

    public static void OpenWindow(Item inItem, Action<bool>? inResponseCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_ApplyItemChanges>(window => window.Setup(inItem, inResponseCallback));

    public static void QueueWindow(Item inItem, Action<bool>? inResponseCallback) => CoreWindowManager.QueueWindow<UI_Window_ApplyItemChanges>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItem, inResponseCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ApplyItemChanges>();

    public void Setup(Item inItem, Action<bool>? inResponseCallback)
    {
        // Closing the window without pressing a button gives the callback false, the same as
        // declining.
        Expect(inResponseCallback, ifClosed: false);
        // With Updating, a rendered model is drawn again in each frame, but IconManager falls back
        // to a single rendering if it finds no particles or moving parts.
        IconManager.instance.OrFail().AssignIconToRawImage(inItem, null, null, _rawImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }

    [Callable]
    public void BtnClicked_Response(bool inAnswer) => Answer(inAnswer);

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // Releasing only marks the icon's entry. IconManager destroys its model and texture in a
        // later update, once loading has ended. The manager itself may be gone by now, hence the
        // null check.
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_rawImage);
    }
}
