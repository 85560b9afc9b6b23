/// <summary>
/// A creature of mud. It walks its round and throws mud at players who come too near. Whoever is hit or grabbed is set back a little. A
/// sponge spear washes it away; see <see cref="QuestSpear"/>.
/// </summary>
public partial class QuestMudMonster : BehaviourBase, IPlayerTrap
{
    public enum EMoveState { None = 0, Moving = 1, ThrowWait = 2, Turning = 3, Capturing = 4, SpearHit = 5 }

    public enum EWaypointType { PingPong = 0, Circular = 1 }

    public enum EReactionType { None = 0, Throw = 1, Capture = 2 }

    private const float FacingAngle = 5, SpeedUpPerSecond = 3;

    private static readonly List<QuestMudMonster> allMudMonsters = [];
    private static readonly List<SceneObject> groundHitFX = [];

    private static bool _respawning;

    /// <summary>Brings the player back after an accident.</summary>
    public GraphOwner? respawnGraphOwner;

    /// <summary>The body. The object of this component stays where it is.</summary>
    public SceneObject mudMonster = null!;
    public List<Transform> waypoints = [];

    /// <summary>Metres at which it notices players.</summary>
    public float shootDistanceCheck = 20;

    /// <summary>The square of the distance at which it has reached a waypoint.</summary>
    public float waypointDetectionDistance = 2;
    public float moveSpeed = 2, turnSpeed = 360;
    public bool isAwareOfPlayer;
    public EWaypointType waypointType = EWaypointType.PingPong;

    private Transform? _playerTransform;
    private CharacterController _characterController = null!;
    private Animator _animator = null!;
    private Collider? _collider;
    private Vector3 _desiredFacingDir;
    private EMoveState _moveState;
    private int _currentWaypointIndex;
    private float speedUp;
    private bool _waypointForward, _controlsEnabled = true;

    public Transform? playerTransform =>
        _playerTransform.Exists() ? _playerTransform : _playerTransform = Avatar_Local.instance.OrNull()?.Transform;

    private Transform Body => mudMonster.Transform;

    public EMoveState MoveState
    {
        get => _moveState;
        private set
        {
            // A washed monster does nothing more. If it grabbed somebody, it would disappear before it lets go.
            if (_moveState == EMoveState.SpearHit)
                return;
            _animator.SetBool("Move", value == EMoveState.Moving);
            _moveState = value;
        }
    }

    protected override void OnStart()
    {
        (_characterController, _animator) = (mudMonster.Get<CharacterController>()!, mudMonster.GetInChildren<Animator>()!);
        _collider = Get<Collider>();
        exclamationIcon.OrNull()?.SetActive(false);
        allMudMonsters.Add(this);
        if (!respawnGraphOwner.Exists())
            Dbg.LogError("Missing respawnGraphOwner in inspector! Respawning will not work.", this);
    }

    protected override void OnDestroy()
    {
        allMudMonsters.Remove(this);
        if (allMudMonsters.Count > 0)
            return;
        _respawning = false;
        // A player who leaves the land while a monster grabs them would be held for ever.
        CaughtPlayer.Release();
        CleanGround();
    }

    private static void CleanGround()
    {
        for (int i = groundHitFX.Count - 1; i >= 0; i--)
            groundHitFX[i].OrNull()?.Destroy();
        groundHitFX.Clear();
    }

    protected override void OnUpdate()
    {
        if (TamselInputManager.instance.OrNull() is not { ControlsEnabled: true })
        {
            if (_controlsEnabled && MoveState != EMoveState.SpearHit)
                (_controlsEnabled, MoveState) = (false, EMoveState.None);
            return;
        }
        if (!_controlsEnabled)
        {
            _controlsEnabled = true;
            ResetNow();
        }
        if (GameplayInterrupted())
            return;
        if (_respawning && respawnGraphOwner.OrNull() is { IsRunning: true })
        {
            DropShot();
            return;
        }
        if (!playerTransform.Exists())
            return;
        if (MoveState == EMoveState.None)
            MoveState = EMoveState.Moving;
        if (waypoints.Count == 0)
            TargetCheck(false);
        else if (MoveState == EMoveState.ThrowWait)
            ThrowWait();
        else if (MoveState is EMoveState.Turning or EMoveState.Moving && TargetCheck(false) == EReactionType.None)
        {
            if (MoveState == EMoveState.Turning)
                Turn();
            else
                Move();
        }
    }

    /// <summary>Whether something else keeps the player from stepping aside, such as a talk. Until that is over, the monsters stand still.</summary>
    public static bool GameplayInterrupted() => !CaughtPlayer.IsHeld && TamselInputManager.instance.OrNull() is not { HearsMoves: true };

    private void Turn()
    {
        if (_desiredFacingDir == Vector3.Zero)
            return;
        var target = Rotations.Look(_desiredFacingDir with { Y = 0 });
        if (Rotations.Angle(Body.Rotation, target) > FacingAngle)
            Body.Rotation = Quaternion.Slerp(Body.Rotation, target, Maths.Clamp01(Clock.DeltaTime * turnSpeed));
        else if (MoveState == EMoveState.Turning)
            (MoveState, speedUp) = (EMoveState.Moving, 0);
    }

    private void Move()
    {
        _desiredFacingDir = waypoints[_currentWaypointIndex].Position - Body.Position;
        if (_desiredFacingDir.LengthSquared() < waypointDetectionDistance)
            ChooseWaypoint();
        _desiredFacingDir.Y = 0;
        Turn();
        _characterController.Enabled = true;
        _characterController.Walk(Body.Forward * moveSpeed * speedUp);
        speedUp = MathF.Min(1, speedUp + SpeedUpPerSecond * Clock.DeltaTime);
    }

    private void ChooseWaypoint()
    {
        int last = waypoints.Count - 1;
        if (waypointType == EWaypointType.Circular)
        {
            _currentWaypointIndex = _currentWaypointIndex < last ? _currentWaypointIndex + 1 : 0;
            return;
        }
        int next = _currentWaypointIndex + (_waypointForward ? 1 : -1);
        if (next >= 0 && next <= last)
        {
            _currentWaypointIndex = next;
            return;
        }
        // At the end of the way, it turns around.
        _currentWaypointIndex = Math.Clamp(_waypointForward ? last - 1 : 1, 0, last);
        _waypointForward = !_waypointForward;
        _desiredFacingDir = waypoints[_currentWaypointIndex].Position - Body.Position;
        MoveState = EMoveState.Turning;
    }

    public void ResetNow()
    {
        if (MoveState == EMoveState.SpearHit)
            return;
        isAwareOfPlayer = _throwLaunching = false;
        _grabFX.OrNull()?.Destroy();
        exclamationIcon.OrNull()?.SetActive(false);
        _npcShot.OrNull()?.SceneObject.Destroy();
        (_npcShot, _pointList) = (null, []);
        MoveState = EMoveState.Moving;
    }

    /// <summary>Starts the music with the first monster that has noticed the player, and ends it with the last one.</summary>
    private static void DangerCheck()
    {
        int aware = allMudMonsters.Count(static monster => monster.isAwareOfPlayer);
        if (aware < 2)
            QuestMudMonsterAudio.PlayMusic_Danger(aware == 1);
    }
}
