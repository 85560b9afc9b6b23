/// <summary>Notifies a smooth layout when its source layout has changed.</summary>
public class KxSmoothLayoutChangeDetector : BehaviourBase, IArranger
{
    private KxSmoothLayout? _smoothLayout;

    public void Setup(KxSmoothLayout inSmoothLayout) => _smoothLayout = inSmoothLayout;

    void IArranger.Arrange(int axis) => _smoothLayout.OrNull()?.MarkAsDirty();
}
