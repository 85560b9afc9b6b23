/// <summary>Lets a character walk to a place, around whatever stands in the way.</summary>
public sealed class NavigateToTransform : ActionTask
{
    private const string SpeedParameter = "Speed";

    /// <summary>The speed at which the walk is played at its full pace.</summary>
    private const float FullSpeed = 6;

    /// <summary>Stands above the character and carries it along.</summary>
    public WalkAgent navigationAgent;
    public Transform destinationTransform;

    /// <summary>If false, the next step follows at once.</summary>
    public bool waitForFinish = true;
    public bool matchNPCRotation = true;
    public bool disableFacePlayerBeforeMove = true;
    public bool enableFacePlayerAfterMove = true;
    public float speed = FullSpeed;

    private NPCBase? _character;
    private bool _isWalking;

    public override string Info => navigationAgent.Exists() && destinationTransform.Exists()
        ? $"Navigate '{navigationAgent.Name}' to '{destinationTransform.Name}'"
        : "Navigate To Transform MISSING INFO!";

    private NPCBase? Character => navigationAgent.GetInChildren<NPCBase>();

    protected override void OnExecute()
    {
        _character = Character;
        PrepareCharacter();
        navigationAgent.Speed = speed;
        navigationAgent.Destination = destinationTransform.Position;
        _isWalking = true;
        if (!waitForFinish)
            EndAction();
    }

    private void PrepareCharacter()
    {
        if (matchNPCRotation && _character.Exists())
            _character.Transform.Rotation = navigationAgent.Transform.Rotation;
        if (disableFacePlayerBeforeMove)
            FacePlayer(false);
        _character.OrNull()?.SetStickToGround = false;
    }

    protected override void OnUpdate()
    {
        if (navigationAgent.IsWaiting)
            return;
        if (navigationAgent.HasPath)
        {
            // Characters are only there while the player is near, so this one may have come on the way.
            if (!_character.Exists() && (_character = Character).Exists())
                PrepareCharacter();
            Animate(speed / FullSpeed);
        }
        else
            EndAction(navigationAgent.Status != PathStatus.None);
    }

    /// <summary>Also runs when the graph is stopped on the way. Then the character stops too.</summary>
    protected override void OnStop()
    {
        if (!_isWalking)
            return;
        _isWalking = false;
        if (!navigationAgent.Exists())
            return;
        if (waitForFinish)
        {
            navigationAgent.Stop();
            Animate(0);
        }
        if (enableFacePlayerAfterMove)
            FacePlayer(true);
        Character.OrNull()?.SetStickToGround = true;
    }

    private void FacePlayer(bool enabled) => navigationAgent.GetInChildren<FaceLocalPlayer>(inactive: true).OrNull()?.Enabled = enabled;

    /// <summary>Creatures with a mover choose their pace by the distance that they cover.</summary>
    private void Animate(float pace)
    {
        if (!_character.Exists())
            navigationAgent.GetInChildren<Animator>().OrNull()?.SetFloat(SpeedParameter, pace);
    }
}
