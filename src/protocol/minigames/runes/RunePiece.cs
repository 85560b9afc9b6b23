/// <summary>A piece that the player can place: a shape with a rune in each cell.</summary>
public sealed class RunePiece
{
    private readonly List<(HexCoord Cell, RuneType Rune)> _runes;

    public RunePiece(RuneGroupType shape, params IReadOnlyList<RuneType> runes)
    {
        Shape = shape;
        _runes = [.. RuneShapes.CellsOf(shape).Zip(runes)];
    }

    public RuneGroupType Shape { get; }

    /// <summary>The runes with their cells relative to the pivot. They keep their order when the piece is turned.</summary>
    public IReadOnlyList<(HexCoord Cell, RuneType Rune)> Runes => _runes;

    public bool IsBomb => Shape == RuneGroupType.Single && _runes is [(_, RuneType.PowerUp_Bomb)];

    public void Turn()
    {
        for (int i = 0; i < _runes.Count; i++)
            _runes[i] = (RuneShapes.Turn(Shape, _runes[i].Cell), _runes[i].Rune);
    }
}
