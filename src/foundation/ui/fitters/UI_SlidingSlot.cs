/// <summary>
/// Keeps room in a layout for an element that slides. The slot asks for the element's size but never moves it, which a layout would do.
/// </summary>
public class UI_SlidingSlot : BehaviourBase, IMeasured, IArranger
{
    /// <summary>Moves nothing. The slot is an arranger only to hear when its element changes, and to pass that on.</summary>
    void IArranger.Arrange(int axis) { }

    LayoutSize IMeasured.Measure(int axis)
    {
        float needed = 0;
        foreach (var child in SceneObject.Children)
        {
            if (child.ActiveSelf && child.Transform is Rect element)
                needed = Math.Max(needed, Layout.SizeOf(element, axis).Preferred);
        }
        // The element keeps its size, so the slot can't shrink either. Otherwise the next element would lie on this one.
        return new LayoutSize(needed, needed, -1);
    }
}
