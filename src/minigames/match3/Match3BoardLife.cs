/// <summary>Keeps the board alive while the player thinks: birds stir, and after a while one of the moves shows itself.</summary>
public class Match3BoardLife : BehaviourBase
{
    private const float HintAfter = 9, HintAgainAfter = 7;

    public Match3GameBoard board;

    private float _stirIn = 1, _hintIn = HintAfter;

    protected override void OnUpdate()
    {
        if (board.BoardState != GameBoardState.Ready || Match3Game.InputBlocked || Mouse.AnyHeld)
        {
            _hintIn = HintAfter;
            return;
        }
        _stirIn -= Clock.DeltaTime;
        if (_stirIn <= 0)
        {
            _stirIn = Rng.Range(0.5f, 1.6f);
            (board.Board.Cells[Rng.Range(0, board.Board.Cells.Count)].Tile?.View as Match3Tile).OrNull()?.Stir();
        }
        _hintIn -= Clock.DeltaTime;
        if (_hintIn > 0)
            return;
        _hintIn = HintAgainAfter;
        board.ShowHint();
    }
}
