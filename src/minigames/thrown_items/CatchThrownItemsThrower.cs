/// <summary>An arm that throws things in <see cref="CatchThrownItems"/>. Its parent sways all the time.</summary>
public class CatchThrownItemsThrower : BehaviourBase
{
    public enum EState { WAITING = 0, BACK = 1, SPAWN = 2, THROW = 3, LAUNCH = 4, FOLLOWTHROUGH = 5 }

    /// <summary>The hand.</summary>
    [Authored] private Transform _throwPoint;

    /// <summary>To which side the throws bend: 1 or -1.</summary>
    public int archDir = 1;

    /// <summary>How far and how fast the body sways, in degrees and seconds.</summary>
    public float rockAngleMin = 20, rockAngleMax = 45, rockTimeMin = 0.25f, rockTimeMax = 1;

    private CatchThrownItems _game = null!;
    private CatchThrownItemsItem? _currentItem;
    private EState _state;
    private float _currentTime, _startAngle;

    public void Init(CatchThrownItems game)
    {
        (_game, _startAngle) = (game, Transform.LocalAngles.Z);
        StartRoutine(Rockin());
    }

    private IEnumerator Rockin()
    {
        var body = SceneObject.Parent!.Transform;
        for (int side = Rng.Value > 0.5f ? 1 : -1; ; side = -side)
        {
            float seconds = Rng.Range(rockTimeMin, rockTimeMax);
            body.TweenLocalRotation(new Vector3(0, 0, side * Rng.Range(rockAngleMin, rockAngleMax)), seconds).Eased(Ease.Linear);
            yield return Wait.Seconds(seconds);
        }
    }

    /// <summary>One step. The game calls it while it is played.</summary>
    public void ThrowerUpdate()
    {
        _currentTime += (_state == EState.WAITING ? -GameSteps.Seconds : GameSteps.Seconds);
        float swing = _game.throwTimeThrow + _game.throwTimeFollowThrough;
        switch (_state)
        {
            case EState.WAITING when _currentTime <= 0 && _game.HasMore:
                Enter(EState.BACK);
                break;
            case EState.BACK:
                Turn(_currentTime / _game.throwTimeBack);
                if (_currentTime <= _game.throwTimeBack)
                    break;
                // The other thrower may have taken the last thing in the meantime.
                if (!_game.HasMore)
                {
                    Enter(EState.FOLLOWTHROUGH);
                    break;
                }
                _currentItem = _game.SpawnIten(_throwPoint);
                _currentItem.archDir = archDir;
                Enter(EState.SPAWN);
                break;
            case EState.SPAWN when _currentTime > _game.throwTimeSpawnItem:
                Enter(EState.THROW);
                break;
            case EState.THROW:
                Turn(1 - _currentTime / swing);
                if (_currentTime > _game.throwTimeThrow)
                    _state = EState.LAUNCH;
                break;
            case EState.LAUNCH:
                _currentItem!.state = CatchThrownItemsItem.EState.LAUNCH;
                _game.ItemThrown();
                _state = EState.FOLLOWTHROUGH;
                break;
            case EState.FOLLOWTHROUGH:
                Turn(1 - _currentTime / swing);
                if (_currentTime > swing)
                    (_state, _currentTime) = (EState.WAITING, Rng.Range(_game.throwWaitTimeMin, _game.throwWaitTimeMax));
                break;
        }
    }

    private void Enter(EState state) => (_state, _currentTime) = (state, 0);

    /// <summary>Swings the arm between its rest (0) and as far back as it goes (1).</summary>
    private void Turn(float way) =>
        Transform.LocalAngles = new Vector3(0, 0, _startAngle + archDir * _game.throwArmRotateRange * Maths.Clamp01(way));
}
