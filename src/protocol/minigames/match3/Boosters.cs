/// <summary>Special tiles. Those called Combo come from two others that are swapped.</summary>
public enum BoosterType
{
    None = 0,
    FlyerHorizontal = 1,
    FlyerVertical = 2,
    TwinTrouble = 3,
    ColorBomb = 4,
    Combo_DoubleFlyer = 5,
    Combo_FlyerTwinTrouble = 6,
    Combo_FlyerColorBomb = 7,
    Combo_DoubleTwinTrouble = 8,
    Combo_TwinTroubleColorBomb = 9,
    Combo_DoubleColorBomb = 10,
    DelayedTwinTrouble = 11,
    DelayedDoubleTwinTrouble = 12,
}

public enum BoosterUsageType
{
    None = -1,

    /// <summary>Made by a match.</summary>
    Regular = 1,

    /// <summary>Made of two regular ones.</summary>
    Combo = 2,

    /// <summary>A twin trouble that has gone off once and will do so again.</summary>
    SecondPhase = 3,
}

public static class BoosterTypeExtensions
{
    public static BoosterUsageType GetBoosterUsageType(this BoosterType type) => type switch
    {
        BoosterType.None => BoosterUsageType.None,
        <= BoosterType.ColorBomb => BoosterUsageType.Regular,
        <= BoosterType.Combo_DoubleColorBomb => BoosterUsageType.Combo,
        _ => BoosterUsageType.SecondPhase,
    };

    public static bool IsFlyer(this BoosterType type) => type is BoosterType.FlyerHorizontal or BoosterType.FlyerVertical;

    public static bool IsTwinTrouble(this BoosterType type) => type is BoosterType.TwinTrouble or BoosterType.Combo_DoubleTwinTrouble
        or BoosterType.DelayedTwinTrouble or BoosterType.DelayedDoubleTwinTrouble;

    public static bool IsAnyColorBomb(this BoosterType type) => type is BoosterType.ColorBomb or BoosterType.Combo_FlyerColorBomb
        or BoosterType.Combo_TwinTroubleColorBomb or BoosterType.Combo_DoubleColorBomb;

    /// <summary>Whether the tile waits to go off a second time.</summary>
    public static bool IsDelayed(this BoosterType type) => type is BoosterType.DelayedTwinTrouble or BoosterType.DelayedDoubleTwinTrouble;

    /// <summary>The joint effect of two boosters that are swapped. <see cref="BoosterType.None"/> if they can't be combined.</summary>
    public static BoosterType GetBoosterCombination(BoosterType inBoosterA, BoosterType inBoosterB)
    {
        if (inBoosterA.GetBoosterUsageType() != BoosterUsageType.Regular || inBoosterB.GetBoosterUsageType() != BoosterUsageType.Regular)
        {
            return inBoosterA.GetBoosterUsageType() == BoosterUsageType.Combo ? inBoosterA
                : inBoosterB.GetBoosterUsageType() == BoosterUsageType.Combo ? inBoosterB : BoosterType.None;
        }
        var (weaker, stronger) = inBoosterA < inBoosterB ? (inBoosterA, inBoosterB) : (inBoosterB, inBoosterA);
        return (weaker.IsFlyer(), weaker, stronger) switch
        {
            (true, _, BoosterType.ColorBomb) => BoosterType.Combo_FlyerColorBomb,
            (true, _, BoosterType.TwinTrouble) => BoosterType.Combo_FlyerTwinTrouble,
            (true, _, _) => BoosterType.Combo_DoubleFlyer,
            (_, BoosterType.TwinTrouble, BoosterType.TwinTrouble) => BoosterType.Combo_DoubleTwinTrouble,
            (_, BoosterType.TwinTrouble, _) => BoosterType.Combo_TwinTroubleColorBomb,
            _ => BoosterType.Combo_DoubleColorBomb,
        };
    }
}
