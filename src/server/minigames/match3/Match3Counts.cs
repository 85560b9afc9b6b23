using static Match3AchievementType;

namespace Tamsel.Server;

/// <summary>What a player has achieved in match-3 since the counts were last stored, and within the current game.</summary>
internal sealed class Match3Counts
{
    // By the number of the kind of tile.
    private static readonly Match3AchievementType[] _birds =
        [ClearRedBirds, ClearBlueBirds, ClearGreenBirds, ClearYellowBirds, ClearPurpleBirds, ClearWhiteBirds];
    private static readonly Match3AchievementType[] _hitByPeacock = [ClearedWithPeacockRed, ClearedWithPeacockBlue, ClearedWithPeacockGreen,
        ClearedWithPeacockYellow, ClearedWithPeacockPurple, ClearedWithPeacockWhite];

    /// <summary>Counts over all games that are not stored yet.</summary>
    public Dictionary<Match3AchievementType, int> New { get; init; } = [];

    /// <summary>Counts of the current game.</summary>
    public Dictionary<Match3AchievementType, int> Game { get; init; } = [];

    public void Add(Match3AchievementType count, int amount = 1)
    {
        New[count] = New.GetValueOrDefault(count) + amount;
        var game = count.OfSingleGame();
        Game[game] = Game.GetValueOrDefault(game) + amount;
    }

    public void AddRemoved(GameBoardTileKind kind) => AddColor(_birds, kind);
    public void AddHitByPeacock(GameBoardTileKind kind) => AddColor(_hitByPeacock, kind);

    private void AddColor(Match3AchievementType[] counts, GameBoardTileKind kind)
    {
        if (kind.Value < counts.Length)
            Add(counts[kind.Value]);
    }

    public void AddMade(BoosterType booster) =>
        Add(booster.IsFlyer() ? MakeFlyers : booster == BoosterType.TwinTrouble ? MakeBombBirds : MakePeacocks);

    public void AddCombo(BoosterType combo) => Add(combo switch
    {
        BoosterType.Combo_DoubleFlyer => ComboFlyerFlyer,
        BoosterType.Combo_FlyerTwinTrouble => ComboFlyerBomb,
        BoosterType.Combo_FlyerColorBomb => ComboFlyerPeacock,
        BoosterType.Combo_DoubleTwinTrouble => ComboBombBomb,
        BoosterType.Combo_TwinTroubleColorBomb => ComboBombPeacock,
        _ => ComboPeacockPeacock,
    });

    /// <summary>Counts a completed level, and what was special about it.</summary>
    public void AddLevel(IReadOnlyList<Match3LevelObjectiveTrackingInfo> objectives)
    {
        Add(CompleteOrders);
        if (objectives.Count > 2)
            Add(CompleteComboOrders);
        // The first objective is always the score.
        foreach (var tracked in objectives.Skip(1))
        {
            Add(tracked.objective.objectiveType switch
            {
                Match3LevelObjectiveType.SpecialOrder => CompleteSpecialOrders,
                Match3LevelObjectiveType.RemoveBlockers => CompleteShortStaffedOrders,
                _ => CompleteRushHourOrders,
            });
        }
    }
}
