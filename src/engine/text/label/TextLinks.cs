namespace Tamsel.Engine;

/// <summary>Makes the links of the label beside it react to clicks. Clicks on other words go on to what lies above in the tree.</summary>
public sealed class TextLinks : Behaviour, IPointerClick
{
    /// <summary>With the link's id.</summary>
    public WiredEvent<string> onPress = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<Label>() is { } label && label.Rect.PointAt(pointer.Position, pointer.Camera, out var point) && label.LinkAt(point) is { } link)
            onPress.Invoke(link.Id);
        else
            Pointers.SendUp<IPointerClick>(SceneObject.Parent, pointer, static (to, e) => to.OnPointerClick(e));
    }
}
