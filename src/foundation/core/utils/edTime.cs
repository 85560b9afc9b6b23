/// <summary>Time spent in authoring tools. Nothing in the game counts it.</summary>
public static class edTime
{
    public static long totalTime;
}
