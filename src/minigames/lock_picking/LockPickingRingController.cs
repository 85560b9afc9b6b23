/// <summary>One of the rings of a lock.</summary>
public class LockPickingRingController : BehaviourBase
{
    /// <summary>The picture of a ring that takes no part.</summary>
    private const int DisabledVariant = 1;

    /// <summary>A template for each ring, the outermost first.</summary>
    public List<SceneObject> ringModelPrefabs = [];

    private LockPickingController _parentController = null!;

    /// <summary>The speed in degrees per second. A negative speed turns the ring clockwise.</summary>
    [Runtime] public float rotationSpeed;
    [Runtime] public bool moving;

    /// <summary>How long the ring takes to disappear, in seconds.</summary>
    [Runtime] public float FadeTime;

    public LockPickingRingModelController ringModelController { get; private set; } = null!;

    public void Setup(int ringIndex, QGEChestSettings.RingInfo info, float direction, LockPickingController game)
    {
        _parentController = game;
        moving = info.ringSize != QGEChestSettings.RingSize.Disabled;
        rotationSpeed = moving ? (int)info.ringSpeed * direction : 0;
        ringModelController = ringModelPrefabs[ringIndex].Copy(SceneObject, active: true).Get<LockPickingRingModelController>()!;
        ringModelController.Setup(ringIndex, moving ? (int)info.ringSize : DisabledVariant, game);
        if (!moving)
            ringModelController.UnlockFade(immediate: true);
    }

    protected override void OnUpdate()
    {
        if (moving)
            ringModelController.Rotate(rotationSpeed);
    }

    public bool CanPickEnterRing() => ringModelController.IsRingBetweenAngles;

    /// <summary>Content can call this when the pick touches the ring's opening.</summary>
    [Callable]
    public void EnteredByPick()
    {
        if (moving)
            _parentController.PassedRing(this);
    }

    public void Freeze() => moving = false;

    public void UnFreeze() => moving = true;

    public void Unlock()
    {
        Freeze();
        ringModelController.UnlockFade(immediate: false);
    }

    public IEnumerator FadeOut() => ringModelController.FadeOut(FadeTime);
}
