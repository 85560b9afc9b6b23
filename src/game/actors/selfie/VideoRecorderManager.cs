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
        if (Keyboard.WasPressed(PhotoKey) && Avatar_Local.instance.Exists())
            TakeScreenshot(isHidingUI: false);
        if (Keyboard.WasPressed(FilmKey) && Avatar_Local.instance.Exists())
            ToggleRecording();
        WatchRecording();
    }

    public override void Deinit()
    {
        base.Deinit();
        KeepFilms();
    }

    protected override void OnQuit() => KeepFilms();

    public void TakeScreenshot(bool isHidingUI) => _screenShots.OrNull()?.TakeScreenShot(isHidingUI, OnSelfieTaken);

    /// <summary>Tells the server what the photo shows, so that it counts for challenges.</summary>
    private void OnSelfieTaken(Texture screenshot)
    {
        string place = Avatar_Local.instance.OrNull()?.GetLocation()?.defID ?? "";
        AnalyticsXtHandler.RequestAnalyticsSelfieCreate(place, PlayerCamera.instance.OrFail().GetLandmarksOrItemsInView());
        _shutterSfx.OrNull()?.PlaySound();
        if (!_flash.Exists())
            return;
        _flash.SceneObject.SetActive(true);
        _flash.Alpha = 1;
        _flash.TweenAlpha(0, FlashSeconds).On(TweenTime.Unscaled).OnComplete(() => _flash.OrNull()?.SceneObject.SetActive(false));
    }
}
