/// <summary>A cell of the board in the scene. It takes the player's touches and marks the edges of the board.</summary>
public class Match3Cell : BehaviourBase
{
    /// <summary>Lines at the cell's edges: right and above, below in the lowest row, left in the first column, and in the corner.</summary>
    public List<SceneObject> gridMarkers = [];

    /// <summary>The cell as the rules know it.</summary>
    [Runtime] public GameBoardCell cell = null!;

    public Match3Tile? Tile => cell.Tile?.View as Match3Tile;

    public void SetCellPos(GameBoardCell inCell)
    {
        cell = inCell;
        bool[] isShown = [true, inCell.Y == 0, inCell.X == 0, inCell is { X: 0, Y: 0 }];
        for (int i = 0; i < Math.Min(gridMarkers.Count, isShown.Length); i++)
            gridMarkers[i].SetActive(isShown[i]);
    }
}
