/// <summary>The Tab key goes from this control to the next one, with Shift to the one before.</summary>
[ManagedBehaviourManager("WindowManager")]
public class UI_TabStop : ManagedBehaviour
{
    public enum NavigationMode { Vertical = 0, Horizontal = 1, Manual = 2 }

    private static int _frameOfLastTab = -1;

    public NavigationMode navigation;

    // For Manual: this control or, without one, the first of the candidates that can be used.
    public Widget? manualPrevious;
    public Widget? manualNext;
    public List<Widget> manualPreviousCandidates = [];
    public List<Widget> manualNextCandidates = [];

    protected override void MUpdate()
    {
        base.MUpdate();
        // One key press is one step, even if the next control has a stop too.
        if (!Keyboard.WasPressed(Key.Tab) || _frameOfLastTab == Clock.FrameCount || !ReferenceEquals(Focus.Selected, SceneObject))
            return;
        _frameOfLastTab = Clock.FrameCount;
        if (Next((Keyboard.Modifiers & KeyModifiers.Shift) != 0).OrNull() is { } next)
            Focus.SelectByKeys(next.SceneObject);
    }

    private Widget? Next(bool backwards) => navigation switch
    {
        NavigationMode.Vertical => Get<Widget>()?.FindNeighbour(backwards ? MoveDirection.Up : MoveDirection.Down),
        NavigationMode.Horizontal => Get<Widget>()?.FindNeighbour(backwards ? MoveDirection.Left : MoveDirection.Right),
        _ when backwards => manualPrevious.OrNull() ?? PickFromCandidates(manualPreviousCandidates),
        _ => manualNext.OrNull() ?? PickFromCandidates(manualNextCandidates),
    };

    public static Widget? PickFromCandidates(List<Widget> inCandidates) => inCandidates.Find(candidate => candidate.OrNull() is { CanBeUsed: true });
}
