// What lies under the pointer. The lists are used again by the next question.
public partial class TamselInputManager
{
    private readonly List<PointerHit> _raycastResults = [];
    private readonly List<SceneObject> _scrollCandidates = [];
    private readonly List<SceneObject> _clickCandidates = [];
    private readonly List<SceneObject> _touchedObjects = [];

    /// <summary>Who would answer to a click, front to back.</summary>
    /// <param name="inPositionToCheck">In points; zero for where the pointer is.</param>
    public List<SceneObject> GetCurrentClickCandidates(Vector2 inPositionToCheck = default) =>
        Collect(_clickCandidates, inPositionToCheck.LengthSquared() < 1e-9f ? Mouse.Position : inPositionToCheck, Pointers.HandlerOf<IPointerClick>);

    public bool HasClickCandidate => GetCurrentClickCandidates().Count > 0;

    /// <summary>Who would answer to the wheel, front to back.</summary>
    public List<SceneObject> GetCurrentScrollCandidates() => Collect(_scrollCandidates, Mouse.Position, Pointers.HandlerOf<IScroll>);

    public bool HasScrollCandidate => GetCurrentScrollCandidates().Count > 0;

    /// <summary>Everything under the pointer, whether it answers to anything or not.</summary>
    public List<SceneObject> GetCurrentTouchedObjects() => Collect(_touchedObjects, Mouse.Position, static hit => hit);

    public bool IsTouchingUI => GetCurrentTouchedObjects().Count > 0;

    private List<SceneObject> Collect(List<SceneObject> into, Vector2 position, Func<SceneObject?, SceneObject?> handlerOf)
    {
        into.Clear();
        _raycastResults.Clear();
        Pointers.GetHits(position, _raycastResults);
        foreach (var hit in _raycastResults)
        {
            // Things of the world may take the pointer too; these questions are about the interface.
            if (hit.Object.Transform is Rect && handlerOf(hit.Object).OrNull() is { } handler)
                into.Add(handler);
        }
        _raycastResults.Clear();
        return into;
    }
}
