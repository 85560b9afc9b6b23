/// <summary>
/// The area beside the wheel. A click there closes the wheel, and also presses the button that lies there, such as one of the HUD.
/// </summary>
public class UI_BesideWheel : BehaviourBase, IPointerClick
{
    [Authored] private UI_Window_AvatarActionWheel _wheel;

    public void OnPointerClick(PointerEvent pointer)
    {
        using var lease = ListPool<PointerHit>.Take(out var hits);
        Pointers.GetHits(pointer.Position, hits);
        var below = hits.Find(hit => !hit.Object.IsBelowOrSame(_wheel.SceneObject)).Object;
        // The wheel's own button closes it here.
        if (Pointers.HandlerOf<IPointerClick>(below).OrNull()?.Get<KxButton>().OrNull() is { } button)
            button.OnPointerClick(pointer);
        _wheel.Close();
    }
}
