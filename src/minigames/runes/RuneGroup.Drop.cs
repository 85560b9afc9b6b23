// How a piece finds its cells on the board, and flies into them.
public partial class RuneGroup
{
    public SceneObject? fxPrefabRunePlacedFlame;
    public SceneObject? fxPrefabRunePlacedFlora;
    public SceneObject? fxPrefabRunePlacedMiasma;

    /// <summary>Runes that are still flying to the board.</summary>
    private int _tileDropCounter;

    /// <summary>The cells that the runes take, in the order of the drop.</summary>
    private readonly List<HexCoord> _lastDropCoords = [];

    /// <summary>Whether the piece fits where it is now.</summary>
    /// <param name="inBoard">The board below the piece.</param>
    /// <param name="outCoords">Gets the cells that the piece would take, first the one under its pivot. Empty if it doesn't fit.</param>
    public bool CanDrop(HexGrid inBoard, List<HexCoord>? outCoords = null)
    {
        if (localGrid.GetTile(default).OrNull() is not { } pivot)
        {
            Dbg.LogError("RuneGroup has no tile at (0,0)!!");
            return false;
        }
        return CanDrop(inBoard, inBoard.WorldPosToHexCoord(PlaceOf(pivot)), outCoords);
    }

    public bool CanDrop(HexGrid inBoard, HexCoord inCoord, List<HexCoord>? outCoords = null)
    {
        outCoords?.Clear();
        if (!inBoard.Fits(inCoord, GroupType, IsBombPowerUp))
            return false;
        outCoords?.Add(inCoord);
        outCoords?.AddRange(localGrid.Tiles.Where(static tile => tile.pos != default).Select(tile => inCoord + tile.pos));
        return true;
    }

    /// <summary>Whether the piece fits, and lies only on the cells that a step of the tutorial asks for.</summary>
    public bool CanDropForTutorial(HexGrid inBoard, List<HexCoord> inAllowed)
    {
        var coords = new List<HexCoord>();
        return CanDrop(inBoard, coords) && coords.TrueForAll(inAllowed.Contains);
    }

    /// <summary>The place of a rune in the piece. While the piece turns, its runes are on their way there.</summary>
    private Vector3 PlaceOf(HexTile tile) => localGrid.HexCoordToWorldPos(tile.pos);

    /// <summary>The cells of a board under the piece.</summary>
    public IEnumerable<HexCoord> CoordsBelow(HexGrid board) => localGrid.Tiles.Select(tile => board.WorldPosToHexCoord(PlaceOf(tile)));

    /// <summary>Drops the piece onto the cells below it.</summary>
    public void DropOnGrid(HexGrid inBoard) => Drop(inBoard, tile => inBoard.WorldPosToHexCoord(PlaceOf(tile)), null);

    /// <summary>Drops the piece where the server has placed it.</summary>
    public void DropOnGrid(HexGrid inBoard, RunesPlaceTileMessage inReply) => Drop(inBoard, tile => inReply.PlaceCoord + tile.pos, inReply);

    private void Drop(HexGrid board, Func<HexTile, HexCoord> find, RunesPlaceTileMessage? reply)
    {
        CanInteract = false;
        _moveTween?.Kill();
        var targets = localGrid.Tiles.Select(tile => (Tile: tile, Coord: find(tile))).ToList();
        foreach (var (tile, coord) in targets)
        {
            if (board.GetTile(coord).OrNull() is not { } cell)
                continue;
            float delay = tile.IsStandardRune ? SecondsBetweenRunes * _tileDropCounter : 0;
            _tileDropCounter++;
            _lastDropCoords.Add(coord);
            Tweens.Kill(tile.Transform);
            tile.Transform.TweenPosition(cell.Transform.Position, dropDuration).Eased(Ease.InBack).After(delay)
                .OnComplete(() => Land(tile, cell));
        }
        StartRoutine(WaitForDrop(reply));
    }

    private void Land(HexTile tile, HexTile cell)
    {
        cell.SetTileType(tile.runeType);
        if (tile.IsStandardRune)
            PlayRuneDropFx(tile.runeType, cell);
        tile.SceneObject.SetActive(false);
        _tileDropCounter--;
    }

    private void PlayRuneDropFx(RuneType type, HexTile cell)
    {
        var effect = type switch
        {
            RuneType.Flame => fxPrefabRunePlacedFlame,
            RuneType.Flora => fxPrefabRunePlacedFlora,
            RuneType.Miasma => fxPrefabRunePlacedMiasma,
            _ => null,
        };
        RunesGameBoard.SpawnFx(effect, cell.Transform.Position);
    }

    private IEnumerator WaitForDrop(RunesPlaceTileMessage? reply)
    {
        while (_tileDropCounter > 0)
            yield return null;
        GameBoard.OrNull()?.OnRunePiecePlaced(_lastDropCoords, this, reply);
        _lastDropCoords.Clear();
        SceneObject.Destroy();
    }
}
