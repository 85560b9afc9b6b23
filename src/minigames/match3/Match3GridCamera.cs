/// <summary>Shows the whole board, however wide the window is.</summary>
public class Match3GridCamera : BehaviourBase
{
    /// <summary>The least space above and below the board, and at its sides.</summary>
    public float minPadding = 0.1f, horizontalPadding = 2;
    public Vector3 cameraOffset = new(0, 0, -10);

    /// <summary>The picture behind the board, and the leaves above it. In windows of an unusual shape they are stretched to fill the view.</summary>
    [Authored] private SpriteVisual? _backdrop, _canopy;

    private Camera _camera = null!;
    private Match3Grid? _grid;
    private float _aspect, _usualScale;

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
        float height = 2 * _camera.OrthographicSize, width = height * _aspect;
        Stretch(_backdrop, width, height);
        Stretch(_canopy, width, 0);
    }

    private void Stretch(SpriteVisual? picture, float width, float height)
    {
        if (!picture.Exists())
            return;
        if (_usualScale == 0)
            _usualScale = picture.Transform.LocalScale.X;
        var size = picture.LocalBounds.Size;
        picture.Transform.LocalScale = new Vector3(MathF.Max(_usualScale, width / size.X), MathF.Max(_usualScale, height / size.Y), 1);
    }

    protected override void OnLateUpdate()
    {
        // The player may have changed the size of the window.
        if (_grid.Exists() && _camera.Aspect != _aspect)
            SetTargetGrid(_grid);
    }
}
