/// <summary>Base of the windows at the end of a quest. They ask whether the player wants to leave. Closing the window means staying.</summary>
public abstract class UI_Window_QuestResult<T> : UI_Window where T : UI_Window_QuestResult<T>
{
    private Action<bool>? _resultCallback;

    protected override bool HoldsInput => true;

    /// <param name="inResultCallback">Gets true if the player wants to leave.</param>
    /// <returns>The name of the window.</returns>
    public static string OpenWindow(Action<bool> inResultCallback)
    {
        CoreWindowManager.OpenWindow<T>(window => window.Setup(inResultCallback));
        return typeof(T).Name;
    }

    public static void QueueWindow(Action<bool> inResultCallback) =>
        CoreWindowManager.QueueWindow<T>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inResultCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<T>();

    public virtual void Setup(Action<bool> inResultCallback) => _resultCallback = inResultCallback;

    [Callable]
    public void BtnClicked_Leave() => PopupAnswer.Give(this, ref _resultCallback, true);

    [Callable]
    public void BtnClicked_Cancel() => PopupAnswer.Give(this, ref _resultCallback, false);

    public override void OnBackButton() => BtnClicked_Cancel();

    public override void OnClose(bool inAnimate)
    {
        var unanswered = _resultCallback;
        _resultCallback = null;
        unanswered?.Invoke(false);
        base.OnClose(inAnimate);
    }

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
