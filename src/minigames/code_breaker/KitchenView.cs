/// <summary>Steps back in narrow windows, so that the sheet and the host stay in the picture.</summary>
[Requires(typeof(Camera))]
public class KitchenView : BehaviourBase
{
    /// <summary>Half the width of the kitchen at the wheel.</summary>
    [Authored] private float _halfWidth = 11.6f;

    private Camera _camera = null!;
    private float _usualView;

    protected override void OnCreate()
    {
        base.OnCreate();
        _camera = Get<Camera>()!;
        _usualView = _camera.FieldOfView;
    }

    protected override void OnUpdate()
    {
        float needed = 2 * MathF.Atan(_halfWidth / _camera.Aspect / -Transform.Position.Z) * Maths.ToDegrees;
        _camera.FieldOfView = MathF.Max(_usualView, needed);
    }
}
