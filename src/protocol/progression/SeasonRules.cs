/// <summary>What the server and the content's build agree on about the season.</summary>
public static class SeasonRules
{
    public const int Weeks = 6;
}
