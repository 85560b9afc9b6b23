/// <summary>Shows or hides things when the player's creature walks into its trigger, and when it walks out.</summary>
public class TriggerCullingGroup : ManagedBehaviour
{
    [Authored] private bool _visibleOnEnter = true;
    [Authored] private bool _visibleOnExit;

    /// <summary>True only stops the drawing of <see cref="_gameObjectToCull"/>. False switches off the objects directly below this one.</summary>
    [Authored] private bool _onlyDisableRenderers = true;
    [Authored] private SceneObject? _gameObjectToCull;

    public bool Visible
    {
        get => FindTarget().OrNull() is not { } target || CullingTargets.IsVisible(target, CullingTargets.RenderersOf(target), _onlyDisableRenderers);
        set
        {
            if (FindTarget().OrNull() is { } target)
                CullingTargets.SetVisible(target, CullingTargets.RenderersOf(target), _onlyDisableRenderers, value);
        }
    }

    protected override void OnTriggerEnter(Collider other) => Show(other, _visibleOnEnter);

    protected override void OnTriggerExit(Collider other) => Show(other, _visibleOnExit);

    private void Show(Collider other, bool isVisible)
    {
        if (other.SceneObject.GetInParents<Avatar_Local>().Exists())
            SetVisible(isVisible);
    }

    public void SetVisible(bool inVisible)
    {
        if (inVisible != Visible)
            Visible = inVisible;
    }

    private SceneObject? FindTarget()
    {
        if (!_onlyDisableRenderers)
            return SceneObject;
        if (!_gameObjectToCull.Exists())
            Dbg.LogError("_gameObjectToCull is NULL", this);
        return _gameObjectToCull.OrNull();
    }
}
