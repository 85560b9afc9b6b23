/// <summary>What is seen behind the windows of the login: a hill at dusk, with the creatures that a new player can choose from.</summary>
public partial class UI_LoginAndRegistrationStage : BehaviourBase
{
    private static UI_LoginAndRegistrationStage? _instance;

    /// <summary>The stage in play.</summary>
    public static UI_LoginAndRegistrationStage? instance => _instance.OrNull();

    /// <summary>Everybody who stands on it can be seen.</summary>
    public bool IsReady => Objects.All<StandingCreature>().TrueForAll(static creature => creature.IsReady);

    protected override void OnStart()
    {
        if (!_instance.Exists())
            _instance = this;
    }

    protected override void OnDestroy() => Leave();

    private void Leave()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <summary>Takes the whole scene away.</summary>
    public void RemoveScene()
    {
        Leave();
        if (SceneObject.Scene is { } scene)
            Scenes.Unload(scene);
    }
}
