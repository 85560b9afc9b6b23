/// <summary>Mud that a monster throws.</summary>
public class QuestMudMonsterShot : BehaviourBase
{
    /// <summary>
    /// The mud counts as having reached a point when it is at most Near short of it. GroundReach is
    /// the length of a ray that starts half a metre above the mud, so it finds ground down to 1.5
    /// metres below.
    /// </summary>
    private const float Near = 0.1f, GroundReach = 2;

    /// <summary>Shrinks when the mud bursts.</summary>
    public SceneObject visual = null!;
    public SceneObject? mudSplatterHitPlayerFX, mudSplatterHitGroundFX;

    /// <summary>The speed in metres a second.</summary>
    public float speed = 2;
    public float explodeShrinkTime = 1;

    private Vector3[] pointList = [];
    /// <summary>
    /// The point reached last. The mud flies towards the one after it.
    /// </summary>
    private int _currentPointIndex;
    private bool _hit;

    /// <summary>The monster that has thrown it. Null while the mud is still growing.</summary>
    public QuestMudMonster? mover { get; private set; }

    internal void Launch(QuestMudMonster thrower, Vector3[] points) => (mover, pointList) = (thrower, points);

    protected override void OnUpdate()
    {
        if (QuestMudMonster.GameplayInterrupted())
        {
            SceneObject.Destroy();
            return;
        }
        if (_hit || pointList.Length == 0)
            return;
        // A list with a single point bursts in the first update, because index 0 is already the
        // last.
        if (_currentPointIndex >= pointList.Length - 1)
        {
            StartRoutine(Explode(false, true));
            return;
        }
        // In a long frame, the mud passes several points.
        float left = speed * Clock.DeltaTime, way;
        // What is left of the frame's way carries over: with 0.2 metres left and a point 0.05
        // away, 0.15 remain for the next point. If a point stays out of reach by more than Near,
        // the return keeps the index, and the next frame goes on towards the same point.
        for (; left > 0 && _currentPointIndex < pointList.Length - 1; left -= way, _currentPointIndex++)
        {
            var next = pointList[_currentPointIndex + 1];
            way = Vector3.Distance(Transform.Position, next);
            Transform.Position = Maths.MoveTowards(Transform.Position, next, left);
            if (left + Near < way)
                return;
        }
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_hit || !mover.Exists())
            return;
        // A thrown spear has canLaunch off and handles the meeting in its own OnTriggerEnter. Here
        // only a spear that is ready to be thrown counts like a hit on the player.
        if (ControllerBase.IsLocalActor(other) || other.SceneObject.Get<QuestSpear>().OrNull() is { canLaunch: true })
        {
            mover.ThrowHitPlayer();
            StartRoutine(Explode(true, true));
        }
        else if (!other.IsTrigger && other.SceneObject.Tag != "FxTemporary")
            StartRoutine(Explode(false, true));
    }

    public IEnumerator Explode(bool inHitPlayer, bool inForceToGround)
    {
        if (_hit)
            yield break;
        // Stops the flight in OnUpdate and makes later calls end at once, so several contacts
        // burst the mud only once.
        _hit = true;
        var (start, size) = (Transform.Position, visual.Transform.LocalScale);
        var end = start;
        if (inHitPlayer && Avatar_Local.instance.OrNull() is { } player)
        {
            end = player.Transform.Position;
            if (InteractionManager.instance.OrNull()?.PrimaryInteractable.Exists() == true)
                InteractionManager.instance!.RequestInteraction(Interactable.EInteractableMessage.Cancel);
        }
        else if (inForceToGround && Physics.Cast(new Ray(start + Vector3.UnitY / 2, -Vector3.UnitY), out var ground, GroundReach,
            triggers: TriggerRule.Ignore))
            end = ground.Point;
        QuestMudMonster.Splash(inHitPlayer ? mudSplatterHitPlayerFX : mudSplatterHitGroundFX, end);
        // The quotient falls from 1 to 0. With 1 second in all and 0.25 left, the mud has a
        // quarter of its size and three quarters of the way to the end behind it.
        for (float left = explodeShrinkTime; left >= 0; left -= Clock.DeltaTime)
        {
            visual.Transform.LocalScale = size * left / explodeShrinkTime;
            Transform.Position = Vector3.Lerp(end, start, left / explodeShrinkTime);
            yield return null;
        }
        SceneObject.Destroy();
    }

    public IEnumerator SpearHit(QuestSpear inSpear)
    {
        // Lets the spear start back before the mud shrinks. The mud then bursts where it is,
        // without falling to the ground.
        inSpear.ImpactComplete();
        yield return null;
        yield return Explode(false, false);
    }
}
