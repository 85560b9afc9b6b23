/// <summary>
/// What a placed piece scores. Each of its runes brings the region that it is connected with. Two runes of one region bring it twice.
/// </summary>
public sealed class RuneCombo
{
    private const int SmallestRegion = 2;

    private readonly List<HexCoord> _scored = [];

    /// <summary>The cells that score. Some may be there several times.</summary>
    public IReadOnlyList<HexCoord> Scored => _scored;

    /// <summary>How often each cell scores: 1, 2 or 4 for one, two or three regions. 0 without any.</summary>
    public int Multiplier { get; private set; }

    /// <summary>Adds the region of a rune that has just been placed.</summary>
    public void Add(IRuneCells board, HexCoord placed)
    {
        var region = board.FindConnected(placed);
        if (region.Count < SmallestRegion)
            return;
        _scored.AddRange(region);
        Multiplier = Multiplier < 2 ? Multiplier + 1 : 2 * Multiplier;
    }
}
