/// <summary>Shrinks a button while it is pressed.</summary>
[NotYetUsed("For buttons without a theme. Themes already show a press.")]
public class ButtonScaler : ManagedBehaviour, IPointerDown, IPointerUp
{
    [Authored] private float _targetScale = 0.6f;
    [Authored] private float _tweenTime = 0.1f;
    [Authored] private Transform? _target;
    [Authored] private Widget? _selectable;

    /// <summary>
    /// The X scale found in MAwake stands for all three axes, so a target scaled (2, 1, 1) is reset
    /// to (2, 2, 2).
    /// </summary>
    private float _defaultScale;

    private Transform Target => _target.OrNull() ?? Transform;

    protected override void MAwake()
    {
        base.MAwake();
        _selectable = _selectable.OrNull() ?? Get<Widget>();
        _defaultScale = Target.LocalScale.X;
        // With 0 as the resting scale, each reset or release would make the target vanish.
        if (_defaultScale == 0)
            _defaultScale = 1;
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        ResetScale();
    }

    protected override void OnFocusChanged(bool focused)
    {
        // Before MAwake has run, _defaultScale is still 0, and a reset would shrink the target to
        // nothing.
        if (managedAwoken)
            ResetScale();
    }

    private void ResetScale()
    {
        Tweens.Kill(this);
        Target.LocalScale = new Vector3(_defaultScale);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        // Only the press asks for Interactable. A button that is disabled while held still grows
        // back on release.
        if (managedAwoken && _selectable.OrNull() is { Interactable: true })
            ScaleTo(_targetScale);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (managedAwoken)
            ScaleTo(_defaultScale);
    }

    private void ScaleTo(float scale)
    {
        Tweens.Kill(this);
        // The scale is absolute, not a factor: 0.6 means 0.6 even if the target rests at 2. The id
        // lets Tweens.Kill(this) find this tween.
        Target.TweenScale(scale, _tweenTime).On(TweenTime.Unscaled).WithId(this);
    }
}
