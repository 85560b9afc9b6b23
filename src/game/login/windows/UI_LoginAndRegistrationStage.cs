/// <summary>The scene behind the windows of the login: a hill at dusk with the creatures from which new players choose.</summary>
public class UI_LoginAndRegistrationStage : BehaviourBase
{
    /// <summary>The seconds after which the login window appears without its stage.</summary>
    internal const float LongestWait = 5;

    private const float SizeOnStage = 2;
    private const float SecondsToAppear = 0.5f;
    private const float SecondsToComeNear = 1.6f;

    private static UI_LoginAndRegistrationStage? _instance;

    [Authored] private SceneObject _foxParent;
    [Authored] private SceneObject _catParent;
    [Authored] private Camera _camera;

    /// <summary>The position of the camera while the player chooses a creature.</summary>
    [Authored] private SceneObject _nearView;

    private SceneObject? _fox;
    private SceneObject? _cat;
    private bool _hasSpawned;

    /// <summary>The stage, if its scene is loaded.</summary>
    public static UI_LoginAndRegistrationStage? instance => _instance.OrNull();

    /// <summary>Whether both creatures have appeared.</summary>
    public bool IsReady => _fox.Exists() && _cat.Exists();

    protected override void OnStart()
    {
        if (!_instance.Exists())
            _instance = this;
        ShowAvatars(false);
        SpawnAvatars();
    }

    protected override void OnDestroy() => Leave();

    private void Leave()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <summary>The fox and the cat.</summary>
    internal static IReadOnlyList<string> Starters { get; } = [CraftableItemDefDefines.CLASS00_REDFOX, CraftableItemDefDefines.CLASS01_CAT];

    internal static ActorInfo? LookOf(string classDefID) => BaseDef.GetDefComponent<ActorInfoDefComponent>(classDefID)?.serializedActorInfo;

    /// <summary>Creates the creatures. Each appears when it is ready.</summary>
    public void SpawnAvatars()
    {
        if (_hasSpawned)
            return;
        _hasSpawned = true;
        Spawn(Starters[0], _foxParent, static (stage, creature) => stage._fox = creature);
        Spawn(Starters[1], _catParent, static (stage, creature) => stage._cat = creature);
    }

    private void Spawn(string classDefID, SceneObject place, Action<UI_LoginAndRegistrationStage, SceneObject> keep)
    {
        if (LookOf(classDefID) is not { } look)
            return;
        ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, look.Clone<ActorInfo>(), Vector3.Zero, Quaternion.Identity, (creature, _) =>
        {
            if (!this.Exists() || !SceneObject.Active)
            {
                creature.Destroy();
                return;
            }
            creature.SetParent(place);
            creature.Transform.LocalPosition = Vector3.Zero;
            creature.Transform.LocalRotation = Quaternion.Identity;
            creature.Transform.LocalScale = new Vector3(SizeOnStage);
            keep(this, creature);
            place.SetActive(true);
            var size = place.Transform.LocalScale;
            place.Transform.LocalScale = size * 0.01f;
            place.Transform.TweenScale(size, SecondsToAppear).Eased(Ease.OutBack);
        });
    }

    /// <summary>Lets a creature greet the player.</summary>
    public void Greet(string classDefID)
    {
        bool isFox = classDefID == CraftableItemDefDefines.CLASS00_REDFOX;
        var greeting = isFox ? ActorActionType.Excited : ActorActionType.GetAttention;
        (isFox ? _fox : _cat).OrNull()?.Get<ActorBase>()?.SetAction(greeting);
    }

    /// <summary>Moves the camera to the creatures, and turns them to it.</summary>
    public void ComeNear()
    {
        var view = _nearView.Transform;
        _camera.Transform.TweenPosition(view.Position, SecondsToComeNear).Eased(Ease.InOutCubic);
        _camera.Transform.TweenRotation(view.Angles, SecondsToComeNear).Eased(Ease.InOutCubic);
        foreach (var place in new[] { _foxParent.Transform, _catParent.Transform })
        {
            var toCamera = (view.Position - place.Position) with { Y = 0 };
            place.TweenRotation(Rotations.ToAngles(Rotations.Look(toCamera)), SecondsToComeNear).Eased(Ease.InOutQuad);
        }
    }

    public void ShowAvatars(bool inShow)
    {
        _foxParent.SetActive(inShow);
        _catParent.SetActive(inShow);
    }

    /// <summary>Unloads the scene.</summary>
    public void RemoveScene()
    {
        Leave();
        if (SceneObject.Scene is { } scene)
            Scenes.Unload(scene);
    }
}
