/// <summary>A token that walks around the ring of moons to the score of its side, or stands at the place of a pair.</summary>
public class MoonPhasesToken : BehaviourBase
{
    private const float StepSeconds = 0.16f, WayHomeSeconds = 0.5f, Hop = 0.05f;

    /// <summary>The eight places of the ring, in the order of the score.</summary>
    [Authored] private Transform[] _ring = [];
    [Authored] private Transform _crescent;
    [Authored] private Transform _gibbous;
    [Authored] private Transform _full;

    private Vector3 _home;
    private int _place;
    private bool _isReady;

    public void Init()
    {
        if (!_isReady)
            _home = Transform.Position;
        (_isReady, _place) = (true, 0);
        StopAllRoutines();
        Transform.Position = _home;
    }

    /// <summary>Glides back to where it begins.</summary>
    public IEnumerator GoHome()
    {
        _place = 0;
        var from = Transform.Position;
        for (float time = 0; time < WayHomeSeconds; time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(from, _home, Maths.SmoothStep(0, 1, time / WayHomeSeconds));
            yield return null;
        }
        Transform.Position = _home;
    }

    public IEnumerator MoveTo(MoonPhasesRules.EHandType type, int score)
    {
        var pair = type switch
        {
            MoonPhasesRules.EHandType.Crescent => _crescent,
            MoonPhasesRules.EHandType.Gibbous => _gibbous,
            MoonPhasesRules.EHandType.Full => _full,
            _ => null,
        };
        if (pair.Exists())
        {
            yield return Step(pair.Position);
            yield break;
        }
        while (_place != score)
        {
            _place = (_place + 1) % _ring.Length;
            yield return Step(_ring[_place].Position);
        }
        yield return Step(_ring[score].Position);
    }

    private IEnumerator Step(Vector3 to)
    {
        var from = Transform.Position;
        if (from.Near(to))
            yield break;
        for (float time = 0; time < StepSeconds; time += Clock.DeltaTime)
        {
            float share = time / StepSeconds;
            Transform.Position = Maths.Lerp(from, to, share) + new Vector3(0, Hop * MathF.Sin(MathF.PI * share), 0);
            yield return null;
        }
        Transform.Position = to;
    }
}
