/// <summary>A log that floats across the river, and comes back at the other side.</summary>
public class RiverCrossLogController : BehaviourBase
{
    [Authored] private Rect _longLog, _shortLog;

    private Rect _log = null!;
    private float _rowLength;

    /// <summary>1 floats to the right, -1 to the left.</summary>
    public int Direction { get; private set; }

    private Rect Place => (Rect)Transform;

    /// <param name="rowLength">After this way, the log is back at its first place. It is longer than the river is wide.</param>
    public void SetUp(int direction, bool isLong, Vector2 place, float rowLength)
    {
        (Direction, _rowLength) = (direction, rowLength);
        _longLog.SceneObject.SetActive(isLong);
        _shortLog.SceneObject.SetActive(!isLong);
        _log = isLong ? _longLog : _shortLog;
        Place.AnchoredPosition = place;
        UpdatePosition(0);
    }

    public void UpdatePosition(float way)
    {
        float hidden = (_rowLength - Place.ParentRect!.Width) / 2;
        float x = Place.AnchoredPosition.X + way * Direction + hidden;
        Place.AnchoredPosition = Place.AnchoredPosition with { X = x - MathF.Floor(x / _rowLength) * _rowLength - hidden };
    }

    public bool Carries(float x, float grip) => MathF.Abs(x - Place.AnchoredPosition.X) <= _log.Width / 2 + grip;
}
