/// <summary>Points for each second by which the player is faster than a time limit.</summary>
[Authored, ShortForm(nameof(seconds), nameof(pointsPerSecond))]
public class TimerScore
{
    [ChartInt] public int seconds;
    [ChartInt] public int pointsPerSecond;
}
