/// <summary>Cells of hexagons on a level plane: the rune board, and the few cells of each piece.</summary>
public class HexGrid : BehaviourBase, IRuneCells
{
    /// <summary>The ways to the neighbours of a cell, in the order of <see cref="neighbors"/>.</summary>
    public enum HexDirection { NE = 0, N = 1, NW = 2, SW = 3, S = 4, SE = 5 }

    public const float SQRT_3 = 1.7320508f;

    private const float AnimationSeconds = 0.33f;

    /// <summary>From coordinates to the world: q and r to x, then q and r to z.</summary>
    public static readonly Vector4 QR_XZ = new(1.5f, 0, SQRT_3 / 2, SQRT_3);

    /// <summary>The reverse of <see cref="QR_XZ"/>.</summary>
    public static readonly Vector4 XZ_QR = new(0.6666667f, 0, -0.33333334f, SQRT_3 / 3);

    public static readonly IReadOnlyList<HexCoord> neighbors = HexCoord.Directions;

    /// <summary>Cells that change their places pass above and below each other.</summary>
    private static readonly float[] _heights = [0, -0.005f, 0.005f];

    /// <summary>Each pair of neighbours has one bridge. These are the ways to the neighbours that a cell's own bridges lead to.</summary>
    private static readonly HexDirection[] _bridgeDirections = [HexDirection.NE, HexDirection.N, HexDirection.SE];

    /// <summary>The cells between the middle and each corner.</summary>
    public int size = RuneRules.BoardSize;

    /// <summary>The distance from the middle of a cell to its corners.</summary>
    public float gridScale = 1;

    private Dictionary<HexCoord, HexTile>? _tiles;

    /// <summary>All cells, in the order in which they were added.</summary>
    public IEnumerable<HexTile> Tiles => _tiles?.Values ?? Enumerable.Empty<HexTile>();

    /// <summary>Fills the whole hexagon.</summary>
    public void CreateGrid(HexTile template)
    {
        _tiles = [];
        foreach (var coord in HexCoord.Hexagon(size))
            Add(template, coord).SceneObject.Name = $" {coord.q} - {coord.r}";
    }

    public void CreateGridWithCoords(HexTile template, IEnumerable<HexCoord> coords)
    {
        _tiles = [];
        foreach (var coord in coords)
            Add(template, coord);
    }

    private HexTile Add(HexTile template, HexCoord coord)
    {
        var tile = template.SceneObject.Copy(HexCoordToWorldPos(coord), Quaternion.Identity, SceneObject, active: true).Get<HexTile>()!;
        tile.pos = coord;
        _tiles!.Add(coord, tile);
        return tile;
    }

    public HexTile? GetTile(HexCoord coord) => _tiles?.GetValueOrDefault(coord);

    public Vector3 HexCoordToWorldPos(HexCoord coord) => Transform.Position + gridScale * new Vector3(
        QR_XZ.X * coord.q + QR_XZ.Y * coord.r, 0, QR_XZ.Z * coord.q + QR_XZ.W * coord.r);

    /// <summary>The cell under or above a point. It may lie beside the grid.</summary>
    public HexCoord WorldPosToHexCoord(Vector3 position)
    {
        var local = (position - Transform.Position) / gridScale;
        float q = XZ_QR.X * local.X + XZ_QR.Y * local.Z, r = XZ_QR.Z * local.X + XZ_QR.W * local.Z, s = -q - r;
        float nearQ = MathF.Round(q), nearR = MathF.Round(r), nearS = MathF.Round(s);
        // The coordinate that was rounded most follows from the others, so that their sum stays 0.
        float offQ = MathF.Abs(nearQ - q), offR = MathF.Abs(nearR - r), offS = MathF.Abs(nearS - s);
        if (offQ > offR && offQ > offS)
            nearQ = -nearR - nearS;
        else if (offR > offS)
            nearR = -nearQ - nearS;
        return new HexCoord((int)nearQ, (int)nearR);
    }

    [NotYetUsed("Use the overload with a coordinate.")]
    public IEnumerable<HexTile> Neighbors(HexTile tile) => Neighbors(tile.pos);

    public IEnumerable<HexTile> Neighbors(HexCoord coord)
    {
        foreach (var way in neighbors)
        {
            if (GetTile(coord + way).OrNull() is { } tile)
                yield return tile;
        }
    }

    public HexTile? GetNeighbor(HexTile tile, HexDirection direction) => GetNeighbor(tile.pos, direction);
    public HexTile? GetNeighbor(HexCoord coord, HexDirection direction) => GetTile(coord + neighbors[(int)direction]);

    /// <summary>Brings the cells to the places of their coordinates, after these have changed.</summary>
    public void UpdateTilesOnGrid(bool inAnimate)
    {
        _tiles = Tiles.ToDictionary(static tile => tile.pos);
        UpdateHexGridPositions(inAnimate);
    }

    /// <summary>
    /// Moves the cells of a piece to their places. They pass each other at different heights. There are three heights, because no piece has
    /// more cells.
    /// </summary>
    public void UpdateHexGridPositions(bool inAnimate)
    {
        int index = 0;
        foreach (var tile in Tiles)
        {
            var place = HexCoordToWorldPos(tile.pos);
            var above = place + new Vector3(0, _heights[index++], 0);
            if (!inAnimate)
            {
                tile.Transform.Position = above;
                continue;
            }
            // In local places, because the player may drag the piece meanwhile.
            var (start, end) = (Transform.ToLocal(above), Transform.ToLocal(place));
            Tweens.Kill(tile.Transform);
            tile.Transform.TweenLocalPosition(start, AnimationSeconds).Eased(Ease.InOutSine)
                .OnComplete(() => tile.Transform.LocalPosition = end);
        }
    }

    /// <summary>Marks an empty cell as one where the piece in the player's hand fits.</summary>
    public void SetHighlightAtCoord(HexCoord coord, bool inShow)
    {
        if (GetTile(coord).OrNull() is not { IsEmpty: true } tile)
            return;
        tile.SetTileType(inShow ? RuneType.None_Highlighted : RuneType.None);
        tile.SetPlacementHighlight(inShow);
    }

    public void SetOutlineAtCoord(HexCoord coord, bool inShow) => GetTile(coord).OrNull()?.SetPlacementOutline(inShow);
    public void SetPowerupAOEHighlight(HexCoord coord, bool inShow) => GetTile(coord).OrNull()?.SetPowerupAOEHighlight(inShow);

    /// <summary>Joins neighbours with equal runes, after runes have come or gone.</summary>
    public void UpdateBridges()
    {
        foreach (var tile in Tiles)
        {
            for (int i = 0; i < Math.Min(tile.bridges.Count, _bridgeDirections.Length); i++)
            {
                bool joins = tile.IsStandardRune && GetNeighbor(tile, _bridgeDirections[i]).OrNull() is { } next && next.runeType == tile.runeType;
                tile.bridges[i].SetActive(joins);
            }
        }
    }

    public RuneType? TypeAt(HexCoord cell) => GetTile(cell).OrNull()?.runeType;
    public int ScoreAt(HexCoord cell) => GetTile(cell).OrNull()?.Score ?? 0;
}
