/// <summary>Shows the whole board, however wide the window is.</summary>
public class Match3GridCamera : BehaviourBase
{
    /// <summary>The least space above and below the board, and at its sides.</summary>
    public float minPadding = 0.1f, horizontalPadding = 2;
    public Vector3 cameraOffset = new(0, 0, -10);

    private Camera _camera = null!;
    private Match3Grid? _grid;
    private float _aspect;

    public Camera Camera => _camera;

    protected override void OnCreate()
    {
        base.OnCreate();
        _camera = Get<Camera>()!;
    }

    public void SetTargetGrid(Match3Grid inGrid)
    {
        _grid = inGrid;
        if (!Enabled)
            return;
        _aspect = _camera.Aspect;
        _camera.OrthographicSize = MathF.Max((horizontalPadding + inGrid.Size.X / 2) / _aspect, inGrid.Size.Y / 2 + minPadding);
        Transform.Position = inGrid.GetCenterPosition() + cameraOffset;
    }

    protected override void OnLateUpdate()
    {
        // The player may have changed the size of the window.
        if (_grid.Exists() && _camera.Aspect != _aspect)
            SetTargetGrid(_grid);
    }
}
