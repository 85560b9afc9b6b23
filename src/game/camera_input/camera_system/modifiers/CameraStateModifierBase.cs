namespace Ardmoth;

/// <summary>Base of modifiers, which change the pose that the active camera state has calculated. They fade in and out.</summary>
public abstract class CameraStateModifierBase : BehaviourBase
{
    [Authored] protected float _transitionIntoEnabledDuration = 1, _transitionIntoDisabledDuration = 1;

    /// <summary>Modifiers with lower values change the pose first.</summary>
    [Authored] private int _priority = int.MaxValue;

    protected Vector3 _cameraTargetPosition;
    protected Quaternion _cameraTargetRotation = Quaternion.Identity;
    private bool _transitioning;
    private Routine? _fade;

    public int Priority => _priority;

    /// <summary>How much the modifier counts at the moment, from 0 to 1.</summary>
    public float TransitionLerpT { get; private set; }

    /// <summary>The name in overlays for developers.</summary>
    public abstract override string Name { get; }

    public virtual void Initialize() { }

    /// <summary>Calculates the modified pose from the pose of the state.</summary>
    public abstract void CalculateModification(ICameraState cameraState, float deltaTime);

    /// <summary>Called after the modifier has faded out. Restores what it has changed besides the pose.</summary>
    public virtual void Cleanup() { }

    /// <returns>False if there is no camera system.</returns>
    public virtual bool Enable()
    {
        if (CameraSystem.Instance.OrNull() is not { } system)
            return false;
        system.AddModifier(this);
        _fade?.Stop();
        if (_transitionIntoEnabledDuration > 0.0001f)
            _fade = StartRoutine(DoTransitionIn(_transitionIntoEnabledDuration));
        else
            (TransitionLerpT, _transitioning) = (1, false);
        return true;
    }

    public virtual void Disable()
    {
        _fade?.Stop();
        if (_transitionIntoDisabledDuration > 0.0001f && SceneObject.Active)
            _fade = StartRoutine(DoTransitionOut(_transitionIntoDisabledDuration));
        else
            Leave();
    }

    /// <summary>Removes the modifier at once if its object is deactivated, since routines end then and can't fade it out.</summary>
    protected override void OnDisable()
    {
        if (!SceneObject.Active && CameraSystem.Instance.OrNull() is { } system && system.CameraStateModifiers.Contains(this))
            Leave();
    }

    private void Leave()
    {
        (TransitionLerpT, _transitioning) = (0, false);
        CameraSystem.Instance.OrNull()?.RemoveModifier(this);
        Cleanup();
    }

    /// <summary>Fades the modifier in. Starts from its current strength, so that the camera doesn't jump after half a fade-out.</summary>
    protected IEnumerator DoTransitionIn(float transitionDuration)
    {
        _transitioning = true;
        float start = TransitionLerpT;
        for (float elapsed = 0; elapsed < transitionDuration;)
        {
            elapsed += Clock.DeltaTime;
            TransitionLerpT = start + (1 - start) * Ease(elapsed / transitionDuration);
            yield return null;
        }
        (TransitionLerpT, _transitioning) = (1, false);
    }

    protected IEnumerator DoTransitionOut(float transitionDuration)
    {
        _transitioning = true;
        float start = TransitionLerpT;
        for (float elapsed = 0; elapsed < transitionDuration;)
        {
            elapsed += Clock.DeltaTime;
            TransitionLerpT = start * Ease(1 - elapsed / transitionDuration);
            yield return null;
        }
        Leave();
    }

    private static float Ease(float share) => CameraSystem.Instance.OrNull()?.CameraInterpolationCurve.Evaluate(Maths.Clamp01(share)) ?? share;

    public void ModifiyCamera(ICameraState cameraState, float deltaTime)
    {
        CalculateModification(cameraState, deltaTime);
        if (!_transitioning)
        {
            (cameraState.Position, cameraState.Rotation) = (_cameraTargetPosition, _cameraTargetRotation);
            return;
        }
        float share = Maths.Clamp01(TransitionLerpT);
        cameraState.Position = Vector3.Lerp(cameraState.Position, _cameraTargetPosition, share);
        var direction = Vector3.Transform(Vector3.UnitZ, cameraState.Rotation);
        var targetDirection = Vector3.Transform(Vector3.UnitZ, _cameraTargetRotation);
        cameraState.Rotation = Rotations.Look(Vector3.Lerp(direction, targetDirection, share));
    }

    protected void KeepPose(ICameraState cameraState) =>
        (_cameraTargetPosition, _cameraTargetRotation) = (cameraState.Position, cameraState.Rotation);
}
