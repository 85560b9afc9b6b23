/// <summary>
/// A scene behind the first windows: a hill at dusk while players log in, and a lawn on the island with the creatures from which new players
/// choose.
/// </summary>
public class UI_LoginAndRegistrationStage : BehaviourBase
{
    /// <summary>The seconds after which a window appears without its stage.</summary>
    internal const float LongestWait = 5;

    private const float SizeOnStage = 2;
    private const float SecondsToComeNear = 1.6f;

    private static UI_LoginAndRegistrationStage? _instance;

    /// <summary>The places of the creatures. Nobody chooses one on the hill, so there are none.</summary>
    [Authored] private SceneObject? _foxParent, _catParent;
    [Authored] private Camera _camera;

    /// <summary>The position of the camera while the player chooses a creature.</summary>
    [Authored] private SceneObject? _nearView;

    private SceneObject? _fox;
    private SceneObject? _cat;
    private bool _hasSpawned;

    /// <summary>The stage, if its scene is loaded.</summary>
    public static UI_LoginAndRegistrationStage? instance => _instance.OrNull();

    private bool HasPlaces => _foxParent.Exists() && _catParent.Exists();

    /// <summary>Whether all creatures of the stage are there.</summary>
    public bool IsReady => !HasPlaces || _fox.Exists() && _cat.Exists();

    /// <summary>
    /// On a slow machine or line, the player may have gone on before the stage has loaded. Its camera would hide what comes next.
    /// </summary>
    private bool IsTooLate => RoomManager.instance.OrNull() is { } rooms && (rooms.IsWorld || rooms.IsFirstLevel && !HasPlaces)
        || CoreWindowManager.IsLoading(nameof(UI_Window_CreatureCustomization))
        || UI_Window_CreatureCustomization.Current.OrNull() is { IsOpenOrOpening: true };

    protected override void OnStart()
    {
        if (IsTooLate)
        {
            RemoveScene();
            return;
        }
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

    /// <summary>Players who come back to the choice see the creatures that they have begun to shape.</summary>
    internal static ActorInfo? LookOf(string classDefID) => UI_Window_SelectStartingAvatar.OwnLook(classDefID)
        ?? BaseDef.GetDefComponent<ActorInfoDefComponent>(classDefID)?.serializedActorInfo;

    /// <summary>Creates the creatures. They stay hidden until <see cref="ShowAvatars"/>.</summary>
    public void SpawnAvatars()
    {
        if (_hasSpawned || !HasPlaces)
            return;
        _hasSpawned = true;
        Spawn(Starters[0], _foxParent!, static (stage, creature) => stage._fox = creature);
        Spawn(Starters[1], _catParent!, static (stage, creature) => stage._cat = creature);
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
        });
    }

    /// <summary>Lets a creature greet the player.</summary>
    public void Greet(string classDefID)
    {
        bool isFox = classDefID == CraftableItemDefDefines.CLASS00_REDFOX;
        var greeting = isFox ? ActorActionType.Excited : ActorActionType.GetAttention;
        (isFox ? _fox : _cat).OrNull()?.Get<ActorBase>()?.SetAction(greeting);
    }

    /// <summary>Moves the camera to the creatures.</summary>
    public void ComeNear()
    {
        if (!_nearView.Exists())
            return;
        var view = _nearView.Transform;
        _camera.Transform.TweenPosition(view.Position, SecondsToComeNear).Eased(Ease.InOutCubic);
        _camera.Transform.TweenRotation(view.Angles, SecondsToComeNear).Eased(Ease.InOutCubic);
    }

    public void ShowAvatars(bool inShow)
    {
        _foxParent.OrNull()?.SetActive(inShow);
        _catParent.OrNull()?.SetActive(inShow);
    }

    /// <summary>Unloads the scene.</summary>
    public void RemoveScene()
    {
        Leave();
        if (SceneObject.Scene is { } scene)
            Scenes.Unload(scene);
    }
}
