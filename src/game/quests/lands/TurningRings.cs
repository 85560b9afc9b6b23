/// <summary>Stone rings that players turn by a quarter until all show the same picture. Each one also turns the ring after it.</summary>
public class TurningRings : BehaviourBase
{
    private const int Sides = 4;
    private const float Quarter = 90, TurnSeconds = 0.4f;

    public List<Transform> rings = [];

    /// <summary>Runs each time that the rings match.</summary>
    public GraphOwner? solved;

    private int[] _turns = [];
    private bool _isTurning;

    public bool IsSolved => Array.TrueForAll(_turns, turn => turn % Sides == _turns[0] % Sides);

    /// <summary>The number of the picture that a ring shows.</summary>
    public int PictureOf(int ring) => _turns[ring] % Sides;

    protected override void OnStart()
    {
        _turns = new int[rings.Count];
        while (IsSolved && rings.Count > 1)
            _turns = [.. rings.Select(static _ => Rng.Range(0, Sides))];
        for (int i = 0; i < rings.Count; i++)
            rings[i].LocalAngles = new Vector3(0, _turns[i] * Quarter, 0);
    }

    [Callable]
    public void Turn(int ring)
    {
        if (!_isTurning && (uint)ring < (uint)rings.Count)
            StartRoutine(TurnWithNext(ring));
    }

    private IEnumerator TurnWithNext(int ring)
    {
        _isTurning = true;
        int end = Math.Min(ring + 2, rings.Count);
        for (float passed = 0; passed < TurnSeconds; passed += Clock.DeltaTime)
        {
            for (int i = ring; i < end; i++)
                rings[i].LocalAngles = new Vector3(0, (_turns[i] + passed / TurnSeconds) * Quarter, 0);
            yield return null;
        }
        for (int i = ring; i < end; i++)
            rings[i].LocalAngles = new Vector3(0, ++_turns[i] % Sides * Quarter, 0);
        _isTurning = false;
        if (IsSolved)
            solved.OrNull()?.StartGraph();
    }
}
