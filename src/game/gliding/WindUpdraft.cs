/// <summary>
/// A column of rising air. It carries a gliding creature along the forward axis of its object, after the server has confirmed the
/// glide.
/// </summary>
public class WindUpdraft : ManagedBehaviour
{
    private const float Width = 5, Length = 18;
    /// <summary>
    /// Speed no longer builds up once the creature is less than this far below the top point.
    /// </summary>
    private const float LowestHeight = 2;
    private const float LiftShare = 0.05f, Drag = 0.1f;

    [Authored] private float _heightScale = 1;
    [Authored] private float _radiusScale = 1;
    [Authored] private float _speedScale = 1;
    [Authored] private SceneObject _topPoint;
    [Authored] private SceneObject _bottomPoint;

    /// <summary>An object with the sounds of the updraft. It is active while the updraft blows.</summary>
    [Authored] private SceneObject? _updraftEnterExitAudioTrigger;

    private bool _isUpdraftEnabled = true;
    /// <summary>
    /// OnTriggerStay builds the velocity up in physics steps, and OnUpdate reduces it and moves the
    /// creature with it. The distance is the length between the bottom and top points in world
    /// space.
    /// </summary>
    private float _velocity, _updraftDistance;
    private (float Height, float Radius, float Speed) _shaped;

    /// <summary>
    /// The setters only limit and store the values. Collider, particles and top point follow when
    /// OnPropertyChanged runs.
    /// </summary>
    public float HeightScale { get => _heightScale; set => _heightScale = Math.Clamp(value, 0.1f, 10); }
    public float RadiusScale { get => _radiusScale; set => _radiusScale = Math.Clamp(value, 0.1f, 5); }
    public float SpeedScale { get => _speedScale; set => _speedScale = Math.Clamp(value, 0.5f, 3); }
    public Vector3 ForceDirectionNormalized { get; private set; }
    protected bool IsPlayerInside { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        OnPropertyChanged();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        GlidingManager.instance.OrNull()?.ClearUpdrafts();
    }

    [NotYetUsed("For tools that edit levels.")]
    public void CheckForPropertyChange()
    {
        if (_shaped != (_heightScale, _radiusScale, _speedScale))
            OnPropertyChanged();
    }

    private void OnPropertyChanged()
    {
        _shaped = (_heightScale, _radiusScale, _speedScale);
        if (Get<BoxCollider>() is { } box)
        {
            // The box grows from the object's origin along its forward axis, so its centre lies at
            // half its length. With a radius scale of 2 and a height scale of 0.5, it measures 10
            // by 10 by 9, with its centre at Z 4.5.
            box.Size = new Vector3(Width * _radiusScale, Width * _radiusScale, Length * _heightScale);
            box.Center = box.Center with { Z = box.Size.Z / 2 };
        }
        if (Get<ParticleEffect>() is { } effect)
        {
            effect.Lifetime = _heightScale;
            effect.Shape.Scale = new Vector3(0.5f * _radiusScale, 0.5f * _radiusScale, 0.45f * _heightScale);
            effect.Trail?.Ratio = 1 - 0.25f * _heightScale;
        }
        // The top point has to move first, because the length and the direction below are measured
        // from it.
        _topPoint.Transform.LocalPosition = new Vector3(0, 0, Length * _heightScale);
        var way = _topPoint.Transform.Position - _bottomPoint.Transform.Position;
        (_updraftDistance, ForceDirectionNormalized) = (way.Length(), way.Normalized());
    }

    protected override void OnTriggerEnter(Collider other) => ForceOnTriggerEnterCheck(other.Transform);

    /// <summary>Treats a creature that is already inside as if it had just entered.</summary>
    public void ForceOnTriggerEnterCheck(Transform other)
    {
        if (IsPlayer(other))
            EnterUpdraftRune();
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (IsPlayer(other.Transform))
            ExitUpdraftRune();
    }

    private static bool IsPlayer(Transform other) => Avatar_Local.instance.Exists() && ReferenceEquals(other, Avatar_Local.instance.Transform);

    protected virtual void EnterUpdraftRune()
    {
        // This is noted even while the updraft is off, so that switching it on can lift a player
        // who already stands inside.
        IsPlayerInside = true;
        if (isUpdraftEnabled)
            EnterUpdraft();
        // OnTriggerStay enters again as long as this flag is set, so clearing it keeps the updraft
        // from being counted in each physics step.
        GlidingManager.instance.OrNull()?.recheckNeeded = false;
    }

