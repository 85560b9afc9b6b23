/// <summary>Shows above a worker what it carries.</summary>
public class BuildersFollyGoods : BehaviourBase
{
    /// <summary>If null, the picture stays as it is.</summary>
    public BuildersFollyVazozor? worker;

    private BuildersFollyResource? _shown;
    private SpriteVisual _picture = null!;

    protected override void OnCreate() => _picture = Get<SpriteVisual>()!;

    protected override void OnUpdate()
    {
        // Workers turn, but their goods always face the player.
        if (Camera.Main.OrNull() is { } camera)
            Transform.Rotation = camera.Transform.Rotation;
        if (!worker.Exists())
            return;
        // What a worker has delivered lies in the cart.
        var carried = worker.state == BuildersFollyVazozor.EState.Celebrate ? null : worker.resource;
        if (ReferenceEquals(_shown, carried))
            return;
        _shown = carried;
        _picture.Sprite = _shown.OrNull()?.resourceImage;
        _picture.Color = BuildersFollyGame.instance.OrFail().dyeColors[(int)worker.resourceColor];
    }
}
