/// <summary>Shows a picture with the pieces that its scene names, and not with those of the player.</summary>
[NotYetUsed("For scenes that show a picture without the game around it.")]
public class Match3UI_PuzzleMaskController : BehaviourBase
{
    [Authored] private Match3UI_PuzzleImage? _puzzleGraphic;

    /// <summary>How far each piece is uncovered, from 0 to 1.</summary>
    [Authored] private List<float> _pieceState = [];

    protected override void OnUpdate()
    {
        if (_puzzleGraphic.Exists() && _pieceState.Count == Match3Rules.PiecesOfPuzzle)
            _puzzleGraphic.ShowPieces(_pieceState);
    }
}
