// Finds what lies under the pointer. Each method fills the same list at every call: copy the list to keep it.
public partial class TamselInputManager
{
    private readonly List<PointerHit> _raycastResults = [];
    private readonly List<SceneObject> _scrollCandidates = [];
    private readonly List<SceneObject> _clickCandidates = [];
    private readonly List<SceneObject> _touchedObjects = [];

    /// <summary>The elements that would react to a click, from front to back.</summary>
    /// <param name="inPositionToCheck">In points. Zero stands for the position of the pointer.</param>
    public List<SceneObject> GetCurrentClickCandidates(Vector2 inPositionToCheck = default) =>
        Collect(_clickCandidates, inPositionToCheck.LengthSquared() < 1e-9f ? Mouse.Position : inPositionToCheck, Pointers.HandlerOf<IPointerClick>);

    public bool HasClickCandidate => GetCurrentClickCandidates().Count > 0;

    /// <summary>The elements that would react to the mouse wheel, from front to back.</summary>
    public List<SceneObject> GetCurrentScrollCandidates() => Collect(_scrollCandidates, Mouse.Position, Pointers.HandlerOf<IScroll>);

    public bool HasScrollCandidate => GetCurrentScrollCandidates().Count > 0;

    /// <summary>All elements under the pointer, whether they react to it or not.</summary>
    public List<SceneObject> GetCurrentTouchedObjects() => Collect(_touchedObjects, Mouse.Position, static hit => hit);

    public bool IsTouchingUI => GetCurrentTouchedObjects().Count > 0;

    private List<SceneObject> Collect(List<SceneObject> into, Vector2 position, Func<SceneObject?, SceneObject?> handlerOf)
    {
        into.Clear();
        _raycastResults.Clear();
        Pointers.GetHits(position, _raycastResults);
        foreach (var hit in _raycastResults)
        {
            // Objects in the world can be hit too, but only elements of the interface count here.
            if (hit.Object.Transform is Rect && handlerOf(hit.Object).OrNull() is { } handler)
                into.Add(handler);
        }
        _raycastResults.Clear();
        return into;
    }
}
