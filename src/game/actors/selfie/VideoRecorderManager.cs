/// <summary>Takes photos and films of the game.</summary>
public partial class VideoRecorderManager : SingletonManagerBase<VideoRecorderManager>
{
    /// <summary>Photos with the interface.</summary>
    private const Key PhotoKey = Key.F6;
    private const Key FilmKey = Key.F7;

    private const float FlashSeconds = 0.4f;

    [Authored] private ScreenShotHandler? _screenShots;
    [Authored] private AlphaGroup? _flash;
    [Authored] private TamselAudioUI? _shutterSfx;

    public override void MUpdate()
    {
        if (Keyboard.WasReleased(PhotoKey))
            TakeScreenshot(isHidingUI: false);
        if (Keyboard.WasReleased(FilmKey))
            ToggleRecording();
        WatchRecording();
    }

    public override void Deinit()
    {
        base.Deinit();
        KeepFilms();
    }

    protected override void OnQuit() => KeepFilms();

    public void TakeScreenshot(bool isHidingUI)
    {
        // The flash of the last photo must not brighten this one.
        _flash.OrNull()?.SceneObject.SetActive(false);
        _screenShots.OrNull()?.TakeScreenShot(isHidingUI, OnSelfieTaken);
    }

    private void OnSelfieTaken(Texture screenshot)
    {
        // Tell the server what photos of the world show, because they count for challenges.
        if (Avatar_Local.instance.OrNull() is { } avatar && PlayerCamera.instance.OrNull() is { } view)
            AnalyticsXtHandler.RequestAnalyticsSelfieCreate(avatar.GetLocation()?.defID ?? "", view.GetLandmarksOrItemsInView());
        _shutterSfx.OrNull()?.PlaySound();
        if (!_flash.Exists())
            return;
        Tweens.Kill(_flash);
        _flash.SceneObject.SetActive(true);
        _flash.Alpha = 1;
        _flash.TweenAlpha(0, FlashSeconds).On(TweenTime.Unscaled).OnComplete(() => _flash.OrNull()?.SceneObject.SetActive(false));
    }
}
