// Throws mud at the player.
public partial class QuestMudMonster
{
    public SceneObject? mudMonsterHandL, mudMonsterHandR;
    public QuestMudMonsterShot npcShot = null!;

    /// <summary>Seconds between two throws. The time in which the mud grows is added.</summary>
    public float shootWaitTime = 1;

    /// <summary>How far to the side it sees players, in degrees: those far away, and those beside it.</summary>
    public float farshootAngleCheck = 10, nearshootAngleCheck = 50;
    public int shotArchPoints = 12;
    public float farArcHeight = 5, nearArcHeight = 5;
    public float yShotHitOffset = 0.5f;

    /// <summary>Seconds in which the mud grows between its hands.</summary>
    public float shotScaleTime = 1.5f;
    public Vector3 throwLineOfSiteOffset = Vector3.UnitY;

    /// <summary>
    /// The mud made by the latest throw. While it exists, TargetCheck counts the monster as busy.
    /// </summary>
    private QuestMudMonsterShot? _npcShot;
    private Vector3[] _pointList = [];
    /// <summary>
    /// The height is chosen by TargetCheck when it sees the player, and used by Launch once the mud
    /// has grown.
    /// </summary>
    private float _archeight, _shootWaitTime;
    /// <summary>
    /// True while the mud grows in the hands. Capture doesn't grab during that time.
    /// </summary>
    private bool _throwLaunching;

    public QuestMudMonsterShot? NpcShot => _npcShot.OrNull();

    private Vector3 Hands => mudMonsterHandL.Exists() && mudMonsterHandR.Exists()
        ? (mudMonsterHandL.Transform.Position + mudMonsterHandR.Transform.Position) / 2 : Body.Position + Vector3.UnitY;

    /// <summary>
    /// Looks for the player, turns towards them and throws if it may. None means that they are too
    /// far away, too far to the side or hidden. Throw also comes back when the monster is only busy
    /// with an earlier throw. A forced check throws even then.
    /// </summary>
    private EReactionType TargetCheck(bool inForceLineOfSiteChq)
    {
        var way = playerTransform!.Position - Body.Position;
        // Both distances are squared, so the share grows slowly at first. With the defaults, a
        // player 10 metres away gives 100 / 400 = 0.25, and the angle allowed to each side is 50 -
        // 0.25 * 40 = 40 degrees.
        float share = way.LengthSquared() / (shootDistanceCheck * shootDistanceCheck);
        if (share >= 1 || PlayerCamera.SignedAngle(Body.Forward, way, Vector3.UnitY) is var angle
            && MathF.Abs(angle) >= Maths.Lerp(nearshootAngleCheck, farshootAngleCheck, share))
            return EReactionType.None;
        _archeight = Maths.Lerp(nearArcHeight, farArcHeight, share);
        bool isBusy = _throwLaunching || MoveState == EMoveState.ThrowWait || _npcShot.Exists();
        if (isBusy && !inForceLineOfSiteChq)
        {
            // A busy monster keeps turning after the player, but neither looks for obstacles nor
            // throws again.
            _desiredFacingDir = way;
            Turn();
            return EReactionType.Throw;
        }
        // The player's own collider is no obstacle, and neither is the monster's.
        var eye = Body.Position + throwLineOfSiteOffset;
        // The ray starts at the raised eye but keeps the direction and length between the two
        // positions, so it ends just as far above the player's position.
        if (Physics.Cast(new Ray(eye, way.Normalized()), out _, way.Length(), ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore))
            return EReactionType.None;
        _desiredFacingDir = way;
        Turn();
        if (MoveState is not (EMoveState.None or EMoveState.ThrowWait) || inForceLineOfSiteChq)
            Throw();
        return EReactionType.Throw;
    }

    private void Throw()
    {
        _animator.SetTrigger("Throw");
        if (!isAwareOfPlayer)
        {
            isAwareOfPlayer = true;
            QuestMudMonsterAudio.PlayAwareStinger();
        }
        MoveState = EMoveState.ThrowWait;
        // The growing time is included because Launch runs meanwhile. With the defaults this is
        // 2.5 seconds, so the next throw begins about 1 second after the mud has left the hands.
        _shootWaitTime = shootWaitTime + shotScaleTime;
        StartRoutine(Launch());
    }

    private IEnumerator Launch()
    {
        _throwLaunching = true;
        var shot = _npcShot = npcShot.SceneObject.Copy(SceneObject, active: true).Get<QuestMudMonsterShot>()!;
        // Kept before the scale is set to zero, because the growth below is a share of it.
        var size = shot.Transform.LocalScale;
        shot.Transform.LocalScale = Vector3.Zero;
        // The mud grows right beside the monster, and would otherwise collide with the one who
        // throws it.
        foreach (var part in shot.SceneObject.GetAllInChildren<Collider>(inactive: true))
        {
            _collider.OrNull()?.Ignore(part);
            _characterController.Ignore(part);
        }
        for (float left = shotScaleTime; left >= 0; left -= Clock.DeltaTime)
        {
            // A reset or a washing can remove the mud while it grows. The monster then gives up
            // the throw; if it has been washed, MoveState refuses the change.
            if (!shot.Exists())
            {
                (_throwLaunching, MoveState) = (false, EMoveState.None);
                yield break;
            }
            // The hands move with the animation, so the place is taken anew in each frame.
            shot.Transform.Position = Hands;
            shot.Transform.LocalScale = size * (1 - left / shotScaleTime);
            yield return null;
        }
        _throwLaunching = false;
        if (!shot.Exists() || !playerTransform.Exists())
            yield break;
        shot.Transform.LocalScale = size;
        // The path is fixed here, from where the player stands at the end of the growth and not at
        // its start.
        _pointList = FlightArc.Find(Hands, playerTransform.Position + Vector3.UnitY * yShotHitOffset, _archeight, shotArchPoints);
        shot.Transform.Position = _pointList[0];
        shot.Launch(this, _pointList);
    }

    /// <summary>
    /// While the time runs, the check without force only turns the body, and sends the monster back
    /// to walking once the player is out of reach. After that, a forced check begins the next
    /// throw, which also sets the time anew.
    /// </summary>
    private void ThrowWait()
    {
        if (_shootWaitTime >= 0)
        {
            _shootWaitTime -= Clock.DeltaTime;
            if (TargetCheck(false) == EReactionType.None)
                MoveState = EMoveState.Moving;
            return;
        }
        if (TargetCheck(true) == EReactionType.Throw)
            return;
        (MoveState, _pointList, isAwareOfPlayer) = (EMoveState.Moving, [], false);
        // Comes after the monster has forgotten the player, so that the music can end if no other
        // is aware.
        DangerCheck();
    }

    internal static void Splash(SceneObject? template, Vector3 place)
    {
        // The list is shared, and CleanGround empties it after a respawn or with the last monster.
        if (template.Exists())
            groundHitFX.Add(template.Copy(place, Quaternion.Identity, active: true));
    }

    /// <summary>
    /// OnUpdate calls this in each frame while the player is brought back. Forgetting the mud lets
    /// it explode only once.
    /// </summary>
    private void DropShot()
    {
        if (_npcShot.Exists())
            StartRoutine(_npcShot.Explode(false, true));
        (_npcShot, _throwLaunching) = (null, false);
    }
}
