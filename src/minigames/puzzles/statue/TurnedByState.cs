/// <summary>Turns its object to the angle that belongs to the state of a networked object, the shorter way around.</summary>
public sealed class TurnedByState : BehaviourBase
{
    public NetworkedObjectInfo source;

    /// <summary>The angle between two states, in degrees.</summary>
    public float step = 30;

    /// <summary>In degrees per second.</summary>
    public float speed = 70;

    private float _angle;

    protected override void OnUpdate()
    {
        float wanted = source.State * step;
        if (Maths.DeltaAngle(_angle, wanted) == 0)
            return;
        _angle = Maths.MoveTowardsAngle(_angle, wanted, speed * Clock.DeltaTime);
        Transform.LocalAngles = new Vector3(0, _angle, 0);
    }
}
