/// <summary>The camera of a game at a table: shows the whole place, and comes to the table when a game begins.</summary>
[Requires(typeof(Camera))]
public class TableView : BehaviourBase
{
    private const float FadeDistance = 0.1f, Seconds = 1.2f;

    [Authored] private Transform _roomView;
    [Authored] private Transform _tableView;

    private float _share;
    private bool _isAtTable;

    public void ShowTable(bool inShow) => _isAtTable = inShow;

    protected override void OnUpdate()
    {
        // In the land, things near the camera fade away. Here they would be the table.
        Shader.SetGlobal("_DitherFade_StartDistance", FadeDistance);
        _share = Maths.MoveTowards(_share, _isAtTable ? 1 : 0, Clock.DeltaTime / Seconds);
        float eased = Maths.SmoothStep(0, 1, _share);
        Transform.Position = Maths.Lerp(_roomView.Position, _tableView.Position, eased);
        Transform.Rotation = Rotations.Slerp(_roomView.Rotation, _tableView.Rotation, eased);
    }
}
