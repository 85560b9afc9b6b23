namespace World_Challenge.Parlor_Game.BallFall;

/// <summary>A ball. The first bin that it reaches counts it.</summary>
public class BallFallBallController : BehaviourBase
{
    /// <summary>A ball that is stuck between the pins gets a push, and if that doesn't help, it counts for the bin below it. In seconds.</summary>
    private const float SecondsToPush = 5, SecondsToCount = 12;

    [Authored] private RigidBody _body;

    private float _seconds, _nextPush = SecondsToPush;

    public BallFallController? ParentController { get; set; }
    public bool hasEnteredTrigger { get; private set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<BallFallTriggerController>().OrNull() is { } bin)
            Enter(bin);
    }

    private void Enter(BallFallTriggerController bin)
    {
        if (hasEnteredTrigger || !ParentController.Exists())
            return;
        hasEnteredTrigger = true;
        ParentController.BallEnteredTrigger(bin.color);
        bin.BallEntered();
    }

    protected override void OnUpdate()
    {
        if (hasEnteredTrigger || !ParentController.Exists())
            return;
        _seconds += Clock.DeltaTime;
        if (_seconds > SecondsToCount || ParentController.IsInBin(Transform.Position))
            Enter(ParentController.BinBelow(Transform.Position));
        else if (_seconds > _nextPush)
        {
            _nextPush += 1;
            _body.Kick(ParentController.Transform.DirectionToWorld(new Vector3(Rng.Range(-0.6f, 0.6f), 0.8f, 0)) * _body.Mass);
        }
    }
}
