/// <summary>Not built yet: will show an effect when a creature runs into its object.</summary>
public class CollideFX : BehaviourBase
{
    public void Collide(Transform toucher) { }
}
