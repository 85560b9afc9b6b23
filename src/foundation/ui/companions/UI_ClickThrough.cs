/// <summary>Passes clicks on to the next element behind this one.</summary>
public class UI_ClickThrough : BehaviourBase, IPointerClick
{
    /// <summary>A pointer that has moved further, in points, has dragged something.</summary>
    private const float LongestMove = 10;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsDragging || Vector2.Distance(pointer.Position, pointer.PressPosition) > LongestMove
            || TamselInputManager.instance.OrNull() is not { } input)
            return;
        foreach (var candidate in input.GetCurrentClickCandidates(pointer.Position))
        {
            if (ReferenceEquals(candidate, SceneObject))
                continue;
            Pointers.Send<IPointerClick>(candidate, pointer, static (to, e) => to.OnPointerClick(e));
            return;
        }
    }
}
