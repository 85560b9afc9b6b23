namespace World_Challenge.Parlor_Game.BallFall;

/// <summary>Glides to and fro above the board, and drops the balls.</summary>
public class BallFallSpawnerController : BehaviourBase
{
    /// <summary>In metres per second.</summary>
    public float moveSpeed;

    /// <summary>How far it glides to each side.</summary>
    [Authored] private float _reach = 0.8f;

    private float _middle;
    private bool _isMoving, _movingLeft;

    public void SetUp() => _middle = Transform.LocalPosition.X;

    public Transform GetSpawnLocator() => SceneObject.Find("BallSpawnLocator")!.Transform;

    public void StartMoving() => _isMoving = _movingLeft = true;

    public void StopMoving() => _isMoving = false;

    protected override void OnFixedUpdate()
    {
        if (!_isMoving)
            return;
        // Moves along the axis of the game, because tables stand in all directions.
        var place = Transform.LocalPosition;
        place.X += (_movingLeft ? -1 : 1) * moveSpeed * Clock.FixedDeltaTime;
        Transform.LocalPosition = place;
        if (_movingLeft ? place.X < _middle - _reach : place.X > _middle + _reach)
            _movingLeft = !_movingLeft;
    }
}
