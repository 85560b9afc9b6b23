using System.Text.Json.Serialization;

/// <summary>
/// What the levels of the match-3 game ask for. It is read from the game's definition, so the fields are named like there. The server draws
/// the objectives of each level from it, and the builder checks it.
/// </summary>
public record Match3LevelData
{
    public Match3ScoreGrowth LevelGrowthRate { get; init; } = new();
    public List<Match3OrderBand> SpecialOrders { get; init; } = [];
    public List<Match3OrderSizeBand> SpecialOrderCountRanges { get; init; } = [];

    /// <summary>Draws the objectives of a level.</summary>
    /// <param name="levelNumber">The number as players see it. The first is 1.</param>
    public List<Match3LevelObjectiveTrackingInfo> CreateObjectives(int levelNumber, int gridWidth, Random random)
    {
        var objectives = new List<Match3LevelObjective> { new(Match3LevelObjectiveType.Score, LevelGrowthRate.GetScoreObjective(levelNumber)) };
        var kinds = GetSpecialOrder(levelNumber).GenerateSpecialOrderTypes(random);
        foreach (var kind in kinds)
        {
            objectives.Add(new(kind.ToObjectiveType(),
                GetSpecialOrderCountRange(levelNumber).GetCountBySpecialOrderType(kind, kinds.Count > 1, levelNumber, gridWidth, random)));
        }
        return [.. objectives.Select(static objective => new Match3LevelObjectiveTrackingInfo(objective))];
    }

    public Match3OrderBand GetSpecialOrder(int levelNumber) => Find(SpecialOrders, levelNumber);
    public Match3OrderSizeBand GetSpecialOrderCountRange(int levelNumber) => Find(SpecialOrderCountRanges, levelNumber);

    private static T Find<T>(List<T> bands, int levelNumber) where T : Match3LevelBand => bands.Find(band => band.IsLevelInRange(levelNumber))
        ?? throw new InvalidOperationException($"No {typeof(T).Name} holds level {levelNumber}.");

    /// <summary>What is wrong with the plan; null if nothing is.</summary>
    public string? Validate() => SpecialOrders.Select(static band => band.Validate())
        .Concat(SpecialOrderCountRanges.Select(static band => band.Validate())).FirstOrDefault(static problem => problem is not null)
        ?? Uncovered(SpecialOrders) ?? Uncovered(SpecialOrderCountRanges);

    /// <summary>Players can come to any level, so the bands must not leave one out.</summary>
    private static string? Uncovered<T>(List<T> bands) where T : Match3LevelBand
    {
        int last = bands.Select(static band => Math.Max(band.FromLevelNumber, band.ToLevelNumber)).DefaultIfEmpty().Max();
        int missing = Enumerable.Range(1, last + 1).FirstOrDefault(level => !bands.Exists(band => band.IsLevelInRange(level)));
        return missing > 0 ? $"No {typeof(T).Name} holds level {missing}. The last one must have no end." : null;
    }
}

/// <summary>How the points that a level asks for grow: fast at first, and then ever more slowly.</summary>
public sealed record Match3ScoreGrowth
{
    /// <summary>Single precision is a part of the rule: some targets lie close to the middle between two steps.</summary>
    private const float E = 2.7182817f;

    [JsonPropertyName("_roundToNearest")] public int RoundToNearest { get; init; } = 100;
    [JsonPropertyName("_startingLevelScore")] public int StartingLevelScore { get; init; } = 1000;
    [JsonPropertyName("_growthRate")] public float GrowthRate { get; init; } = 5;

    /// <summary>With a larger offset, the first steps are smaller.</summary>
    [JsonPropertyName("_offset")] public int Offset { get; init; } = 100;

    public int GetScoreObjective(int currentLevelNumber)
    {
        if (currentLevelNumber < 1)
        {
            throw new ArgumentException($"Cannot call {nameof(GetScoreObjective)} with a {nameof(currentLevelNumber)} of {currentLevelNumber}. "
                + "Level numbers should be postive 1-based values, not 0-based indexes");
        }
        float offset = StartingLevelScore - MathF.Log(Offset, E) * StartingLevelScore;
        float growth = MathF.Log(GrowthRate * currentLevelNumber - GrowthRate + Offset, E);
        return RoundToNearest * (int)MathF.Round((growth * StartingLevelScore + offset) / RoundToNearest);
    }
}

/// <summary>Some levels in a row.</summary>
public abstract record Match3LevelBand
{
    [JsonPropertyName("_fromLevelNumber")] public int FromLevelNumber { get; init; }
    [JsonPropertyName("_toLevelNumber")] public int ToLevelNumber { get; init; }

    /// <summary>All later levels belong to the band, too.</summary>
    [JsonPropertyName("_isToLevelInfinite")] public bool IsToLevelInfinite { get; init; }

    public bool IsLevelInRange(int levelNumber) => levelNumber >= FromLevelNumber && (IsToLevelInfinite || levelNumber <= ToLevelNumber);

    /// <returns>What is wrong; null if nothing is.</returns>
    public abstract string? Validate();

    private protected string? ValidateRange(string label) =>
        FromLevelNumber >= 1 && (IsToLevelInfinite || ToLevelNumber >= FromLevelNumber) ? null
        : $"Invalid level range for {label}. The levels must be positive, and the From Level must not exceed the To Level";
}

