/// <summary>The tail of a callout: a long triangle from the callout to a place in the world.</summary>
public class UI_CalloutTail : Graphic
{
    /// <summary>The width of the tail where it begins.</summary>
    [Authored] private float _width = 22;

    /// <summary>The part of the way to the target that the tail covers. The rest leaves the target visible.</summary>
    [Authored] private float _reach = 0.9f;

    private Transform? _target;
    private Camera? _targetCamera, _uiCamera;
    private Vector2 _tip;

    public void SetTarget(Transform target, Camera targetCamera, Camera? uiCamera) =>
        (_target, _targetCamera, _uiCamera) = (target, targetCamera, uiCamera);

    protected override void OnLateUpdate()
    {
        if (!_target.Exists() || !_targetCamera.Exists())
            return;
        var tip = CoreSharedUtils.WorldToElementPosition(Rect, _targetCamera, _target.Position, _uiCamera) * _reach;
        if (tip == _tip)
            return;
        _tip = tip;
        MarkMesh();
    }

    protected override void Build(MeshWriter mesh)
    {
        if (_tip == Vector2.Zero)
            return;
        var aside = new Vector2(-_tip.Y, _tip.X).Normalized() * (_width / 2);
        const uint white = 0xFFFFFFFF;
        mesh.Triangle(mesh.Add(-aside, white), mesh.Add(aside, white), mesh.Add(_tip, white));
    }
}
