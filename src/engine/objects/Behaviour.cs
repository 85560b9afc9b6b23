using System.Collections;

namespace Tamsel.Engine;

/// <summary>A component that gets frame callbacks and can run routines.</summary>
public abstract class Behaviour : Component
{
    private List<Routine>? _routines;
    internal bool HasStarted;

    // The behaviour's indexes in the lists of frame callbacks; see TickList.
    internal int UpdatePlace = -1, FixedPlace = -1, LatePlace = -1;

    private protected override void SwitchedOn() => Ticks.Join(this);
    private protected override void SwitchedOff() => Ticks.Leave(this);

    /// <summary>Runs once, before the behaviour's first update.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Runs in each physics step, before bodies move.</summary>
    protected internal virtual void OnFixedUpdate() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>Runs each frame after animation. <see cref="LateOrderAttribute"/> sets the order between classes.</summary>
    protected internal virtual void OnLateUpdate() { }

    /// <summary>Runs when the program ends, before anything is destroyed.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>Runs when the window gets or loses the keyboard focus.</summary>
    protected internal virtual void OnFocusChanged(bool focused) { }

    /// <summary>Runs when the system suspends or resumes the program. Switching to another window doesn't suspend it.</summary>
    protected internal virtual void OnPauseChanged(bool paused) { }

    // The physics callbacks report the colliders of this object and those that belong to its body. They also run while disabled.

    /// <summary>
    /// A collider has entered a trigger of this object, or a collider of this object has entered another's trigger.
    /// In each physics step, all exits are reported before the first enter.
    /// </summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Runs in each physics step, once for each collider that is inside.</summary>
    protected internal virtual void OnTriggerStay(Collider other) { }

    /// <summary>The collider has left the trigger, or was disabled or destroyed while inside.</summary>
    protected internal virtual void OnTriggerExit(Collider other) { }

    protected internal virtual void OnCollisionEnter(Collision collision) { }
    protected internal virtual void OnCollisionExit(Collision collision) { }

    /// <summary>The character controller of this object has hit something. Runs during the controller's move.</summary>
    protected internal virtual void OnControllerContact(ControllerContact contact) { }

    /// <summary>
    /// Runs a routine up to its first wait at once, and continues it each time a wait is over.
    /// The routine ends when this object becomes inactive or is destroyed. Disabling only the component doesn't end it.
    /// </summary>
    /// <returns>A handle to stop it or to wait for it.</returns>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        if (!SceneObject.IsLive)
        {
            Log.Warning($"A routine of {GetType().Name} was not started: {Path} is not active", this);
            routine.Stop();
            return routine;
        }
        (_routines ??= []).Add(routine);
        Routines.Begin(routine);
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => EndRoutines();

    internal void EndRoutines()
    {
        if (_routines is null)
            return;
        for (int i = _routines.Count - 1; i >= 0 && i < _routines.Count; i--)
            _routines[i].Stop();
    }

    internal void Forget(Routine routine) => _routines?.Remove(routine);
}
