using System.Reflection;

/// <summary>
/// Ends the running game and starts it again, one step per frame. Creating this component starts the reset; only one can
/// run at a time.
/// </summary>
public class CoreReset : BehaviourBase
{
    private static CoreReset? _instance;

    /// <summary>The reset that is running, or null.</summary>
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
        Dbg.ReleaseLog("Beginning Reset");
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

    /// <summary>Clears the static state of the features: whatever is marked with <see cref="CoreResetTarget"/>.</summary>
    public static void HandleCoreResetTargets()
    {
        foreach (var (field, mark) in TypeRegistry.MarkedFields<CoreResetTarget>())
            field.SetValue(null, mark.Value);
        foreach (var method in TypeRegistry.MarkedMethods<CoreResetTarget>())
        {
            try
            {
                method.Invoke(null, null);
            }
            catch (TargetInvocationException failure)
            {
                Dbg.LogError($"{method.DeclaringType?.Name}.{method.Name} failed to clear its static state for the core reset");
                Dbg.LogException(failure.InnerException!);
            }
        }
    }
}
