/*
 * Keeps a trigger blocked while a named camera system flag isn't true, and disables gates that
 * start without a camera system.
 */
namespace Ardmoth;

/// <summary>Blocks a trigger unless a flag of the camera system is set.</summary>
public class UserDefinedFlagTriggerGate : BehaviourBase, ITriggerGate
{
    [Authored] private string _userDefinedFlagName = "";

    public bool IsActive => SceneObject.Active;

    protected override void OnStart() => CameraGates.RequireSystem(this);

    public void TriggerWasEntered(Collider other) { }

    /// <summary>
    /// Without a camera system the left side is null, which also differs from true, so the trigger
    /// stays blocked.
    /// </summary>
    public bool IsTriggerBlocked() => CameraSystem.Instance.OrNull()?.GetUserDefinedFlagValue(_userDefinedFlagName) != true;
}

internal static class CameraGates
{
    internal static void RequireSystem(Behaviour gate)
    {
        if (CameraSystem.Instance.Exists())
            return;
        Log.Error($"{gate} could not find an instance of CameraSystem!", gate);
        gate.Enabled = false;
    }
}
