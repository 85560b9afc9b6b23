/*
 * Moves the shown progress a little each frame towards the value last given to SetProgress and
 * draws it as a bar and a percentage. The panel is active only while the shown value lies strictly
 * between 0 and 1, so it stays until the bar itself has caught up with the end. Once closed, the
 * window sends OnLoadingUIClosed.
 */
using System.Globalization;

/// <summary>Shows the progress of a level's download.</summary>
public class UI_GlobalWindow_Loading : UI_GlobalWindow<UI_GlobalWindow_Loading>
{
    public SceneObject panelProgressBar;
    public Picture imageProgressBar;
    public Label labelProgressBarPercentage;

    private float _desiredProgress;
    private float _currentProgress;

    /// <summary>How far the bar may move in this frame: from empty to full takes at least a second.</summary>
    public float MaxDelta => Clock.DeltaTime;

    protected override void MAwake()
    {
        base.MAwake();
        if (Get<AlphaGroup>() is { } group)
            group.Alpha = 0;
    }

    /// <param name="inProgress">From 0 to 1.</param>
    [NotYetUsed("For scenes that download levels themselves.")]
    public void SetProgress(float inProgress)
    {
        // Zero empties the bar at once, so a new download doesn't start by running backwards.
        // Other values are approached step by step.
        if (inProgress == 0)
            _currentProgress = 0;
        _desiredProgress = inProgress;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _currentProgress = Maths.MoveTowards(_currentProgress, _desiredProgress, MaxDelta);
        bool isLoading = _currentProgress is > 0 and < 1;
        if (panelProgressBar.ActiveSelf != isLoading)
            panelProgressBar.SetActive(isLoading);
        if (!isLoading || imageProgressBar.FillAmount == _currentProgress)
            return;
        imageProgressBar.FillAmount = _currentProgress;
        // A fill of 0.256 gives "26%".
        labelProgressBarPercentage.Text = MathF.Round(imageProgressBar.FillAmount * 100).ToString(CultureInfo.InvariantCulture) + "%";
    }

    public override void OnCloseComplete()
    {
        base.OnCloseComplete();
        CoreMessageManager.SendMessage(CoreEventID.OnLoadingUIClosed);
    }
}
