/// <summary>
/// A die that rises, spins in the air and falls. It lands on the side that the server has chosen: see <see cref="desiredNumberValue"/>.
/// </summary>
public abstract class ParlorDie : BehaviourBase
{
    private const float BounceHeight = 0.3f;

    /// <summary>How quickly the axis changes around which a die spins. With 1, it can turn by 45 degrees in a second.</summary>
    private const float AxisDrift = 2;

    // Sides 1 to 6 of the model, and where the top of the picture on each of them is.
    private static readonly Vector3[] _sides =
        [Vector3.UnitY, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitY];
    private static readonly Vector3[] _tops =
        [-Vector3.UnitZ, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitZ];

    /// <summary>What turns when the die is thrown.</summary>
    [Authored] private Transform _body;
    [Authored] protected float _riseTime = 1;
    [Authored] protected float _riseHeight = 1;
    [Authored] protected float _diceShakeRotateSpeed = 200;
    [Authored] protected float _diceShakeRotateSpeedRnd = 100;
    [Authored] protected float _dropTime = 1;
    [Authored] protected float _dropTimeVariance = 0.25f;

    /// <summary>How far from its place a die may fall.</summary>
    [Authored] protected float _initialPositionRandomnes = 1;

    /// <summary>How far the picture on a fallen die may be turned, in degrees.</summary>
    [Authored] protected float _turn = 25;

    /// <summary>The side that is up, from 1 to 6.</summary>
    [Runtime] public int diceNumberValue;

    /// <summary>The side that the next throw shows.</summary>
    [Runtime] public int desiredNumberValue = 6;
    [Runtime] public int diceIndex;
    [Runtime] public Vector3 initialPosition;

    /// <summary>Where the die lies, or where it glides to.</summary>
    [Runtime] public Vector3 placedPosition;

    public float RiseTime => _riseTime;

    /// <summary>The longest time that the die takes to fall.</summary>
    public float LongestFall => _dropTime + _dropTimeVariance;
    public float RiseHeight => _riseHeight;

    /// <summary>Lifts the die and spins it for as long as <paramref name="spins"/> says.</summary>
    protected IEnumerator SpinInTheAir(Func<bool> spins)
    {
        var risen = initialPosition + new Vector3(0, _riseHeight, 0);
        Vector3 axis = Rng.OnUnitSphere(), drift = AxisDrift * Rng.OnUnitSphere();
        float speed = 2 * _diceShakeRotateSpeed + Rng.Range(0, _diceShakeRotateSpeedRnd);
        for (float time = 0; time < _riseTime || spins(); time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(placedPosition, risen, time / _riseTime);
            axis += drift * Clock.DeltaTime;
            _body.Rotation = Rotations.Around(axis, speed * Clock.DeltaTime) * _body.Rotation;
            yield return null;
        }
    }

    /// <summary>Lets the die fall near its first place. It bounces once.</summary>
    protected IEnumerator Fall()
    {
        var (from, turned) = (Transform.Position, _body.Rotation);
        float r = _initialPositionRandomnes, seconds = _dropTime + Rng.Range(0, _dropTimeVariance);
        var to = initialPosition + new Vector3(Rng.Range(-r, r), 0, Rng.Range(-r, r));
        var end = RotationFor(desiredNumberValue);
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            float share = time / seconds, down = share / 0.6f, bounce = (share - 0.6f) / 0.4f;
            float height = down < 1 ? (1 - down * down) * (from.Y - to.Y) : 4 * bounce * (1 - bounce) * BounceHeight * _riseHeight;
            Transform.Position = Maths.Lerp(from, to, 1 - (1 - share) * (1 - share)) with { Y = to.Y + height };
            _body.Rotation = Rotations.Slerp(turned, end, share);
            yield return null;
        }
        (Transform.Position, _body.Rotation, placedPosition) = (to, end, to);
        diceNumberValue = desiredNumberValue;
    }

    /// <summary>Puts a side up at once, for a die that nobody sees.</summary>
    protected void TurnTo(int side)
    {
        diceNumberValue = desiredNumberValue = side;
        _body.Rotation = RotationFor(side);
    }

    /// <summary>Puts the die back to its first place. The game may have ended while it was in the air.</summary>
    protected void PutBack() =>
        (Transform.Position, _body.Rotation, placedPosition) = (initialPosition, RotationFor(diceNumberValue), initialPosition);

    private Quaternion RotationFor(int side)
    {
        int i = Math.Clamp(side, 1, _sides.Length) - 1;
        return Rotations.FromAngles(0, Rng.Range(-_turn, _turn), 0) * Quaternion.Inverse(Rotations.Look(_tops[i], _sides[i]));
    }
}
