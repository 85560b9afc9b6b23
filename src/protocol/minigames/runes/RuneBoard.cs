/// <summary>A rune board without any pictures: the server's, and that of tests.</summary>
public sealed class RuneBoard(IEnumerable<int> thresholds) : IRuneCells
{
    private readonly Dictionary<HexCoord, (RuneType Type, int Score)> _cells =
        HexCoord.Hexagon(RuneRules.BoardSize).ToDictionary(static cell => cell, static _ => (RuneType.None, 1));

    public RuneLevels Levels { get; } = new(thresholds);
    public int Score { get; private set; }

    /// <summary>From 0 to <see cref="RuneRules.FullMeter"/>. A bomb empties it when it is placed.</summary>
    public int Meter { get; private set; }

    /// <summary>The regions that the last piece has completed; see <see cref="RuneCombo.Multiplier"/>.</summary>
    public int Combo { get; private set; }

    public IEnumerable<HexCoord> Cells => _cells.Keys;

    public RuneType? TypeAt(HexCoord cell) => _cells.TryGetValue(cell, out var found) ? found.Type : null;
    public int ScoreAt(HexCoord cell) => _cells[cell].Score;

    public void Set(HexCoord cell, RuneType type, int score = 1) => _cells[cell] = (type, score);

    public bool HasRoomFor(RuneGroupType shape) => _cells.Keys.Any(cell => this.Fits(cell, shape));

    /// <returns>The elements that have reached a level, once for each level. Null if the piece doesn't fit.</returns>
    public List<RuneType>? Place(RunePiece piece, HexCoord pivot)
    {
        if (!this.Fits(pivot, piece.Shape, piece.IsBomb))
            return null;
        if (piece.IsBomb)
        {
            Explode(pivot);
            (Meter, Combo) = (0, 0);
            return [];
        }
        foreach (var (cell, rune) in piece.Runes)
            Set(pivot + cell, rune);
        var combo = new RuneCombo();
        foreach (var (cell, rune) in piece.Runes)
        {
            if (rune.IsCyclone())
                Collect(pivot + cell);
            else if (rune.IsPowerUp())
                Meter = 0;
            else
                combo.Add(this, pivot + cell);
        }
        Combo = combo.Multiplier;
        Meter = RuneRules.FillMeter(Meter, Combo);
        var full = new List<RuneType>();
        foreach (var cell in combo.Scored)
        {
            var (element, score) = _cells[cell];
            for (int i = 0; i < Combo; i++)
            {
                Score += score;
                if (Levels.Add(element, score))
                    full.Add(element);
            }
        }
        return full;
    }

    /// <summary>A cyclone becomes a rune of its element that counts as much as itself and all that it has collected.</summary>
    private void Collect(HexCoord cyclone)
    {
        Set(cyclone, _cells[cyclone].Type.ToElement());
        int score = 1;
        foreach (var cell in this.FindConnected(cyclone, includeSelf: false))
        {
            score += _cells[cell].Score;
            Set(cell, RuneType.None);
        }
        Set(cyclone, _cells[cyclone].Type, score);
    }

    private void Explode(HexCoord bomb)
    {
        foreach (var cell in this.FindExploding(bomb).ToList())
            Set(cell, RuneType.None);
        if (RuneRules.IsExploding(_cells[bomb].Score))
            Set(bomb, RuneType.None);
    }
}
