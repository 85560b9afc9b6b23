// What a level of the match-3 game asks for. The server decides about it, and the client counts along.

public enum Match3LevelObjectiveType
{
    /// <summary>Points within the level.</summary>
    Score = 0,

    /// <summary>The moves in which everything else must be done.</summary>
    Moves = 1,

    /// <summary>Eggs to hatch.</summary>
    RemoveBlockers = 2,

    /// <summary>Things to bring to the ground.</summary>
    SpecialOrder = 3,

    /// <summary>Reserved. No level has it.</summary>
    Color = 4,
}

/// <summary>The objectives that a level can have beside its points.</summary>
public enum SpecialOrderType { Accessories = 1, Eggs = 2, LimitedMoves = 3 }

public static class SpecialOrderTypeExtensions
{
    private const int Sum = 4;

    public static SpecialOrderType ToSpecialOrderType(this Match3LevelObjectiveType type) => (SpecialOrderType)Convert((int)type);
    public static Match3LevelObjectiveType ToObjectiveType(this SpecialOrderType type) => (Match3LevelObjectiveType)Convert((int)type);

    private static int Convert(int type) =>
        type is >= 1 and < Sum ? Sum - type : throw new NotImplementedException($"{type} is neither an objective with an order nor an order.");
}

public sealed record Match3LevelObjective(Match3LevelObjectiveType objectiveType, int value);

/// <summary>An objective, and how far the player is.</summary>
public sealed class Match3LevelObjectiveTrackingInfo(Match3LevelObjective objective, int currentValue = 0)
{
    public Match3LevelObjective objective { get; } = objective;
    public int currentValue { get; set; } = currentValue;

    public bool IsComplete => currentValue >= objective.value;

    /// <summary>The share that is done. Above 1 for players who have done more.</summary>
    public float Progress => (float)currentValue / objective.value;

    /// <summary>What is left.</summary>
    public int CountdownProgress => objective.value - currentValue;

    public static List<Match3LevelObjectiveTrackingInfo> ReadList(INetMessageReader data)
    {
        var list = new List<Match3LevelObjectiveTrackingInfo>();
        for (int left = data.ReadInt(); left > 0; left--)
            list.Add(new(new((Match3LevelObjectiveType)data.ReadInt(), data.ReadInt()), data.ReadInt()));
        return list;
    }

    public static void WriteList(INetMessageWriter fields, List<Match3LevelObjectiveTrackingInfo> list)
    {
        fields.WriteInt(list.Count);
        foreach (var tracked in list)
            fields.WriteInt((int)tracked.objective.objectiveType).WriteInt(tracked.objective.value).WriteInt(tracked.currentValue);
    }
}
