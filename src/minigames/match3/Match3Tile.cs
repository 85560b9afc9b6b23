/// <summary>Shows a tile of the board.</summary>
public class Match3Tile : BehaviourBase, IGameBoardTileView
{
    /// <summary>The tile as the rules know it.</summary>
    [Runtime] public GameBoardTile Tile = null!;
    [Runtime] public Match3TileType tileType = null!;

    private Match3GameBoard _board = null!;

    /// <summary>The middle of the tile in the world.</summary>
    public Vector3 Center => Transform.Position + new Vector3(_board.grid.cellSpacing / 2, _board.grid.cellSpacing / 2, 0);

    public void Setup(GameBoardTile inTile, Match3GameBoard inBoard)
    {
        (Tile, _board) = (inTile, inBoard);
        UpdateTileType();
    }

    public void UpdateTileType() => tileType = _board.TypeOf(Tile.Kind);

    public void MoveToCell(GameBoardCell inCell, float inDuration) =>
        Transform.LocalPosition = _board.grid.GridPosToLocalPos(inCell.X, inCell.Y);

    public void DropToCell(GameBoardCell inCell, float inDuration, float delay) => MoveToCell(inCell, inDuration);

    /// <summary>Moves the tile this far and back again. Each way takes the duration.</summary>
    public void MoveBlocked(Vector3 inDirection, float inDuration) { }
    public void ShowHint(bool isUpright) { }
    public void OnHealthChanged(int before) { }

    public void OnTileMatched(bool clearedByPeacock)
    {
        if (Tile is { Health: 0, IsBoosted: false })
            SceneObject.Destroy(IGameBoardTileView.ShrinkTime);
    }

    public void ActivateBoosterTile() { }
    public void RemoveBoosterTile() => SceneObject.Destroy(IGameBoardTileView.ShrinkTime);
    public void DoBoosterUpgradeInPlace() { }
    public void PlayBoosterSpawnInFx() => UpdateTileType();
    public void PlayBoosterActivatedFx() { }
    public void PlayBoosterFx(BoosterType inType, int x, int y) { }
    public void ChangeToSpecialOrderTileType() => UpdateTileType();
}
