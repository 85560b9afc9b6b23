/// <summary>
/// Base of the games in which a figure goes step by step: with the arrow keys, with a click beside it, or with a swipe. Sideways it
/// makes half steps.
/// </summary>
public abstract class SteppingGame : QuickGamesBase
{
    /// <summary>Seconds of one step.</summary>
    private const float MoveTime = 0.1f;

    /// <summary>Shorter ways of the pointer, in pixels, are clicks.</summary>
    private const float ShortestSwipe = 24;

    /// <summary>The length of a step upwards or downwards.</summary>
    public float movementAmount = 100;

    private Vector2 _originalPos, _targetPos, _pressedAt;
    private float _currentTime;
    private bool _isPressed;

    /// <summary>What the player moves.</summary>
    protected abstract Rect Figure { get; }

    public bool IsMoving { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (IsMoving)
            Move();
        // On slow frames, a step ends in the frame after it began. A key that is pressed then counts, too.
        if (QuickGamesState != EQuickGamesState.PLAYING)
            _isPressed = false;
        else if (!IsMoving)
            TryMovePlayer(ReadKeys() is var keys && keys != default ? keys : ReadPointer());
    }

    /// <summary>If several keys were pressed at once, the first of these decides.</summary>
    private static (int X, int Y) ReadKeys() =>
        GameKeys.Left.WasPressed ? (-1, 0) : GameKeys.Right.WasPressed ? (1, 0) : GameKeys.Up.WasPressed ? (0, 1) : GameKeys.Down.WasPressed ? (0, -1)
        : default;

    /// <summary>
    /// A swipe gives its own direction, a click the direction from the figure to the pointer. A click on the figure itself lets it go ahead.
    /// Clicks beside the picture do nothing.
    /// </summary>
    private (int X, int Y) ReadPointer()
    {
        if (GameKeys.WasMousePressed)
            (_isPressed, _pressedAt) = (true, Mouse.Position);
        if (!_isPressed || Mouse.IsHeld(MouseButton.Left))
            return default;
        _isPressed = false;
        var way = Mouse.Position - _pressedAt;
        if (way.Length() < ShortestSwipe)
        {
            if (Figure.Area.Contains(PointerOn(Figure)))
                return (0, 1);
            var board = Figure.ParentRect!;
            if (!board.Area.Contains(PointerOn(board)))
                return default;
            way = PointerOn(board) - new Vector2(Figure.LocalPosition.X, Figure.LocalPosition.Y);
        }
        return MathF.Abs(way.X) > MathF.Abs(way.Y) ? (MathF.Sign(way.X), 0) : (0, MathF.Sign(way.Y));
    }

    private void TryMovePlayer((int X, int Y) direction)
    {
        if (direction == default || !CanStep(direction.X, direction.Y))
            return;
        _originalPos = Figure.AnchoredPosition;
        _targetPos = _originalPos + new Vector2(direction.X * 0.5f, direction.Y) * movementAmount;
        (_currentTime, IsMoving) = (0, true);
        OnStep(direction.X, direction.Y);
    }

    private void Move()
    {
        _currentTime += Clock.DeltaTime;
        Figure.AnchoredPosition = Vector2.Lerp(_originalPos, _targetPos, Math.Min(_currentTime / MoveTime, 1));
        if (_currentTime < MoveTime)
            return;
        IsMoving = false;
        if (QuickGamesState == EQuickGamesState.PLAYING)
            OnStepped();
    }

    /// <summary>Whether the figure may step to this side now. Steps against an edge would only harm the player.</summary>
    protected virtual bool CanStep(int x, int y) => true;

    /// <summary>Called when the figure begins a step.</summary>
    /// <param name="y">1 is up.</param>
    protected abstract void OnStep(int x, int y);

    /// <summary>Called when the figure has made a step, unless the game has ended meanwhile.</summary>
    protected abstract void OnStepped();
}
