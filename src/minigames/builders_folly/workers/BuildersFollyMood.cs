using static BuildersFollyVazozor;

/// <summary>Shows above a worker why it doesn't go on.</summary>
public class BuildersFollyMood : BehaviourBase
{
    /// <summary>How long a worker waits until the player is shown why, in seconds.</summary>
    private const float Patience = 1.2f;

    public BuildersFollyVazozor worker;

    /// <summary>Another ingredient is still missing.</summary>
    public Sprite waiting;

    /// <summary>The path ends nowhere.</summary>
    public Sprite lost;

    /// <summary>A saw has hit the worker.</summary>
    public Sprite dizzy;

    private SpriteVisual _picture = null!;
    private EState _state;
    private float _time;

    protected override void OnCreate()
    {
        base.OnCreate();
        _picture = Get<SpriteVisual>()!;
    }

    protected override void OnUpdate()
    {
        if (worker.state != _state)
            (_state, _time) = (worker.state, 0);
        _time += Clock.DeltaTime;
        _picture.Sprite = _state switch
        {
            EState.WaitForOtherVazozor when _time > Patience && worker.resource.Exists() => waiting,
            EState.DeadEnd => lost,
            EState.Trapped => dizzy,
            _ => null,
        };
        if (_picture.Sprite.Exists() && Camera.Main.OrNull() is { } camera)
            Transform.Rotation = camera.Transform.Rotation;
    }
}
