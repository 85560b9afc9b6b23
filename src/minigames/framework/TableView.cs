/// <summary>The camera of a game at a table: shows the whole place, and comes to the table when a game begins.</summary>
[Requires(typeof(Camera))]
public class TableView : BehaviourBase
{
    private const float FadeDistance = 0.1f, Seconds = 1.2f;

    /// <summary>In narrower windows, the camera sees more above and below the table, so that nothing is cut off at its sides.</summary>
    private const float NarrowestAspect = 4f / 3;

    [Authored] private Transform _roomView;
    [Authored] private Transform _tableView;

    private Camera _camera = null!;
    private float _share, _usualView;
    private bool _isAtTable;

    public void ShowTable(bool inShow) => _isAtTable = inShow;

    protected override void OnCreate()
    {
        base.OnCreate();
        _camera = Get<Camera>()!;
        _usualView = _camera.FieldOfView;
    }

    protected override void OnUpdate()
    {
        _camera.FieldOfView = _camera.FitWidth(_usualView, NarrowestAspect);
        // Things near the camera fade away in the land. At a table, that would hide the table itself.
        Shader.SetGlobal("_DitherFade_StartDistance", FadeDistance);
        _share = Maths.MoveTowards(_share, _isAtTable ? 1 : 0, Clock.DeltaTime / Seconds);
        float eased = Maths.SmoothStep(0, 1, _share);
        Transform.Position = Maths.Lerp(_roomView.Position, _tableView.Position, eased);
        Transform.Rotation = Rotations.Slerp(_roomView.Rotation, _tableView.Rotation, eased);
    }
}
