/// <summary>Lets its object float up and down and turn. On request, it shrinks and disappears.</summary>
public class DiravudaIntroHoverAnimation : BehaviourBase
{
    private const float SmallestScale = 0.01f;

    /// <summary>Seconds for the way up and down together.</summary>
    public float translateTime = 2;
    public float translateDistance = 1;

    /// <summary>Seconds for one turn.</summary>
    public float rotateTime = 4;
    public float shrinkTime = 1;

    private Vector3 startingPosition, startingRotation;
    private float elapsedTranslateTime, elapsedRotateTime;
    private Vector3? _fullScale;

    protected override void OnCreate() => (startingPosition, startingRotation) = (Transform.LocalPosition, Transform.LocalAngles);

    protected override void OnUpdate()
    {
        // It rises in the first half of the time, and sinks in the second.
        float share = elapsedTranslateTime / (translateTime * 0.5f);
        float height = translateDistance * Interpolation.EaseInOut(share < 1 ? share : 2 - share);
        Transform.LocalPosition = startingPosition + Vector3.UnitY * height;
        Transform.LocalAngles = startingRotation + Vector3.UnitY * (360 * elapsedRotateTime / rotateTime);
        elapsedTranslateTime = (elapsedTranslateTime + Clock.DeltaTime) % translateTime;
        elapsedRotateTime = (elapsedRotateTime + Clock.DeltaTime) % rotateTime;
    }

    /// <summary>Shows the object in its full size, even if it has just begun to shrink.</summary>
    [Callable]
    public void Appear()
    {
        StopAllRoutines();
        Transform.LocalScale = _fullScale ?? Transform.LocalScale;
        _fullScale = null;
        SceneObject.SetActive(true);
    }

    [Callable]
    public void Shrink()
    {
        if (shrinkTime == 0)
            SceneObject.SetActive(false);
        else if (SceneObject.Active)
            StartRoutine(Shrinking());
    }

    private IEnumerator Shrinking()
    {
        var scale = _fullScale ??= Transform.LocalScale;
        for (float elapsed = 0; elapsed < shrinkTime; elapsed += Clock.DeltaTime)
        {
            Transform.LocalScale = Vector3.Lerp(scale, new Vector3(SmallestScale), Maths.Clamp01(Interpolation.EaseIn(elapsed / shrinkTime)));
            yield return null;
        }
        SceneObject.SetActive(false);
        // The object has its full size again when it appears the next time.
        Transform.LocalScale = scale;
    }
}
