namespace Tamsel.Server;

/// <summary>One player's game at the rune table: the board, and the pieces on offer.</summary>
internal sealed class RuneTable(IEnumerable<int> thresholds)
{
    private readonly RunePiece[] _pieces = new RunePiece[RuneRules.Slots];

    /// <summary>Cyclones that the player has earned. Each is the next new piece.</summary>
    private readonly Queue<RuneType> _cyclones = new();

    public RuneBoard Board { get; } = new(thresholds);
    public IReadOnlyList<RunePiece> Pieces => _pieces;
    public RunePiece? Bomb { get; private set; }

    /// <summary>Nothing on offer fits anywhere, and the player has no bomb.</summary>
    public bool IsOver => Bomb is null && !Array.Exists(_pieces, piece => Board.HasRoomFor(piece.Shape));

    public void Begin()
    {
        for (int i = 0; i < _pieces.Length; i++)
            _pieces[i] = Deal();
    }

    /// <returns>Null if there is no such piece.</returns>
    public RunePiece? Find(int slot) => slot == RuneRules.BombSlot ? Bomb : _pieces.ElementAtOrDefault(slot);

    /// <returns>The elements that have reached a level; see <see cref="RuneBoard.Place"/>. Null if the player can't do this.</returns>
    public List<RuneType>? Place(int slot, HexCoord pivot)
    {
        if (Find(slot) is not { } piece || Board.Place(piece, pivot) is not { } full)
            return null;
        foreach (var element in full)
            _cyclones.Enqueue(element.ToCyclone());
        if (slot == RuneRules.BombSlot)
            Bomb = null;
        else
            _pieces[slot] = Deal();
        return full;
    }

    /// <returns>Whether the player gets a bomb now.</returns>
    public bool TryGiveBomb()
    {
        if (Bomb is not null || Board.Meter < RuneRules.FullMeter)
            return false;
        Bomb = new RunePiece(RuneGroupType.Single, RuneType.PowerUp_Bomb);
        return true;
    }

    private RunePiece Deal()
    {
        if (_cyclones.TryDequeue(out var cyclone))
            return new RunePiece(RuneGroupType.Single, cyclone);
        var runes = RuneTypes.Elements.ToArray();
        RandomNumbers.Shared.Shuffle(runes);
        var shape = (RuneGroupType)RandomNumbers.Shared.Next(RuneShapes.Count);
        return new RunePiece(shape, [.. runes.Take(RuneShapes.CellsOf(shape).Count)]);
    }
}
