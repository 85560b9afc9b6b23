/// <summary>Shows above a worker what it carries.</summary>
public class BuildersFollyGoods : BehaviourBase
{
    public BuildersFollyVazozor worker;

    private BuildersFollyResource? _shown;
    private SpriteVisual _picture = null!;

    protected override void OnCreate() => _picture = Get<SpriteVisual>()!;

    protected override void OnUpdate()
    {
        // Workers turn, but their goods always face the player.
        if (Camera.Main.OrNull() is { } camera)
            Transform.Rotation = camera.Transform.Rotation;
        if (ReferenceEquals(_shown, worker.resource))
            return;
        _shown = worker.resource;
        _picture.Sprite = _shown.OrNull()?.resourceImage;
    }
}
