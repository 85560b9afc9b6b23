/// <summary>
/// Moves a row of cells. Its position is the number of the cell in the middle, and can lie between two cells. Players drag it; then it glides
/// on to the nearest cell.
/// </summary>
[NotYetUsed("Only the prototype UI_Control_Carousel_Temp has such a row.")]
public class CellScroller : BehaviourBase, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>What happens at the first and the last cell.</summary>
    public enum Movement { Unrestricted = 0, Elastic = 1 }

    private const float SnapSeconds = 0.25f;

    /// <summary>How many seconds of the last movement a released row still makes.</summary>
    private const float GlideSeconds = 0.15f;

    /// <summary>How far the row follows a drag beyond its ends.</summary>
    private const float Resistance = 0.4f;

    /// <summary>The distance of two cells, as a share of this element's width.</summary>
    [Authored] private float _cellDistance = 0.2f;

    private Action<float>? _onMoved;
    private Action<int>? _onCellReached;
    private int _count, _fillers;
    private float _position, _speed;

    public float CellDistance => _cellDistance;
    public Movement movement { get; set; }

    public float Position
    {
        get => _position;
        private set
        {
            _position = value;
            _onMoved?.Invoke(value);
        }
    }

    private float First => _fillers;
    private float Last => Math.Max(_count - 1 - _fillers, _fillers);

    /// <param name="onMoved">Gets each new position.</param>
    /// <param name="onCellReached">Gets the cell to which the row glides after a drag.</param>
    public void Setup(Action<float> onMoved, Action<int> onCellReached) => (_onMoved, _onCellReached) = (onMoved, onCellReached);

    /// <param name="count">The number of cells.</param>
    /// <param name="fillers">How many cells at each end only fill the room. An elastic row springs back from them.</param>
    public void SetCells(int count, int fillers) => (_count, _fillers) = (count, fillers);

    /// <summary>Moves to a cell. A row without ends takes the shorter way.</summary>
    public void ScrollTo(int cell, float seconds)
    {
        Tweens.Kill(this);
        float target = cell;
        if (movement == Movement.Unrestricted && _count > 0)
            target = _position + MathF.IEEERemainder(cell - _position, _count);
        Tweens.Run(_position, target, seconds, position => Position = position, this);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        Tweens.Kill(this);
        _speed = 0;
    }

    public void OnDrag(PointerEvent pointer)
    {
        float moved = -pointer.Delta.X / (Rect.Width * _cellDistance * (Get<Graphic>()?.PixelScale ?? 1));
        if (movement == Movement.Elastic && (_position < First && moved < 0 || _position > Last && moved > 0))
            moved *= Resistance;
        _speed = moved / MathF.Max(Clock.UnscaledDeltaTime, 1e-3f);
        Position += moved;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (_count == 0)
            return;
        float target = MathF.Round(_position + _speed * GlideSeconds);
        if (movement == Movement.Elastic)
            target = Math.Clamp(target, First, Last);
        int cell = (int)target % _count;
        _onCellReached?.Invoke(cell < 0 ? cell + _count : cell);
        Tweens.Run(_position, target, SnapSeconds, position => Position = position, this);
    }
}
