/// <summary>A frame around two neighbouring pieces of <see cref="MatchThree"/>. The keys move it and swap the two.</summary>
public class MatchThreeCursorController : BehaviourBase
{
    private const int Flat = 1;

    [Authored] private SceneObject _horizontal;
    [Authored] private SceneObject _vertical;

    private int _direction = Flat, _xMax, _yMax;
    private Vector2 _first, _cellSize;

    /// <summary>The column and row of the first piece, which is the left or the upper one.</summary>
    public int X { get; private set; }
    public int Y { get; private set; }

    /// <param name="first">The position of the first piece of the first row.</param>
    public void Initialize(int startX, int startY, int xMax, int yMax, Vector2 first, Vector2 cellSize)
    {
        (X, Y, _xMax, _yMax, _first, _cellSize) = (startX, startY, xMax, yMax, first, cellSize);
        UpdateGraphic();
    }

    /// <summary>Moves the frame if both pieces stay on the board.</summary>
    public void TryMove(int dx, int dy)
    {
        var (x, y) = (X + dx, Y + dy);
        if (x < 0 || y < 0 || x > _xMax - (_direction == Flat ? 1 : 0) || y > _yMax - (_direction == Flat ? 0 : 1))
            return;
        (X, Y) = (x, y);
        UpdateGraphic();
    }

    public void FlipCursor()
    {
        _direction = -_direction;
        if (_direction == Flat)
            X = Math.Min(X, _xMax - 1);
        else
            Y = Math.Min(Y, _yMax - 1);
        UpdateGraphic();
    }

    private void UpdateGraphic()
    {
        ((Rect)Transform).AnchoredPosition = _first + new Vector2(X, -Y) * _cellSize;
        _horizontal.SetActive(_direction == Flat);
        _vertical.SetActive(_direction != Flat);
    }

    /// <returns>The column and row of the first piece, then those of the second.</returns>
    public int[] GetSelectedIndices() => _direction == Flat ? [X, Y, X + 1, Y] : [X, Y, X, Y + 1];
}
