/// <summary>Passes clicks on to the next element behind this one.</summary>
[NotYetUsed("For pictures that lie over buttons. Graphics that take no clicks are simpler.")]
public class UI_ClickThrough : BehaviourBase, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsDragging || TamselInputManager.instance.OrNull() is not { } input)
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
