/// <summary>What the bets pay in Vuzur ozo Vededa. Each of three dice shows a moth or a flame.</summary>
public static class MothsAndFlamesRules
{
    public enum EBetTypes { MMM = 0, MM = 1, FFF = 2, FF = 3, NONE = 4 }

    public const int Dice = 3;

    /// <param name="side">The side of the die that is up, from 1 to 6.</param>
    public static bool IsMoth(int side) => side is 2 or 3 or 4;

    /// <param name="sides">A digit for each die.</param>
    /// <returns>How many times the bet the player gets; 0 for a loss.</returns>
    public static int MultiplierOf(EBetTypes bet, string sides)
    {
        int moths = sides.Count(static side => IsMoth(side - '0')), flames = sides.Length - moths;
        return bet switch
        {
            EBetTypes.MMM when moths == Dice => 3,
            EBetTypes.MM when moths >= 2 => 2,
            EBetTypes.FFF when flames == Dice => 3,
            EBetTypes.FF when flames >= 2 => 2,
            _ => 0,
        };
    }
}
