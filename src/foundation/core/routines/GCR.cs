/// <summary>Runs routines for code that has no component of its own. Scene changes don't stop them.</summary>
public class GCR : BehaviourBase
{
    private static GCR? _instance;

    /// <summary>The component that runs the routines, created on first use. Null while the program is quitting.</summary>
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
