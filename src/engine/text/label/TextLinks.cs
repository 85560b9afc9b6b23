namespace Tamsel.Engine;

/// <summary>
/// Handles clicks on the links in the label of the same object. Clicks beside a link are passed on to the nearest parent that
/// handles clicks.
/// </summary>
public sealed class TextLinks : Behaviour, IPointerClick
{
    /// <summary>Raised when a link is clicked, with the link's id.</summary>
    public WiredEvent<string> onPress = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<Label>() is { } label && label.Rect.PointAt(pointer.Position, pointer.Camera, out var point) && label.LinkAt(point) is { } link)
            onPress.Invoke(link.Id);
        else
            Pointers.SendUp<IPointerClick>(SceneObject.Parent, pointer, static (to, e) => to.OnPointerClick(e));
    }
}
