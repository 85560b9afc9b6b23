/// <summary>Ids of bundles that code loads.</summary>
public static class BundleIDDefDefines
{
    /// <summary>
    /// The four updraft ids follow each other, from 28023 for two diamonds to 28026 for five, so
    /// the last digit is not the number of diamonds.
    /// </summary>
    public const string UPDRAFT_TWODIAMONDS = "28023";
    [NotYetDefined] public const string UPDRAFT_THREEDIAMONDS = "28024";
    [NotYetDefined] public const string UPDRAFT_FOURDIAMONDS = "28025";
    [NotYetDefined] public const string UPDRAFT_FIVEDIAMONDS = "28026";
    public const string FX_LEVELGATE = "4747";
    public const string FX_TELEPORT_ARRIVE = "27482";
    public const string FX_TELEPORT_AWAY = "27483";
    public const string LOCKPICKING_BRONZE = "28011";
    public const string LOCKPICKING_SILVER = "28012";
    public const string LOCKPICKING_GOLD = "28013";
    public const string QUESTGIVERSIGN = "28514";
    public const string FX_BOUNDARY_DEATH = "29794";
    public const string FX_BOUNDARY_RESPAWN = "29795";
    /// <summary>
    /// A bundle of its own, far from the bronze, silver and gold ones at 28011 to 28013.
    /// </summary>
    public const string QUICKGAME_LOCKPICKING = "43684";
}
