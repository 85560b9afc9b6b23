// The build: from a look to a creature that stands in the world.
public partial class ActorBase
{
    [Authored] protected float _bodyScale = 1;
    [Authored] protected float _offsetTransformYOffset;
    [Authored] protected bool _useBubble;

    private SceneObject? _offsetTransform, _bodyTransform;
    private ActorBaseDataObjectNoSO? _actorData;

    public ActorBuildState BuildState { get; set; }

    public ActorBaseDataObjectNoSO? ActorData
    {
        get => _actorData.OrNull();
        private set => _actorData = value;
    }

    /// <summary>How far the body floats above the root: water lifts it.</summary>
    public float OffsetTransformYOffset
    {
        get => _offsetTransformYOffset;
        set => _offsetTransformYOffset = value;
    }

    /// <summary>Holds <see cref="BodyTransform"/>.</summary>
    public SceneObject OffsetTransform => _offsetTransform.Exists() ? _offsetTransform : _offsetTransform = new SceneObject("OffsetTransform", SceneObject);

    /// <summary>Holds everything that is seen of the creature.</summary>
    public SceneObject BodyTransform => _bodyTransform.Exists() ? _bodyTransform : _bodyTransform = new SceneObject("Body", OffsetTransform);

    public float BodyScale
    {
        get => _bodyScale;
        set
        {
            _bodyScale = value;
            BodyTransform.Transform.LocalScale = new Vector3(value);
        }
    }

    protected override IEnumerator Build()
    {
        BuildState = ActorBuildState.Built;
        yield break;
    }

    public void UnBuild() => BuildState = ActorBuildState.Unbuilt;
}
