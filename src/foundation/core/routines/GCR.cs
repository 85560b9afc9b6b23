/// <summary>Runs engine routines for code that has no component of its own, for the whole run of the program.</summary>
public class GCR : BehaviourBase
{
    private static GCR? _instance;

    /// <summary>The host, made when it is first asked for; none while the program ends.</summary>
    public static GCR? instance
    {
        get
        {
            if (_instance.Exists())
                return GameLoop.IsQuitting ? null : _instance;
            if (!GameLoop.IsRunning)
                return null;
            if (GameLoop.IsQuitting)
            {
                Dbg.LogError("Someone asking for GCR during application quit! Please fix.");
                return null;
            }
            var host = new SceneObject("GlobalRoutineObject");
            host.KeepAcrossScenes();
            return _instance = host.Add<GCR>();
        }
    }
}
