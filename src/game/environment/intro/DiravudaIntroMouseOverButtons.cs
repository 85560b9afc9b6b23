/// <summary>Makes an object grow while the pointer is over it, and shrink back afterwards.</summary>
public class DiravudaIntroMouseOverButtons : BehaviourBase, IPointerEnter, IPointerExit
{
    public Transform objectToGrow;

    /// <summary>How long the object takes to grow, in seconds.</summary>
    public float growTime = 0.2f;
    public float sizeMultiplier = 1.1f;
    public Interpolation.InterpolationType interpolationType;

    private bool growing, returningToNormal;

    /// <summary>Growing counts it up, and shrinking down. So an object that has only begun to grow is back at once.</summary>
    private float elapsedTime;
    private Vector3 startingScale;

    protected override void OnCreate() => startingScale = objectToGrow.LocalScale;

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => Grow();

    void IPointerExit.OnPointerExit(PointerEvent pointer) => ReturnToNormal();

    [Callable]
    public void Grow()
    {
        (growing, returningToNormal) = (true, false);
        StartRoutine(Growing());
    }

    [Callable]
    public void ReturnToNormal()
    {
        (growing, returningToNormal) = (false, true);
        StartRoutine(Returning());
    }

    private IEnumerator Growing()
    {
        while (growing && elapsedTime < growTime)
        {
            elapsedTime = MathF.Min(elapsedTime + Clock.DeltaTime, growTime);
            Show();
            yield return null;
        }
        growing = false;
    }

    private IEnumerator Returning()
    {
        while (returningToNormal && elapsedTime > 0)
        {
            elapsedTime = MathF.Max(elapsedTime - Clock.DeltaTime, 0);
            Show();
            yield return null;
        }
        returningToNormal = false;
    }

    private void Show() => objectToGrow.LocalScale =
        startingScale * Maths.Lerp(1, sizeMultiplier, Interpolation.Interpolate(interpolationType, elapsedTime / growTime));
}
