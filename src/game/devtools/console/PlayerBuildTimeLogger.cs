/// <summary>Writes into the log how long the game has been running, every half minute, so that times in reports can be compared.</summary>
public class PlayerBuildTimeLogger : BehaviourBase
{
    private const int timeBetweenLogs = 30;

    private static PlayerBuildTimeLogger? instance;

    private double lastLoggedTime;

    /// <summary>Call once when the first scene has loaded.</summary>
    public static void OnRuntimeMethodLoad()
    {
        if (instance.Exists())
            return;
        var holder = new SceneObject("PlayerBuildTimeLogger (DO NOT DELETE)");
        holder.KeepAcrossScenes();
        instance = holder.Add<PlayerBuildTimeLogger>();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Log();
    }

    protected override void OnUpdate()
    {
        if (Clock.Time > lastLoggedTime + timeBetweenLogs)
            Log();
    }

    private void Log()
    {
        lastLoggedTime = Clock.Time;
        Dbg.ReleaseLog($"Time since startup: {(long)lastLoggedTime}");
    }
}
