/// <summary>Drives the sled of a toboggan run by forces, and puts it back on the run if it is stuck.</summary>
public partial class TobogganController : BehaviourBase
{
    public RigidBody rigidbody;
    public GroundChecker groundChecker;
    public float turnForce = 160;

    /// <summary>How hard the runners resist sliding sideways.</summary>
    public float snowForce = 10;

    /// <summary>How much of its speed the sled keeps in a bend, from 0 to 1.</summary>
    public float carving = 0.8f;

    /// <summary>Turns the sled down the slope.</summary>
    public float correctiveTurnForce = 10;

    /// <summary>Levels the sled while it flies.</summary>
    public float levelingForce = 200;

    /// <summary>Pushes the sled down the slope, for each degree of it.</summary>
    public float extraSlopeForce = 50;
    public Transform avatarParent;
    [Runtime] public ActorBase? spawnedActor;
    public ParticleEffect? snowFx;
    public float emissionMultiplier = 10;
    [Runtime] public float angleBetweenSlopeAndSled;
    public VirtualCamera virtualCamera;

    /// <summary>Squared speeds. A sled that was once faster than the minimum is stuck as soon as it is slower than the other one.</summary>
    public float resetVelocity = 10, minimumVelocity = 50;

    /// <summary>How long the picture takes to get dark and bright again.</summary>
    public float resetTime = 1;
    public float resetForwardForce = 5;

    /// <summary>A sled that lies on its side or on its back gets slower, until it is stuck.</summary>
    public float uprightStuckCheckVal = 0.5f, uprightStuckSlowVal = 0.9f;

    /// <summary>The speeds of an impact at which the rider begins to sway, and sways most.</summary>
    public float hitAnimMinMagnitude = 3, hitAnimMaxMagnitude = 12;
    public float hitAnimInterval = 0.5f;
    [Runtime] public float hitAnimTimer;
    [Runtime] public float destinationTurnBlend;
    [Runtime] public float turnVelocity;

    private const float BrakingDrag = 0.7f;

    /// <summary>A sled that is this far below the lowest reset point has fallen through the snow.</summary>
    private const float DeepestFall = 30;

    /// <summary>A sled is stuck if it has stood for this many seconds. At the top of a bank it only stands for a moment.</summary>
    private const float LongestStop = 0.6f;

    /// <summary>The same for a sled that has never been fast.</summary>
    private const float LongestStand = 3;

    private bool _achievedMinimumVelocity;
    private float _standing;
    private float _velocity;
    private List<Transform>? _resetLocators;
    private Pose _start;
    private float _drag;

    private static TobogganGameManager Game => TobogganGameManager.instance!;

    private static bool IsRunning => TobogganGameManager.State == TobogganGameManager.GameState.Running;

    public bool HasRider => spawnedActor.Exists() && spawnedActor.BodyAnimator.Exists();

    /// <summary>The speed in metres per second.</summary>
    public float Speed => MathF.Sqrt(_velocity);

    /// <summary>How hard the runners scratch over the snow now, as a force.</summary>
    public float Scratching { get; private set; }

    /// <summary>Waits for the player's look, puts the creature on the sled, and lets the sled go when the run begins.</summary>
    public IEnumerator Init()
    {
        rigidbody.IsKinematic = true;
        (_start, _drag) = (Transform.Pose, rigidbody.Drag);
        while (!Core.Loaded || UserManager.Me is not { Inventory.All.Count: > 0 })
            yield return null;
        var look = UserManager.Me.ActiveAvatarAppearance
            ?? CraftableItemChartData.GetDefComponentWithDefID<ActorInfoDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX)!
                .serializedActorInfo.Clone<ActorInfo>();
        ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, look, Vector3.Zero, Quaternion.Identity, (made, info) => Seat(made, info));
        yield return WaitForStart();
    }

    private void Seat(SceneObject made, ActorInfo look)
    {
        if (!this.Exists())
        {
            made.Destroy();
            return;
        }
        spawnedActor = made.Get<ActorBase>()!;
        spawnedActor.IsCarried = true;
        made.SetParent(avatarParent.SceneObject);
        made.Transform.LocalPosition = Vector3.Zero;
        made.Transform.LocalRotation = Quaternion.Identity;
        spawnedActor.SetAction(ActorActionType.Ride_Loop);
        // Large creatures are seen from farther away. 0.5 is the usual size.
        float size = look.scaleGroups.Count == 0 ? 0.5f : look.scaleGroups.Average(static group => group.scale);
        virtualCamera.FollowOffset = Maths.Lerp(virtualCamera.FollowOffset, new Vector3(0, 10, -10), (size - 0.5f) * 0.4f);
    }

    private IEnumerator WaitForStart()
    {
        while (!IsRunning)
            yield return null;
        rigidbody.IsKinematic = false;
        TamselAudioManager.instance.OrFail().AudioListenerOverride = virtualCamera.SceneObject;
    }

    /// <summary>Lets the sled come to rest behind the finish.</summary>
    public void Brake() => rigidbody.Drag = BrakingDrag;

    /// <summary>Puts the sled where it was at first, for another ride.</summary>
    public void ReturnToStart()
    {
        rigidbody.Drag = _drag;
        rigidbody.IsKinematic = true;
        Transform.Pose = _start;
        (_achievedMinimumVelocity, _velocity, _standing) = (false, 0, 0);
        StartRoutine(WaitForStart());
    }

    /// <summary>Takes the sled to the nearest reset point while the screen is black.</summary>
    private IEnumerator Reset()
    {
        float half = resetTime / 2;
        var fade = Game.hud.resetFade;
        rigidbody.IsKinematic = true;
        for (float left = half; left > 0; left -= Clock.DeltaTime)
        {
            fade.Color = Color.Black with { A = 1 - left / half };
            yield return null;
        }
        fade.Color = Color.Black;
        var place = NearestLocator();
        Transform.Pose = new Pose(place.Position + Vector3.UnitY, place.Rotation);
        yield return null;
        rigidbody.IsKinematic = false;
        yield return null;
        if (Game.gameState == TobogganGameManager.GameState.Reseting)
            Game.gameState = TobogganGameManager.GameState.Running;
        rigidbody.Kick(Transform.Forward * resetForwardForce);
        yield return Wait.Seconds(half);
        for (float left = half; left > 0; left -= Clock.DeltaTime)
        {
            fade.Color = Color.Black with { A = left / half };
            yield return null;
        }
        fade.Color = Color.Black with { A = 0 };
        yield return Wait.Seconds(1);
        _achievedMinimumVelocity = true;
    }

    private List<Transform> ResetLocators =>
        _resetLocators ??= Game.tobogganTrack!.resetLocators.SceneObject.GetAllInChildren<Transform>(inactive: true);

    private Transform NearestLocator()
    {
        var nearest = ResetLocators[0];
        foreach (var locator in ResetLocators)
        {
            if (Vector3.DistanceSquared(locator.Position, Transform.Position) <= Vector3.DistanceSquared(nearest.Position, Transform.Position))
                nearest = locator;
        }
        return nearest;
    }
}
