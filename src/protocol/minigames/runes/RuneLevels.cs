/// <summary>How far each element is. A full level brings a prize and a cyclone, and the next one needs more.</summary>
public sealed class RuneLevels(IEnumerable<int> thresholds)
{
    private readonly List<int> _thresholds = [.. thresholds];
    private readonly Dictionary<RuneType, (int Progress, int Level)> _elements =
        RuneTypes.Elements.ToDictionary(static type => type, static _ => (0, 0));

    /// <summary>Points since the last full level.</summary>
    public int ProgressOf(RuneType element) => _elements[element].Progress;

    public int LevelOf(RuneType element) => _elements[element].Level;

    /// <summary>The points that a level needs. After the last known level, each one needs as much more as the last one did.</summary>
    public int ThresholdOf(int level)
    {
        if (_thresholds.Count == 0)
            return int.MaxValue;
        int step = _thresholds.Count == 1 ? _thresholds[0] : _thresholds[^1] - _thresholds[^2];
        return level < _thresholds.Count ? _thresholds[level] : _thresholds[^1] + (level - _thresholds.Count + 1) * step;
    }

    /// <summary>Adds the points of one rune. They fill one level at most.</summary>
    /// <returns>Whether a level is full.</returns>
    public bool Add(RuneType element, int points)
    {
        var (progress, level) = _elements[element];
        int threshold = ThresholdOf(level);
        progress += points;
        bool isFull = progress >= threshold;
        _elements[element] = isFull ? (progress - threshold, level + 1) : (progress, level);
        return isFull;
    }
}
