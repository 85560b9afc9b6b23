/// <summary>What the bets pay in Vuzur ozo Vededa. Each of three dice shows a moth or a flame.</summary>
public static class MothsAndFlamesRules
{
    public enum EBetTypes { MMM = 0, MM = 1, FFF = 2, FF = 3, NONE = 4 }

    public const int Dice = 3;

    /// <param name="side">The side of the die that is up, from 1 to 6.</param>
    public static bool IsMoth(int side) => side is 2 or 3 or 4;

    /// <summary>How many times the bet a win pays.</summary>
    public static int PayOf(EBetTypes bet) => bet is EBetTypes.MMM or EBetTypes.FFF ? 3 : 2;

    /// <param name="sides">A digit for each die.</param>
    /// <returns>How many times the bet the player gets; 0 for a loss.</returns>
    public static int MultiplierOf(EBetTypes bet, string sides)
    {
        int moths = sides.Count(static side => IsMoth(side - '0')), flames = sides.Length - moths;
        bool wins = bet switch
        {
            EBetTypes.MMM => moths == Dice,
            EBetTypes.MM => moths >= 2,
            EBetTypes.FFF => flames == Dice,
            EBetTypes.FF => flames >= 2,
            _ => false,
        };
        return wins ? PayOf(bet) : 0;
    }
}
