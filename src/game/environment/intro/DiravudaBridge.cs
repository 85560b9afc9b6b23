/// <summary>Shows the effects of a bridge that comes into being, and shakes the camera. Animations and events call it.</summary>
public class DiravudaBridge : BehaviourBase
{
    public SceneObject? leanInParticles;
    public SceneObject? bridgeCreateParticles;
    public SceneObject? bridgeIdleParticles;
    public SceneObject? bridgeStandParticles;
    public SceneObject? revealStandParticles;
    public CameraImpulse? camShake;

    /// <summary>How strongly the camera shakes when the bridge leans in, and when it is built.</summary>
    public float intensity, intensity2;

    [Callable]
    public void LeanIn()
    {
        CoreSharedUtils.SetActive(leanInParticles, true);
        Shake(intensity);
    }

    [Callable]
    public void BridgeCreate()
    {
        CoreSharedUtils.SetActive(bridgeCreateParticles, true);
        Shake(intensity2);
    }

    [Callable]
    public void BridgeIdle() => CoreSharedUtils.SetActive(bridgeIdleParticles, true);

    [Callable]
    public void BridgeStand() => CoreSharedUtils.SetActive(bridgeStandParticles, true);

    [Callable]
    public void RevealStand() => CoreSharedUtils.SetActive(revealStandParticles, true);

    private void Shake(float strength)
    {
        if (Avatar_Local.instance.Exists())
            camShake.OrNull()?.Fire(-Vector3.UnitY * strength, Avatar_Local.instance.Transform.Position);
    }
}
