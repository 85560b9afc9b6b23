using static BuildersFollyData;
using static BuildersFollyResource;

/// <summary>
/// A worker. It fetches something at the beginning of its part of a way, carries it one cell in each step, and hands it over at the end.
/// </summary>
public partial class BuildersFollyVazozor : BehaviourBase
{
    public enum EState
    {
        Collect = 0, GotoPathPartEnd = 1, Deliver = 2, WaitForOtherVazozor = 3, OutputBuilding = 4, InputBuilding = 5, WaitAfterBuild = 6,
        Celebrate = 7, DeadEnd = 8, OutOfResources = 9, Trapped = 10,
    }

    /// <summary>Fail for junk, Goal for what the level asks for, Success for everything else.</summary>
    public enum ECelebrateType { Fail = 0, Success = 1, Goal = 2 }

    private const float EffectSeconds = 5;

    /// <summary>The point of the body where effects appear.</summary>
    private const string Head = "Head_FX_Attach";
    private const string SpeedParameter = "Speed";

    /// <summary>Two directions count as equal if the cosine of the angle between them is larger than this.</summary>
    private const float AlreadyThere = 0.999f;

    /// <summary>The value of the animator's speed while the worker walks.</summary>
    private const float WalkingSpeed = 0.51f;

    /// <summary>The body is attached here.</summary>
    public Transform? twist;
    [ChartDef("WorldObject")] public string actorPrefabDefID = "";
    [ChartDef("ActorNPC")] public string actorNPCDefID = "";

    // In seconds.
    public float collectTime = 1, deliverTime = 1, spawnTime = 1;

    // The seconds until a delivery and the celebration are heard, and between two steps.
    public float deliverAudioWaitTime = 1, jumpAudioWaitTime = 1, footstepDelay = 0.75f;

    /// <summary>How fast a worker that was caught by a saw is thrown back, in cells per second.</summary>
    public float vazozorKOSpeed = 3;
    public SceneObject? fxSpawn;
    public SceneObject? fxFail;
    public SceneObject? fxSuccess;
    public SceneObject? fxConfetti;
    public SceneObject? fxMovement;

    /// <summary>The cell that the worker walks to.</summary>
    [Runtime] public int currentPathIndex;
    [Runtime] public BuildersFollyPath.PathPart? pathPart;
    [Runtime] public Station? inputStation;

    /// <summary>Null if the way ends nowhere.</summary>
    [Runtime] public Station? outputStation;
    [Runtime] public BuildersFollyVazozorManager vazozorManager = null!;

    // What the worker carries. The same product can have several colours at the same time.
    [Runtime] public BuildersFollyResource? resource;
    [Runtime] public EResourceColor resourceColor;
    [Runtime] public EResourceOption resourceOption;
    [Runtime] public EState state;

    /// <summary>A saw catches the worker at the end of this step.</summary>
    [Runtime] public bool trapped;

    /// <summary>The steps until the worker's station has finished.</summary>
    [Runtime] public int stationMoveWaits;

    private Vector3 _startPos;
    private ActorBase? _body;
    private double _nextFootstep;

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private BuildersFollyGridSpot Target => pathPart!.pathGridSpots[currentPathIndex];

    private Animator? Animator => _body.Exists() ? _body.BodyAnimator : GetInChildren<Animator>();

    /// <summary>Makes the worker's body, and hides the worker until it is needed.</summary>
    public void InstantiateActor()
    {
        if (actorNPCDefID.Length > 0)
        {
            if (BaseDef.GetDef(actorNPCDefID, false) is { } npc)
            {
                _body = NPCBase.CreateNPC(actorPrefabDefID, npc, npc.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.Clone<ActorInfo>(),
                    Transform.Position, Transform.Rotation, Attach, inUseBubble: false);
            }
            else
                Dbg.LogError($"Unable to spawn NPC with defID {actorNPCDefID}, defID not found");
        }
        SceneObject.SetActive(false);
    }

