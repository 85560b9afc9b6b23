/// <summary>Turns its object upright again and again, such as a flame on a lantern that swings.</summary>
public class FX_OrientObjectUpWorld_Script : BehaviourBase
{
    public float speed = 3.5f;
    public Vector3 orientDirection = Vector3.UnitY;

    protected override void OnUpdate()
    {
        var upright = Rotations.Between(Transform.Up, orientDirection) * Transform.Rotation;
        Transform.Rotation = Rotations.Slerp(Transform.Rotation, upright, Clock.DeltaTime * speed);
    }
}
