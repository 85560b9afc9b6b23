/// <summary>Plays a particle effect when the player enters its trigger.</summary>
public class PlayFXWhenEnterTrigger : Behaviour
{
    public ParticleEffect fx;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.SceneObject.Tag == "Player")
            fx.Play();
    }
}
