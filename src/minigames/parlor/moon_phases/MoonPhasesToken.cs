/// <summary>A token that walks around the ring of moons to the score of its side, or stands at the place of a pair.</summary>
public class MoonPhasesToken : BehaviourBase
{
    /// <summary>The eight places of the ring, in the order of the score.</summary>
    [Authored] private Transform[] _ring = [];
    [Authored] private Transform _crescent;
    [Authored] private Transform _gibbous;
    [Authored] private Transform _full;

    private readonly List<Vector3> _way = [];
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

    /// <summary>Sets out for the place where the token begins.</summary>
    public void GoHome()
    {
        _place = 0;
        _way.Clear();
        _way.Add(_home);
    }

    /// <summary>Sets out for the place of a hand.</summary>
    /// <returns>How many places the way has.</returns>
    public int GoTo(MoonPhasesRules.EHandType type, int score)
    {
        var pair = type switch
        {
            MoonPhasesRules.EHandType.Crescent => _crescent,
            MoonPhasesRules.EHandType.Gibbous => _gibbous,
            MoonPhasesRules.EHandType.Full => _full,
            _ => null,
        };
        _way.Clear();
        while (!pair.Exists() && _place != score)
        {
            _place = (_place + 1) % _ring.Length;
            _way.Add(_ring[_place].Position);
        }
        if (_way.Count == 0)
            _way.Add((pair.OrNull() ?? _ring[score]).Position);
        return _way.Count;
    }

    /// <summary>Slides along the way, from place to place.</summary>
    public IEnumerator Walk(float seconds)
    {
        float step = seconds / _way.Count;
        foreach (var to in _way)
        {
            var from = Transform.Position;
            for (float time = 0; time < step; time += Clock.DeltaTime)
            {
                Transform.Position = Maths.Lerp(from, to, time / step);
                yield return null;
            }
            Transform.Position = to;
        }
    }
}
