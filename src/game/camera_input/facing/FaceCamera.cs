/// <summary>Turns an object towards the camera, or away from it.</summary>
public class FaceCamera : ManagedBehaviour
{
    [Authored] private bool _reverse;

    private Camera? _mainCamera;
    /// <summary>
    /// NaN is unequal to every position, so MUpdate turns the object as soon as there is a camera,
    /// even if MOnEnable found none.
    /// </summary>
    private Vector3 _faced = new(float.NaN);

    private Camera? MainCamera => _mainCamera.Exists() ? _mainCamera : _mainCamera = Camera.Main;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        Face();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (MainCamera.OrNull() is { } camera && camera.Transform.Position != _faced)
            Face();
    }

    private void Face()
    {
        if (MainCamera.OrNull() is not { } camera)
            return;
        _faced = camera.Transform.Position;
        // Reversed, it looks at the camera's mirror point: with the object at 1 and the camera at
        // 4 on an axis, that is 2 * 1 - 4 = -2.
        transform.LookAt(_reverse ? 2 * transform.Position - _faced : _faced);
    }
}