    protected virtual void ExitUpdraftRune()
    {
        IsPlayerInside = false;
        // If the updraft was switched off with the player inside, the setter has already called
        // ExitUpdraft, and a second call would lower the count twice.
        if (isUpdraftEnabled)
            ExitUpdraft();
    }

    private void EnterUpdraft()
    {
        // Without gliding, nothing is counted. OnTriggerStay can make up for it when the manager
        // asks for a recheck.
        if (GlidingManager.instance.OrNull() is not { IsGlidingEnabled: true } gliding)
            return;
        gliding.IncrementUpdraftCount(this);
        _velocity = 0;
        // Only a creature that is already gliding requests the glide here. OnTriggerStay doesn't
        // lift it before passedServerValidation is true.
        if (Avatar_Local.instance.OrNull()?.GlideState == ActorBase.EGlideState.Gliding)
            WorldXtHandler.RequestGlide(gliding.LatestUpdraftId);
    }

    private void ExitUpdraft()
    {
        // The player may have taken the wings off in the updraft, and put some on again elsewhere.
        GlidingManager.instance.OrNull()?.DecrementUpdraftCount();
        _velocity = 0;
    }

    public virtual bool isUpdraftEnabled
    {
        get => _isUpdraftEnabled;
        set
        {
            // Setting the same value again must not change the updraft count or restart the
            // particles.
            if (_isUpdraftEnabled == value)
                return;
            _isUpdraftEnabled = value;
            _updraftEnterExitAudioTrigger.OrNull()?.SetActive(value);
            if (Get<ParticleEffect>() is { } effect)
            {
                if (value)
                    effect.Play();
                else
                    effect.Stop();
            }
            if (!IsPlayerInside)
                return;
            if (value)
                EnterUpdraft();
            else
                ExitUpdraft();
        }
    }

    protected override void OnTriggerStay(Collider other)
    {
        if (GlidingManager.instance.OrNull() is not { IsGlidingEnabled: true } gliding || !IsPlayer(other.Transform))
            return;
        // This comes before the speed is worked out, because entering sets the velocity back to
        // zero.
        if (gliding.recheckNeeded)
            EnterUpdraftRune();
        var avatar = Avatar_Local.instance!;
        bool isCarried = !avatar.IsGrounded && avatar.GlideState == ActorBase.EGlideState.Gliding && gliding.passedServerValidation;
        bool isBelowTop = avatar.Transform.Position.Y < _topPoint.Transform.Position.Y - LowestHeight;
        // Each physics step adds one acceleration, up to the maximum. Landing, ending the glide or
        // coming near the top drops the speed to zero at once. With the top at a height of 18,
        // that happens from 16 upwards.
        _velocity = isCarried && isBelowTop ? Math.Clamp(_velocity + gliding._updraftAcceleration, 0, gliding._maxUpdraftSpeed) : 0;
        if (isCarried)
            TriggerStay(other);
    }

    /// <summary>Called in each physics step in which the updraft carries the player.</summary>
    protected virtual void TriggerStay(Collider other) { }

    protected override void OnUpdate()
    {
        if (_velocity <= 0 || GlidingManager.instance.OrNull() is not { } gliding || Avatar_Local.instance.OrNull() is not { } avatar)
            return;
        // With a speed scale of 1, each frame takes off a tenth of the acceleration. A larger
        // scale also multiplies the speed: at a velocity of 2, a scale of 1.5 and an acceleration
        // of 1, the result is 2.9, if the maximum allows it.
        _velocity = Math.Clamp(_velocity * _speedScale - Drag * gliding._updraftAcceleration, 0, gliding._maxUpdraftSpeed);
        float toTop = Vector3.Distance(avatar.Transform.Position, _topPoint.Transform.Position);
        // The lift ends within the radius scale of the top point, or when the creature is farther
        // from the bottom point than the updraft is long. It weakens on the way up: 20 units below
        // the top, the factor is 1, and at 10 units it is 0.5.
        if (toTop > _radiusScale && Vector3.Distance(avatar.Transform.Position, _bottomPoint.Transform.Position) <= _updraftDistance)
            avatar.MoverCharController.OrNull()?.Move(ForceDirectionNormalized * _velocity * Clock.DeltaTime * toTop * LiftShare);
    }
}
