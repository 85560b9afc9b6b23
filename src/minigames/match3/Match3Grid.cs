/// <summary>Places the cells of the board in the scene. The first cell lies at the lower left; its corner is the grid's origin.</summary>
public class Match3Grid : BehaviourBase
{
    public Match3Cell cellPrefab;
    public float cellSpacing = 1;

    /// <summary>Counts the grids of this run of the program. The first is 0.</summary>
    private static int _gridId = -1;

    private GameBoardSetup _size = GameBoardSetup.Orchard;

    /// <summary>By column and row.</summary>
    [Runtime] public Match3Cell[,] cells = new Match3Cell[0, 0];

    public Vector2 Size => new Vector2(_size.Width, _size.Height) * cellSpacing;

    public void BuildGrid(GameBoard board)
    {
        _gridId++;
        _size = board.Setup;
        cells = new Match3Cell[_size.Width, _size.Height];
        foreach (var cell in board.Cells)
        {
            var made = cellPrefab.SceneObject.Copy(SceneObject, active: true);
            made.Name = $"Cell - ({cell.X},{cell.Y}) - {_gridId}";
            made.Transform.LocalPosition = GridPosToLocalPos(cell.X, cell.Y);
            cells[cell.X, cell.Y] = made.Get<Match3Cell>()!;
            cells[cell.X, cell.Y].SetCellPos(cell);
        }
    }

    /// <summary>Null outside the grid.</summary>
    public Match3Cell? GetCell(int x, int y) => (uint)x < cells.GetLength(0) && (uint)y < cells.GetLength(1) ? cells[x, y] : null;

    public Vector3 GridPosToLocalPos(int x, int y) => new Vector3(x, y, 0) * cellSpacing;
    public Vector3 GridPosToWorldPos(int x, int y) => Transform.ToWorld(GridPosToLocalPos(x, y));

    public (int X, int Y) LocalPosToGridPos(Vector3 position) =>
        ((int)MathF.Floor(position.X / cellSpacing), (int)MathF.Floor(position.Y / cellSpacing));

    public (int X, int Y) WorldPosToGridPos(Vector3 position) => LocalPosToGridPos(Transform.ToLocal(position));
    public Vector3 GetCenterPosition() => Transform.Position + new Vector3(Size / 2, 0);
}
