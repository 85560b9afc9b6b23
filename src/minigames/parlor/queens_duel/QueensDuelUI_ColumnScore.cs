/// <summary>A number over a column of the board, with a mark for the side that takes the column.</summary>
public class QueensDuelUI_ColumnScore : BehaviourBase
{
    [Authored] private KxTextLabel? _score;
    [Authored] private SceneObject? _winIndicator;

    public void ShowScore(string inScore)
    {
        if (_score.Exists() && inScore.Length > 0)
            _score.Text = inScore;
        SceneObject.SetActive(true);
    }

    public void ShowWinIndicator(bool inShow) => _winIndicator.OrNull()?.SetActive(inShow);

    /// <summary>Puts the label over a point of the table.</summary>
    public void SetPosition(Vector3 inWorld, Camera camera)
    {
        var rect = (Rect)Transform;
        var view = camera.WorldToViewport(inWorld);
        rect.AnchoredPosition = (new Vector2(view.X, view.Y) - new Vector2(0.5f)) * rect.ParentRect!.Area.Size;
    }
}
