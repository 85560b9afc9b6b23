/// <summary>Rotates an element clockwise all the time, for example the rays behind something new.</summary>
public class UI_Spin : BehaviourBase
{
    /// <summary>The speed of the turn, in degrees per second.</summary>
    public float spinSpeed = 180;

    protected override void OnUpdate() => Transform.LocalAngles -= new Vector3(0, 0, spinSpeed * Clock.DeltaTime);
}
