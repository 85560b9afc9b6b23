/// <summary>Decides which control the Tab key selects after this one. Shift and Tab select the previous one.</summary>
[ManagedBehaviourManager("WindowManager")]
public class UI_TabStop : ManagedBehaviour
{
    public enum NavigationMode { Vertical = 0, Horizontal = 1, Manual = 2 }

    private static int _frameOfLastTab = -1;

    public NavigationMode navigation;

    // For Manual: the next control or, if that is null, the first usable candidate.
    public Widget? manualPrevious;
    public Widget? manualNext;
    public List<Widget> manualPreviousCandidates = [];
    public List<Widget> manualNextCandidates = [];

    protected override void MUpdate()
    {
        base.MUpdate();
        // Without this check, one key press could move on several times in a frame: the next control may also have this
        // component.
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
