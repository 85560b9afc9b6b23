/// <summary>Shows an effect when a creature runs into its object.</summary>
public partial class CollideFX : BehaviourBase
{
    public void Collide(Transform toucher) { }
}
