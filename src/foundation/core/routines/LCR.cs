/// <summary>Runs engine routines that end with the current scene.</summary>
public class LCR : BehaviourBase
{
    private static LCR? _instance;

    /// <summary>The host of the current scene, made when it is first asked for; none while the program ends.</summary>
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
