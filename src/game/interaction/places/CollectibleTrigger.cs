/// <summary>Opens the lid of something while the player is near, so that one can see what is inside.</summary>
public class CollectibleTrigger : BehaviourBase
{
    private const float Fade = 0.15f;

    /// <summary>Has the clips "Open" and "Close".</summary>
    [Authored] private ClipAnimation Collectible;

    protected override void OnTriggerEnter(Collider other) => Play(other, "Open");

    protected override void OnTriggerExit(Collider other) => Play(other, "Close");

    private void Play(Collider other, string clip)
    {
        if (other.SceneObject.Tag == "Player" && Collectible.Exists())
            Collectible.CrossFade(clip, Fade);
    }
}
