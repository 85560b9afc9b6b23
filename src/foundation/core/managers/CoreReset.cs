using System.Reflection;

/// <summary>Takes the running game down and up again, a step a frame. There is one at a time; its creation starts it.</summary>
public class CoreReset : BehaviourBase
{
    private static CoreReset? _instance;

    /// <summary>The reset that is under way.</summary>
    public static CoreReset? instance => _instance.OrNull();

    protected virtual string _name => "Reset Unimplemented";

    protected override void OnCreate()
    {
        if (_instance.Exists() || Core.IsResetting)
        {
            Dbg.LogError(_instance.Exists() ? "Reset instance already created. Destroyed" : "Already resetting!");
            SceneObject.Destroy();
            return;
        }
        Dbg.LogError("Beginning Reset");
        _instance = this;
        Name = _name;
        SceneObject.KeepAcrossScenes();
        Core.IsResetting = SplashCore.IsResetting = true;
        StartRoutine(ResetRoutine());
    }

    public virtual IEnumerator ResetRoutine()
    {
        Dbg.LogError("RESET NOT IMPLEMENTED! FIX ME BEFORE LAUNCHING ON IOS OR APPLE COULD FAIL US");
        GameLoop.Quit();
        yield break;
    }

    /// <summary>Clears the static state of all features.</summary>
    public static void HandleCoreResetTargets()
    {
        foreach (var method in TypeRegistry.MarkedMethods<CoreResetTarget>())
        {
            try
            {
                method.Invoke(null, null);
            }
            catch (TargetInvocationException failure)
            {
                Dbg.LogError($"{method.DeclaringType?.Name}.{method.Name} failed to clear what a reset must not keep");
                Dbg.LogException(failure.InnerException!);
            }
        }
    }
}
