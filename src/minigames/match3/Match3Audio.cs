/// <summary>Music and sounds of the match-3 game.</summary>
public class Match3Audio : BehaviourBase
{
    public static void PlaySwapping() { }
    public static void PlaySwapBack() { }
    public static void PlayMatchMade() { }
    public static void PlayBoosterCombined() { }
    public static void PlayDizzyPowerupUsed() { }
    public static void PlaySpecialItemRemoved() { }
    public static void PlayGameMusic() { }
    public static void StopGameMusic() { }
    public static void StopSplashMusic() { }
    public static void PlayGameOver() { }
}
