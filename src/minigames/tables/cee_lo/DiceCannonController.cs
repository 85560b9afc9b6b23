namespace World_Challenge.Parlor_Game.CeeLo;

/// <summary>Shoots three dice onto the table, and reads them. The table's cannon does that by itself, the player's swings to and fro.</summary>
public class DiceCannonController : BehaviourBase
{
    private const int Dice = 3;

    /// <summary>Turrets turn in steps of 1/60 second.</summary>
    private const float StepsPerSecond = 60;

    /// <summary>Dice that lean or roll on are read as they are after this many seconds.</summary>
    private const float Patience = 5;

    private static readonly int[] _sides = [6, 1, 3, 4, 2, 5];

    public SceneObject diePrefab;

    /// <summary>A die in the barrel, and the point towards which it is shot.</summary>
    public Transform dieLocator, aimLocator;
    public Transform turret;

    /// <summary>In degrees per step.</summary>
    public float turretRotationSpeed;
    public float minCannonForce, maxCannonForce;

    [Authored] private TamselAudioInfo _shot = new();

    private readonly List<RigidBody> _dice = [];
    private readonly int[] _values = new int[Dice];
    private CeeLoController _parentController = null!;
    private RigidBody? _loadedDie;
    private Routine? _firing;
    private Quaternion _startRotation;
    private float _cannonForce, _elapsedPivotTime, _waited;
    private int _pivotDir = 1;
    private bool _isFiringManual;

    /// <summary>The seconds of a swing from one side to the other.</summary>
    public float pivotTime = 1;

    public bool RollInProgress { get; private set; }
    public bool RollComplete { get; private set; }
    public bool IsAutomatic { get; private set; }
    public bool AllDiceFired { get; private set; }

    // What the dice show, in the order in which they were shot. 0 as long as they roll.
    public int DieValueA => _values[0];
    public int DieValueB => _values[1];
    public int DieValueC => _values[2];

    /// <summary>Whether the player can shoot now.</summary>
    public bool IsLoaded => !IsAutomatic && !_isFiringManual && !AllDiceFired && _loadedDie.Exists();

    public void SetUp(CeeLoController inParentController, bool isAutomatic)
    {
        (_parentController, IsAutomatic) = (inParentController, isAutomatic);
        _startRotation = turret.LocalRotation;
        ResetState();
    }

    public void ResetState()
    {
        StopRoutine(_firing);
        RollInProgress = RollComplete = AllDiceFired = _isFiringManual = false;
        Array.Clear(_values);
        foreach (var die in _dice)
            die.OrNull()?.SceneObject.Destroy();
        _dice.Clear();
        _loadedDie.OrNull()?.SceneObject.Destroy();
        _loadedDie = null;
        _cannonForce = (minCannonForce + maxCannonForce) / 2;
        turret.LocalRotation = _startRotation;
    }

    public void StartFiring()
    {
        (RollInProgress, RollComplete, _waited) = (true, false, 0);
        if (IsAutomatic)
            _firing = StartRoutine(AutoFire());
        else
        {
            _elapsedPivotTime = pivotTime / 2;
            Load();
        }
    }

    /// <summary>Puts a die into the barrel, where it spins.</summary>
    private void Load()
    {
        _loadedDie = diePrefab.Copy(dieLocator.SceneObject, active: true).Get<RigidBody>()!;
        // Otherwise the side that is up at first would come more often.
        _loadedDie.Transform.Rotation = Rng.Rotation();
        _loadedDie.UseGravity = false;
        PlainDie.Whirl(_loadedDie, new Vector3(Rng.Value, Rng.Value, Rng.Value));
    }

    /// <summary>The barrel holds its die, also if another one bumps into it.</summary>
    protected override void OnFixedUpdate()
    {
        if (_loadedDie.OrNull() is not { } die)
            return;
        die.Velocity = Vector3.Zero;
        die.Transform.Position = dieLocator.Position;
    }

    private void Shoot()
    {
        var die = _loadedDie!;
        _loadedDie = null;
        var way = (aimLocator.Position - die.Transform.Position).Normalized();
        die.SceneObject.SetParent(_parentController.SceneObject, keepWorld: true);
        die.UseGravity = true;
        die.Kick(way * _cannonForce);
        _dice.Add(die);
        _shot.Play(SceneObject);
    }

    /// <summary>Called each frame of the player's turn.</summary>
    public void UpdateManual()
    {
        if (IsAutomatic)
            return;
        _elapsedPivotTime += Clock.DeltaTime;
        if (_elapsedPivotTime >= pivotTime)
            (_elapsedPivotTime, _pivotDir) = (0, -_pivotDir);
        turret.Turn(new Vector3(0, 0, turretRotationSpeed * _pivotDir * Clock.DeltaTime * StepsPerSecond));
        if (IsLoaded && (GameKeys.Act.WasPressed || GameKeys.WasClicked))
            _firing = StartRoutine(FireDieManual());
    }

    private IEnumerator FireDieManual()
    {
        _isFiringManual = true;
        Shoot();
        yield return Wait.Seconds(1);
        if (_dice.Count == Dice)
            AllDiceFired = true;
        else
            Load();
        _isFiringManual = false;
    }

    /// <summary>Shoots all dice slowly. Impatient players can hurry the table by pressing something.</summary>
    private IEnumerator AutoFire()
    {
        for (int i = 0; i < Dice; i++)
        {
            Load();
            yield return GameKeys.Pause(1);
            Shoot();
            yield return GameKeys.Pause(1);
        }
        AllDiceFired = true;
    }

    /// <summary>Reads the dice, once they lie still.</summary>
    public void CheckDice()
    {
        if (!RollInProgress || !AllDiceFired)
            return;
        _waited += Clock.DeltaTime;
        for (int i = 0; i < Dice; i++)
        {
            if (_values[i] == 0)
                _values[i] = GetDieValue(_dice[i]);
        }
        if (_values.Contains(0))
            return;
        (RollInProgress, RollComplete) = (false, true);
    }

    public int GetDieValue(RigidBody die) => PlainDie.Read(die, _sides, _waited < Patience);
}
