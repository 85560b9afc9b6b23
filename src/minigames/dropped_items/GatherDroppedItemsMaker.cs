/// <summary>The runner of <see cref="GatherDroppedItems"/>. It runs to and fro on an oval around the middle, and drops things.</summary>
public class GatherDroppedItemsMaker : BehaviourBase
{
    [Authored] private Picture _picture;

    /// <summary>Shown when the bag is whole again.</summary>
    [Authored] private Sprite _mendedSprite;

    /// <summary>Half the size of the oval.</summary>
    public float yMaxDist = 300, xMaxDist = 350;
    public int segmentsPerQuarter = 12;

    /// <summary>How far each quarter of the oval bulges.</summary>
    public float segmentQuarterArchHeight = 180;

    /// <summary>How many points of the oval the runner passes before it thinks again.</summary>
    public int segmentsTravelMin = 15, segmentsTravelMax = 30;
    public float segmentTimeMin = 0.2f, segmentTimeMax = 0.2f;

    /// <summary>The runner's speed at the beginning and end of a run, and the share of the run in which it changes.</summary>
    public float startStopSpeedScaler = 0.01f, speedScalerDampTime = 0.1f;

    /// <summary>The pauses between dropped things, in seconds.</summary>
    public float newItemTimeMin = 0.1f, newItemTimeMax = 0.2f, timeBetweenRewardMin = 2, timeBetweenRewardMax = 4;

    /// <summary>How many embers come before the rare thing.</summary>
    public int embersBeforeRareMin = 2, embersBeforeRareMax = 4;

    /// <summary>How many embers are in the bag. After that, only nuts fall out.</summary>
    public int numEmbers = 12;

    private readonly List<Vector2> _allPointsList = [], _currentPointsList = [];
    private GatherDroppedItems _game = null!;
    private int _pointListIndexMaster, _pointListIndexCurrent, _embersBeforeRare;
    private float _currentMoveTime, _totalCurrentTime, _segmentTime, _itemTime, _timeBetweenReward;
    private bool _rareSpawned, _isMended;

    internal int EmbersLeft { get; private set; }

    internal void Init(GatherDroppedItems game)
    {
        (_game, EmbersLeft) = (game, numEmbers);
        MakeAllPointsList();
        _pointListIndexMaster = Rng.Range(0, _allPointsList.Count);
        GetNewCurrentPointsList();
        _timeBetweenReward = Rng.Range(timeBetweenRewardMin, timeBetweenRewardMax);
        _embersBeforeRare = Rng.Range(embersBeforeRareMin, embersBeforeRareMax + 1);
        Transform.LocalPosition = new Vector3(_currentPointsList[0], 0);
    }

    /// <summary>Makes a quarter of the oval, and mirrors it twice.</summary>
    private void MakeAllPointsList()
    {
        Vector2 top = new(0, yMaxDist), right = new(xMaxDist, 0);
        var bulge = (top + right) / 2 + Vector2.Normalize(new Vector2(yMaxDist, xMaxDist)) * segmentQuarterArchHeight;
        for (int i = 0; i <= segmentsPerQuarter; i++)
        {
            float way = (float)i / segmentsPerQuarter;
            _allPointsList.Add(Vector2.Lerp(Vector2.Lerp(top, bulge, way), Turn(bulge, right, way), way));
        }
        for (int i = _allPointsList.Count - 2; i >= 0; i--)
            _allPointsList.Add(_allPointsList[i] * new Vector2(1, -1));
        for (int i = _allPointsList.Count - 2; i > 0; i--)
            _allPointsList.Add(_allPointsList[i] * new Vector2(-1, 1));
    }

    /// <summary>Blends direction and length of two places, seen from the middle.</summary>
    private static Vector2 Turn(Vector2 from, Vector2 to, float way)
    {
        float angle = float.Lerp(MathF.Atan2(from.Y, from.X), MathF.Atan2(to.Y, to.X), way);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * float.Lerp(from.Length(), to.Length(), way);
    }

    /// <summary>Chooses where the runner goes next.</summary>
    private void GetNewCurrentPointsList()
    {
        _segmentTime = Rng.Range(segmentTimeMin, segmentTimeMax);
        int segments = Rng.Range(segmentsTravelMin, segmentsTravelMax + 1), way = Rng.Value > 0.5f ? 1 : -1, count = _allPointsList.Count;
        _currentPointsList.Clear();
        for (int i = 0; i <= segments; i++)
            _currentPointsList.Add(_allPointsList[((_pointListIndexMaster + way * i) % count + count) % count]);
        _pointListIndexMaster = ((_pointListIndexMaster + way * segments) % count + count) % count;
        (_currentMoveTime, _pointListIndexCurrent, _totalCurrentTime) = (0, 1, _segmentTime * segments);
    }

    internal void ItemMakerUpdate(float seconds)
    {
        Run(seconds);
        _itemTime -= seconds;
        if (_itemTime <= 0 && !_isMended)
        {
            _itemTime = Rng.Range(newItemTimeMin, newItemTimeMax);
            _game.NewItem(Transform.LocalPosition, GatherDroppedItemsItem.EItemType.ITEM);
        }
        _timeBetweenReward -= seconds;
        if (_timeBetweenReward > 0 || _game.QuickGamesState != QuickGamesBase.EQuickGamesState.PLAYING)
            return;
        _timeBetweenReward = Rng.Range(timeBetweenRewardMin, timeBetweenRewardMax);
        bool isRare = _embersBeforeRare-- <= 0 && !_rareSpawned;
        if (isRare)
            _rareSpawned = true;
        else if (EmbersLeft > 0)
            EmbersLeft--;
        else
            return;
        _game.NewItem(Transform.LocalPosition, isRare ? GatherDroppedItemsItem.EItemType.RARE : GatherDroppedItemsItem.EItemType.EMBER);
    }

    private void Run(float seconds)
    {
        // Each run begins and ends slowly.
        float ramp = _totalCurrentTime * speedScalerDampTime, edge = MathF.Min(_currentMoveTime, _totalCurrentTime - _currentMoveTime);
        _currentMoveTime += seconds * float.Lerp(startStopSpeedScaler, 1, Maths.Clamp01(edge / ramp));
        var (from, to) = (_currentPointsList[_pointListIndexCurrent - 1], _currentPointsList[_pointListIndexCurrent]);
        float way = Maths.Clamp01(_currentMoveTime / _segmentTime - (_pointListIndexCurrent - 1));
        Transform.LocalPosition = new Vector3(Vector2.Lerp(from, to, way) * (1 - _game.followRatio), 0);
        float angle = MathF.Atan2(from.X - to.X, to.Y - from.Y) * Maths.ToDegrees;
        float now = _picture.Transform.LocalAngles.Z;
        _picture.Transform.LocalAngles = new Vector3(0, 0, now + Maths.DeltaAngle(now, angle) * Maths.Clamp01(seconds * 10));
        if (_currentMoveTime < _segmentTime * _pointListIndexCurrent)
            return;
        if (++_pointListIndexCurrent >= _currentPointsList.Count)
            GetNewCurrentPointsList();
    }

    internal void ShowMended() => (_isMended, _picture.Sprite) = (true, _mendedSprite);
}
