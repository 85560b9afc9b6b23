namespace Ardmoth;

/// <summary>Bends what the running camera state has worked out. It joins and leaves smoothly.</summary>
public abstract class CameraStateModifierBase : BehaviourBase
{
    [Authored] protected float _transitionIntoEnabledDuration = 1, _transitionIntoDisabledDuration = 1;

    /// <summary>Lower ones change the pose first.</summary>
    [Authored] private int _priority = int.MaxValue;

    protected Vector3 _cameraTargetPosition;
    protected Quaternion _cameraTargetRotation = Quaternion.Identity;
    private bool _transitioning;
    private Routine? _fade;

    public int Priority => _priority;

    /// <summary>How much of it counts, 0 to 1.</summary>
    public float TransitionLerpT { get; private set; }

    /// <summary>What overlays call it.</summary>
    public abstract override string Name { get; }

    public virtual void Initialize() { }

    /// <summary>Works out the wanted pose from the state's own.</summary>
    public abstract void CalculateModification(ICameraState cameraState, float deltaTime);

    /// <summary>It has left: what it changed elsewhere goes back.</summary>
    public virtual void Cleanup() { }

    // --- Joining and leaving ------------------------------------------------------------------------------------

    /// <returns>False without a camera system.</returns>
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

    /// <summary>Its routines end with its object, so it cannot fade any more.</summary>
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

    /// <summary>Goes on from the weight that it has, so that turning back half-way is no jump.</summary>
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

    // --- Each frame ---------------------------------------------------------------------------------------------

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
        cameraState.Rotation = Rotations.Look(Vector3.Lerp(Vector3.Transform(Vector3.UnitZ, cameraState.Rotation), Vector3.Transform(Vector3.UnitZ, _cameraTargetRotation), share));
    }

    protected void KeepPose(ICameraState cameraState) => (_cameraTargetPosition, _cameraTargetRotation) = (cameraState.Position, cameraState.Rotation);
}
