/// <summary>Shows over a young plant how many seconds it still needs. It disappears with the plant.</summary>
public class UI3D_PlantTimer : UI_ScreenSpaceTransform
{
    private const string Bundle = "sanctuary/greenhouse/PlantTimer";

    [Authored] private KxTextLabel _timeText;

    private SanctuaryGreenHousePlot? _plot;
    private long _shownSeconds = -1;

    /// <param name="plant">The young plant, below its plot.</param>
    internal static void ShowOver(SceneObject plant) =>
        UI_ScreenSpaceTransformCanvas.instance.OrNull()?.InstantiateFromBundleAndSetTarget<UI3D_PlantTimer>(
            Bundle, plant.Transform, UI_ScreenSpaceTransformCanvas.ScreenSpaceTransformType.SanctuaryItem);

    public override void UpdateVisibilityAndAlpha()
    {
        base.UpdateVisibilityAndAlpha();
        // While players choose a plot, its marker shows the time. Once the greenhouse has more beds, the old ones and their timers are hidden.
        // Photos and films without names show no timers either.
        if (HideNamebarsCommand.Hidden || SanctuaryController.instance.OrNull() is not { currentState: SanctuaryController.EState.None }
            || TargetTransform.OrNull()?.SceneObject.Active == false)
            CanvasGroup.Alpha = DestAlpha = 0;
        _plot = _plot.OrNull() ?? TargetTransform.OrNull()?.SceneObject.GetInParents<SanctuaryGreenHousePlot>(inactive: true);
        long seconds = (long)Math.Ceiling(_plot.OrNull()?.GetSecondsRemaining() ?? 0);
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _timeText.Text = $"{NumberText.Write(seconds)} s";
    }
}
