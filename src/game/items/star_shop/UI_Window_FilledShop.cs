/// <summary>A shop's window that opens once it has something to show.</summary>
public abstract class UI_Window_FilledShop : FullScreenWindow
{
    /// <summary>Whether the first offers are there.</summary>
    protected bool _setupCompleted;

    protected override bool ClosesOnJourney => true;

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceFilled());

    private IEnumerator OpenOnceFilled()
    {
        while (!_setupCompleted)
            yield return null;
        PlayOpenAnimation();
    }
}
