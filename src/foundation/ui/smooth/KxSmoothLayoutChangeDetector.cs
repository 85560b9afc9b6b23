/// <summary>Tells a smooth layout when the layout behind it has worked.</summary>
public class KxSmoothLayoutChangeDetector : BehaviourBase, IArranger
{
    private KxSmoothLayout? _smoothLayout;

    public void Setup(KxSmoothLayout inSmoothLayout) => _smoothLayout = inSmoothLayout;

    void IArranger.Arrange(int axis) => _smoothLayout.OrNull()?.MarkAsDirty();
}