    private void Attach(SceneObject body, ActorInfo look)
    {
        if (this.Exists())
            body.Transform.SetParentAndResetToZero(twist.OrNull() ?? Transform);
        else
            body.Destroy();
    }

    /// <summary>Lets the worker appear at the beginning of its way.</summary>
    public IEnumerator Spawn()
    {
        while (_body.Exists() && _body.BuildState != ActorBuildState.Built)
            yield return null;
        fxMovement.OrNull()?.SetActive(false);
        ShowEffect(fxSpawn, Transform);
        var size = vazozorManager.vazozorPrefab.Transform.LocalScale;
        for (float left = spawnTime; left > 0; left -= Clock.DeltaTime)
        {
            Transform.LocalScale = size * MathF.Max(0.001f, 1 - left / spawnTime);
            yield return null;
        }
        Transform.LocalScale = size;
        if (inputStation!.stationType == EStationType.Resource)
            StartRoutine(CollectWait());
        else
            state = EState.WaitForOtherVazozor;
    }

    /// <summary>Hides the worker until the next run.</summary>
    public void Despawn()
    {
        StopAllRoutines();
        // Otherwise the worker would go on to walk or dance when the next run begins.
        Stand();
        Animator.OrNull()?.Play("Stand");
        SceneObject.SetActive(false);
        (currentPathIndex, trapped, state, resource) = (0, false, EState.Collect, null);
    }

    private IEnumerator CollectWait()
    {
        state = EState.Collect;
        var tile = (BuildersFollyResourceTile)inputStation!.buildersFollyTile!;
        tile.AnimationTrigger(true);
        yield return Wait.Seconds(collectTime);
        (resource, resourceColor, resourceOption) = (tile.resource, EResourceColor.White, EResourceOption._1);
        tile.AnimationTrigger(false);
        yield return TurnTo(WayOn);
        BuildersFollySawTrapTile.resourceCollectingDone = true;
        SetOff();
        Walk();
    }

    private void SetOff() => (_startPos, state) = (Transform.Position, EState.GotoPathPartEnd);

    /// <summary>Turns the worker to its way. After a station, the first step ends where it stands, so there is time for that.</summary>
    private IEnumerator TurnAndWalk()
    {
        yield return TurnTo(WayOn);
        if (state == EState.GotoPathPartEnd)
            Walk();
    }

    private void Walk()
    {
        Animator.OrNull()?.SetFloat(SpeedParameter, WalkingSpeed);
        fxMovement.OrNull()?.SetActive(true);
        _nextFootstep = Clock.Time + footstepDelay;
    }

    private void Stand()
    {
        Animator.OrNull()?.SetFloat(SpeedParameter, 0);
        fxMovement.OrNull()?.SetActive(false);
    }

    /// <summary>Lets the worker look at the material or station where it begins.</summary>
    public void SetInitialDirection() => Transform.LocalRotation = Rotations.Look(Target.enterPoint - Target.position);

    /// <summary>The direction in which the worker leaves the cell that it goes to.</summary>
    private Vector3 WayOn => Target.exitPoint - Target.position;

    private void TurnOn()
    {
        if (Vector3.Dot(Transform.Forward, WayOn.Normalized()) < AlreadyThere)
            StartRoutine(TurnTo(WayOn));
    }

    private IEnumerator TurnTo(Vector3 direction)
    {
        var (from, to) = (Transform.LocalRotation, Rotations.Look(direction));
        float time = MathF.Max(0.1f, Game.unitMoveTime - 0.1f);
        for (float left = time; left > 0; left -= Clock.DeltaTime)
        {
            Transform.LocalRotation = Rotations.Slerp(to, from, left / time);
            yield return null;
        }
        Transform.LocalRotation = to;
    }

    private static void ShowEffect(SceneObject? effect, Transform at)
    {
        if (effect.Exists())
            effect.Copy(at.Position, effect.Transform.Rotation, null, active: true).Destroy(EffectSeconds);
    }

    private void ShowAtHead(SceneObject? effect) => ShowEffect(effect, (SceneObject.FindBelow(Head).OrNull() ?? SceneObject).Transform);
}
