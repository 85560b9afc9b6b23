using System.Collections;

namespace Tamsel.Engine;

/// <summary>A component that is called each frame and can run routines.</summary>
public abstract class Behaviour : Component
{
    private List<Routine>? _routines;
    internal bool StartRun;

    // Places in the per-frame lists; see TickList.
    internal int UpdatePlace = -1, FixedPlace = -1, LatePlace = -1;

    private protected override void SwitchedOn() => Ticks.Join(this);
    private protected override void SwitchedOff() => Ticks.Leave(this);

    /// <summary>Once, before its first frame pass.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Each physics step, before the bodies move.</summary>
    protected internal virtual void OnFixedUpdate() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>After animation. Order between classes: <see cref="LateOrderAttribute"/>.</summary>
    protected internal virtual void OnLateUpdate() { }

    /// <summary>The program ends; everything still lives.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>The window got or lost the keyboard.</summary>
    protected internal virtual void OnFocusChanged(bool focused) { }

    /// <summary>The program was suspended by the system, or resumed. Switching to another window is no pause.</summary>
    protected internal virtual void OnPauseChanged(bool paused) { }

    // --- Physics: for colliders of its object, and for those that the body of its object carries. Also while disabled. ---

    /// <summary>A collider has entered a trigger, or this one has entered another's. All exits of a step come before its enters.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Once in each physics step for each collider that is inside.</summary>
    protected internal virtual void OnTriggerStay(Collider other) { }

    /// <summary>It has left, or was switched off or destroyed inside.</summary>
    protected internal virtual void OnTriggerExit(Collider other) { }

    protected internal virtual void OnCollisionEnter(Collision collision) { }
    protected internal virtual void OnCollisionExit(Collision collision) { }

    /// <summary>A character controller of this object ran into something. Called inside its move.</summary>
    protected internal virtual void OnControllerContact(ControllerContact contact) { }

    // --- Routines -----------------------------------------------------------------------------------------------

    /// <summary>
    /// Runs a routine to its first wait at once, and on from there each time its wait is over.
    /// It ends for good when this object becomes inactive or dies, not when only the component is disabled.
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
