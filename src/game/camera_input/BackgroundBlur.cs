/// <summary>Blurs the world in the picture while its object is shown, for pictures that stand in front of a stage.</summary>
public class BackgroundBlur : BehaviourBase
{
    /// <summary>Everything that is much further away than this from the camera is blurred. In metres.</summary>
    private const float Range = 0.5f;

    private FocusStep? _focus;
    private (bool IsOn, Transform? Target, float Range) _before;

    protected override void OnEnable()
    {
        _focus = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Get<PictureFinish>()?.Focus;
        if (_focus is null)
            return;
        _before = (_focus.IsOn, _focus.Target, _focus.Range);
        (_focus.IsOn, _focus.Target, _focus.Range) = (true, PlayerCamera.instance!.CachedCamera!.Transform, Range);
    }

    protected override void OnDisable()
    {
        if (_focus is not null)
            (_focus.IsOn, _focus.Target, _focus.Range) = _before;
    }
}
