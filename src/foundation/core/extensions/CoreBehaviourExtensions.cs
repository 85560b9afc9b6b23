/*
 * Passes each delay on to WaitController and gives the resulting waiter the component as its id.
 * The frame shortcuts go through DoAfterFrames, so the id is set there for them too. The methods
 * for debug buttons register the component with the developer console.
 */
using Kx.Debug;
using Kx.Waiters;

/// <summary>Runs actions later. Their waiters have the component as id, so they can be cancelled together.</summary>
public static class CoreBehaviourExtensions
{
    public static Waiter DoNextFrame(this BehaviourBase component, Action action) => component.DoAfterFrames(1, action);

    public static Waiter DoAfterThreeFrames(this BehaviourBase component, Action action) => component.DoAfterFrames(3, action);

    public static Waiter DoAfterFrames(this BehaviourBase component, int count, Action action) =>
        WaitController.DoAfterFrames(count, action).SetID(component);

    public static Waiter DoAfterWait(this BehaviourBase component, float seconds, Action action) =>
        WaitController.DoAfterWait(seconds, action).SetID(component);

    /// <summary>Runs the action once the check returns true.</summary>
    public static Waiter DoAfter(this BehaviourBase component, Func<bool> completionCheck, Action action) =>
        WaitController.DoAfter(completionCheck, action).SetID(component);

    /// <summary>
    /// The console's static tables refer to the component until RemoveDebugButtons is called with
    /// the same one, so the two calls belong in pairs.
    /// </summary>
    public static void AddDebugButtons(this BehaviourBase component) => DebugConsole.AddDebugButtons(component);

    public static void RemoveDebugButtons(this BehaviourBase component) => DebugConsole.RemoveDebugButtons(component);

    [NotYetUsed("The game sets Enabled itself.")]
    public static void SetEnabled(this Component component, bool value) => component.Enabled = value;
}