/// <summary>How likely levels have special orders, in percent.</summary>
public sealed record Match3OrderBand : Match3LevelBand
{
    [JsonPropertyName("_regularLevelAppearancePercent")] public int Regular { get; init; }
    [JsonPropertyName("_accessoriesAppearancePercent")] public int Accessories { get; init; }
    [JsonPropertyName("_eggsAppearancePercent")] public int Eggs { get; init; }
    [JsonPropertyName("_limitedMovesAppearancePercent")] public int LimitedMoves { get; init; }

    /// <summary>Two orders at once.</summary>
    [JsonPropertyName("_comboAppearancePercent")] public int Combo { get; init; }

    private (SpecialOrderType Type, int Percent)[] Kinds =>
        [(SpecialOrderType.Accessories, Accessories), (SpecialOrderType.Eggs, Eggs), (SpecialOrderType.LimitedMoves, LimitedMoves)];

    public override string? Validate()
    {
        string label = $"Match3LevelSpecialOrder(From Level: {FromLevelNumber}, To Level: {(IsToLevelInfinite ? "Infinity" : ToLevelNumber)})";
        int kinds = Kinds.Count(static kind => kind.Percent > 0);
        return ValidateRange(label)
            ?? (Regular <= 99 && Kinds.All(static kind => kind.Percent == 0)
                ? $"Special order levels for {label} must provide at least one non-zero special order percent" : null)
            ?? (Combo >= 1 && kinds < 2
                ? $"Special order levels for {label} must provide at least two non-zero special items to make a combo" : null);
    }

    /// <summary>Draws the orders of a level. Regular levels have none.</summary>
    public List<SpecialOrderType> GenerateSpecialOrderTypes(Random random)
    {
        bool Draws(int percent) => random.NextDouble() <= percent / 100.0;
        if (Draws(Regular))
            return [];
        while (true)
        {
            if (Draws(Combo))
            {
                SpecialOrderType[] kinds = [.. Kinds.Where(static kind => kind.Percent > 0).Select(static kind => kind.Type)];
                random.Shuffle(kinds);
                return [.. kinds.Take(2)];
            }
            foreach (var (type, percent) in Kinds)
            {
                if (Draws(percent))
                    return [type];
            }
        }
    }
}

/// <summary>How large special orders are.</summary>
public sealed record Match3OrderSizeBand : Match3LevelBand
{
    /// <summary>Bands without an end grow as if they ended here.</summary>
    private const int LastGrowingLevel = 300;

    [JsonPropertyName("_minimumAccessoryCount")] public int MinimumAccessories { get; init; }
    [JsonPropertyName("_maximumAccessoryCount")] public int MaximumAccessories { get; init; }
    [JsonPropertyName("_minimumEggRowCount")] public int MinimumEggRows { get; init; }
    [JsonPropertyName("_maximumEggRowCount")] public int MaximumEggRows { get; init; }
    [JsonPropertyName("_minimumLimitedMovesOnlyCount")] public int MinimumMoves { get; init; }
    [JsonPropertyName("_maximumLimitedMovesOnlyCount")] public int MaximumMoves { get; init; }
    [JsonPropertyName("_minimumLimitedMovesComboCount")] public int MinimumMovesInCombo { get; init; }
    [JsonPropertyName("_maximumLimitedMovesComboCount")] public int MaximumMovesInCombo { get; init; }

    public override string? Validate()
    {
        string label = $"Match3SpecialOrderCountRangeByLevel(From Level: {FromLevelNumber}, To Level: {ToLevelNumber})";
        string Exceeds(string what) => $"Invalid {label}. The minimum {what} count must not exceed the maximum {what} count";
        return ValidateRange(label)
            ?? (MaximumAccessories < MinimumAccessories ? Exceeds("accessory") : null)
            ?? (MaximumEggRows < MinimumEggRows ? Exceeds("egg row") : null)
            ?? (MaximumMoves < MinimumMoves || MaximumMovesInCombo < MinimumMovesInCombo ? Exceeds("limited moves") : null);
    }

    /// <summary>Draws the size of an order. Within the band, orders get larger and moves fewer.</summary>
    public int GetCountBySpecialOrderType(SpecialOrderType specialOrderType, bool isCombo, int levelNumber, int gridWidth, Random random)
    {
        float length = (IsToLevelInfinite ? LastGrowingLevel : ToLevelNumber) - FromLevelNumber;
        float progress = length == 0 ? 0.5f : Math.Clamp((levelNumber - FromLevelNumber) / length, 0, 1);
        float Between(int least, int most) => progress * most + (1 - progress) * least;
        var (from, to, factor) = specialOrderType switch
        {
            SpecialOrderType.Accessories => (MinimumAccessories, Between(MinimumAccessories, MaximumAccessories), 1),
            SpecialOrderType.Eggs => (MinimumEggRows, Between(MinimumEggRows, MaximumEggRows), gridWidth),
            SpecialOrderType.LimitedMoves when isCombo => (Between(MaximumMovesInCombo, MinimumMovesInCombo), MaximumMovesInCombo, 1),
            SpecialOrderType.LimitedMoves => (Between(MaximumMoves, MinimumMoves), (float)MaximumMoves, 1),
            _ => throw new NotImplementedException($"{specialOrderType} has no size."),
        };
        return Math.Max(1, (int)MathF.Round((from + (to - from) * random.NextSingle()) * factor));
    }
}
