/// <summary>Turns an element on and on, clockwise.</summary>
public class UI_Spin : BehaviourBase
{
    /// <summary>Degrees a second.</summary>
    public float spinSpeed = 180;

    protected override void OnUpdate() => Transform.LocalAngles -= new Vector3(0, 0, spinSpeed * Clock.DeltaTime);
}
