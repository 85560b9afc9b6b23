/// <summary>The player's token. It goes to the bet that the player clicks, or is dragged there.</summary>
public class MothsAndFlamesToken : BehaviourBase, IBeginDrag, IDrag, IEndDrag
{
    [Authored] private float _moveTime = 1;

    [Runtime] public MothsAndFlamesGame? Game;

    private Routine? _move;
    private Vector3 _home;

    /// <summary>Where the token stands, seen from the point where the pointer has taken it.</summary>
    private Vector3 _clickOffset;
    private bool _isDragged;

    public void Init(MothsAndFlamesGame game) => (Game, _home) = (game, Transform.Position);

    public void GoHome(Action? placed = null) => MoveToken(_home, placed);

    /// <summary>Puts the token back at once, because the game has ended.</summary>
    public void PutBack()
    {
        StopRoutine(_move);
        (_isDragged, Transform.Position) = (false, _home);
    }

    /// <param name="inEndPosition">Where the token goes.</param>
    /// <param name="placed">Played when it arrives.</param>
    public void MoveToken(Vector3 inEndPosition, Action? placed)
    {
        StopRoutine(_move);
        _isDragged = false;
        _move = StartRoutine(Glide(inEndPosition, placed));
    }

    private IEnumerator Glide(Vector3 to, Action? placed)
    {
        var from = Transform.Position;
        for (float time = 0; time < _moveTime; time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(from, to, time / _moveTime);
            yield return null;
        }
        Transform.Position = to;
        placed?.Invoke();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (Game.OrNull() is not { CanChoose: true } game || game.parlorManager.TablePoint(pointer.PressPosition) is not { } point)
            return;
        (_isDragged, _clickOffset) = (true, Transform.Position - point);
        StopRoutine(_move);
        game.sounds.crystalTokenPickup.Play(SceneObject);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (_isDragged && Game!.parlorManager.TablePoint(pointer.Position) is { } point)
            Transform.Position = point + _clickOffset;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (_isDragged)
            Game!.Drop(Transform.Position);
        _isDragged = false;
    }
}
