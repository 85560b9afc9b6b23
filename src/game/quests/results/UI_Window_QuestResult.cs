/// <summary>Base of the windows at the end of a quest. They ask whether the player wants to leave. Closing the window means staying.</summary>
public abstract class UI_Window_QuestResult<T> : UI_MessageWindow<bool> where T : UI_Window_QuestResult<T>
{
    protected override bool HoldsInput => true;

    /// <param name="inResultCallback">Gets true if the player wants to leave.</param>
    /// <returns>The name of the window.</returns>
    public static string OpenWindow(Action<bool> inResultCallback)
    {
        CoreWindowManager.OpenWindow<T>(window => window.Setup(inResultCallback), failed: () => inResultCallback(false));
        return typeof(T).Name;
    }

    public static void QueueWindow(Action<bool> inResultCallback) =>
        CoreWindowManager.QueueWindow<T>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inResultCallback),
            failed: () => inResultCallback(false));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<T>();

    public virtual void Setup(Action<bool> inResultCallback) => Expect(inResultCallback, ifClosed: false);

    [Callable]
    public void BtnClicked_Leave() => Answer(true);

    [Callable]
    public void BtnClicked_Cancel() => Answer(false);

    public override void OnBackButton() => BtnClicked_Cancel();

    /// <summary>Shows a picture as soon as it has loaded.</summary>
    protected static void ShowPicture(ImageDefComponent? picture, KxImage image)
    {
        image.Enabled = false;
        if (picture is not null)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(
                picture, image, CoreSharedUtils.EImageQuality.HQ, sprite => image.OrNull()?.Enabled = sprite.Exists());
        }
    }
}
