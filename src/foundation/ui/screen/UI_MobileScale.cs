/// <summary>Makes an element larger on phones.</summary>
[NotYetUsed("For phones.")]
public class UI_MobileScale : BehaviourBase
{
    [Authored] private Transform? _targetTransform;
    [Authored] private Vector3 _mobileScale = new(1.5f);

    public Transform TargetTransform => _targetTransform.OrNull() ?? Transform;

    protected override void OnEnable()
    {
        // Sets the scale instead of multiplying it, so enabling the element repeatedly doesn't
        // make it grow further. Elsewhere the scale stays as it is.
        if (CorePlatformManager.IsMobilePlatform())
            TargetTransform.LocalScale = _mobileScale;
    }
}
