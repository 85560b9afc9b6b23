/// <summary>Decides which control the Tab key selects after this one. Shift and Tab select the previous one.</summary>
public class UI_TabStop : ManagedBehaviour
{
    public enum NavigationMode { Vertical = 0, Horizontal = 1, Manual = 2 }

    public NavigationMode navigation;

    // For Manual: the next control or, if that is null, the first usable candidate.
    public Widget? manualPrevious;
    public Widget? manualNext;
    public List<Widget> manualPreviousCandidates = [];
    public List<Widget> manualNextCandidates = [];

    internal void Leave(bool backwards)
    {
        if (Next(backwards).OrNull() is { } next)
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
