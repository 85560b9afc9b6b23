/// <summary>Runs routines for code that has no component of its own. They stop with the current scene.</summary>
public class LCR : BehaviourBase
{
    private static LCR? _instance;

    /// <summary>The component that runs the routines, created on first use in each scene. Null while the program is quitting.</summary>
    public static LCR? instance
    {
        get
        {
            if (!_instance.Exists() && GameLoop.IsRunning && !GameLoop.IsQuitting)
                _instance = new SceneObject("LocalRoutineObject").Add<LCR>();
            return _instance.OrNull();
        }
    }
}
