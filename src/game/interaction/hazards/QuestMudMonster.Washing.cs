// A sponge spear washes the monster away.
public partial class QuestMudMonster
{
    /// <summary>
    /// The spear is let go this many seconds before its own waiting time is over.
    /// </summary>
    private const float Reach = 5, HitFXSeconds = 3, ExplosionSeconds = 5, SpearLeavesBefore = 0.25f;

    /// <summary>The mark on the map. It goes with the monster.</summary>
    public SceneObject? areaBlip;

    /// <summary>Appears when the monster is gone, for example to count it for a quest.</summary>
    public SceneObject? progressUpdatingVolume;
    public SceneObject? hitPointFX, explosionFX;
    public float hitDelay = 0.5f, destroyDelay = 2;

    private SkinVisual? _skin;
    private QuestSpear? spear;
    private bool trackSkin, findSpearHitPoint;
    private int closestIndex;
    /// <summary>
    /// Where the spear was when it hit, in world space. The nearest point of the skin is searched
    /// from here.
    /// </summary>
    private Vector3 spearPosition;

    public IEnumerator SpearHit(QuestSpear inSpear, Vector3 inHitPoint)
    {
        // A grabbing monster can't be washed, as it would disappear before it lets go of the
        // player. A second spear has nothing left to do.
        if (MoveState is EMoveState.Capturing or EMoveState.SpearHit)
        {
            inSpear.ResetToRack(false);
            yield break;
        }
        var way = (Body.Position - inHitPoint).Normalized();
        inSpear.Transform.LocalRotation = Rotations.Look(way);
        // Tells the animation where the hit came from, seen from the body. A hit from straight
        // ahead gives way = -Forward, so HitX is 0 and HitY is 1; one from behind gives HitY -1.
        _animator.SetFloat("HitX", -Vector3.Cross(Body.Forward, way).Y);
        _animator.SetFloat("HitY", -Vector3.Dot(way, Body.Forward));
        _skin = mudMonster.GetInChildren<SkinVisual>();
        spearPosition = inSpear.Transform.Position;
        if (hitPointFX.Exists())
            hitPointFX.Copy(inHitPoint, Rotations.Look(-way), active: true).Destroy(HitFXSeconds);
        (spear, trackSkin, findSpearHitPoint) = (inSpear, _skin.Exists(), true);
        // From here on MoveState accepts no other value, so neither a reset nor a running throw
        // can wake the monster.
        MoveState = EMoveState.SpearHit;
        yield return Wait.Seconds(hitDelay);
        if (explosionFX.Exists())
            explosionFX.Copy(Body.Position, Quaternion.Identity, active: true).Destroy(ExplosionSeconds);
        _animator.SetTrigger("Death");
        if (_npcShot.Exists())
            StartRoutine(_npcShot.Explode(false, false));
        yield return Wait.Seconds(inSpear.questSpearSettings.impaleWait - SpearLeavesBefore);
        // Must come before the spear is sent away, or OnLateUpdate would pull it back to the body.
        trackSkin = false;
        if (inSpear.Exists())
        {
            if (!inSpear.UnderPlayerControl)
                inSpear.ResetToRack(false);
            inSpear.ImpactComplete();
        }
        areaBlip.OrNull()?.SetActive(false);
        progressUpdatingVolume.OrNull()?.SetActive(true);
        // The object is only switched off at the end and stays in the list of monsters, so it has
        // to stop counting as aware here, or the music would go on.
        isAwareOfPlayer = false;
        DangerCheck();
        yield return Wait.Seconds(destroyDelay);
        SceneObject.SetActive(false);
    }

    /// <summary>Keeps the spear where it has hit, while the body moves.</summary>
    protected override void OnLateUpdate()
    {
        if (!trackSkin || !_skin.Exists() || !spear.Exists())
            return;
        // Baked anew in each frame, because the points move with the animation.
        var points = _skin.Bake().Positions;
        if (findSpearHitPoint)
        {
            // The search runs once, in the first frame after the hit. The index then stays, and
            // the spear follows that one point of the skin.
            findSpearHitPoint = false;
            closestIndex = 0;
            for (int i = 1; i < points.Length; i++)
            {
                if (Distance(i) < Distance(closestIndex))
                    closestIndex = i;
            }
        }
        spear.Transform.Position = _skin.Transform.ToWorld(points[closestIndex]);

        // The baked points are local to the skin and the spear's place is not, so they are
        // converted first. Squares are enough to compare.
        float Distance(int index) => Vector3.DistanceSquared(_skin!.Transform.ToWorld(points[index]), spearPosition);
    }
}
