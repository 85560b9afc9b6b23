/// <summary>A panel for scenes that download content packs themselves.</summary>
[NotYetUsed("For scenes that download content packs themselves. The start of the game shows its download on the loading screen.")]
public class UI_TarDownloader : BehaviourBase
{
    private const float Fade = 0.25f;

    private static UI_TarDownloader? _instance;

    public static UI_TarDownloader? instance => _instance.OrNull();

    public AlphaGroup groupOnOff;
    public SceneObject groupProgressBar;
    public Slider progressBar;
    public Label labelPercentage;
    public Label labelProgressText;
    public Label labelEstimatedTime;
    public Label labelCurrentTarName;

    protected override void OnStart() => _instance = this;

    protected override void OnDestroy()
    {
        // If another panel has registered itself since, its reference must survive the end of this
        // one.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void OnUpdate()
    {
        if (!groupOnOff.SceneObject.Active || !TarDownloaderCore.instance.Exists())
            return;
        // The slider runs from 0 to 1. A value of 0.004 rounds to 0 and 0.996 to 100, and both
        // hide the bar; 0.994 gives 99 and still shows it.
        int percent = (int)MathF.Round(progressBar.Value * 100);
        labelPercentage.Text = $"{percent}%";
        groupProgressBar.SetActive(percent is >= 1 and <= 99);
    }

    public void Open()
    {
        // Set before the object becomes active, so that the fade starts from invisible.
        groupOnOff.Alpha = 0;
        groupOnOff.SceneObject.SetActive(true);
        groupOnOff.TweenAlpha(1, Fade);
    }

    /// <summary>
    /// The object stays active until the fade is over, because switching it off at once would cut
    /// the fade short.
    /// </summary>
    public void Close() => groupOnOff.TweenAlpha(0, Fade).OnComplete(() => groupOnOff.SceneObject.SetActive(false));

    public void SetProgressLabel(string text) => labelProgressText.Text = text;
    /// <summary>
    /// The percentage label isn't set here: OnUpdate derives it from the slider's value.
    /// </summary>
    public void SetProgressSlider(float value) => progressBar.SetSilently(value);
    public void SetEstimatedTimeLabel(string text) => labelEstimatedTime.Text = text;
    public void SetCurrentTarNameLabel(string text) => labelCurrentTarName.Text = text;
}
