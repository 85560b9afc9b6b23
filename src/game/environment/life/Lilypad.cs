/// <summary>A lily pad that sinks a little under the player's paws and frightens the fish below it. Needs a trigger sphere.</summary>
public class Lilypad : ManagedBehaviour
{
    private const float DipSeconds = 0.1f, ShownWithin = 100;

    /// <summary>Shown around the pad all the time.</summary>
    public SceneObject fxLilypad;
    public SceneObject fxLilypadSteppedOn;
    [Authored] private float _steppedOffOffset = 0.1f;
    [Authored] private float _fxSteppedOnOffset = -0.05f;
    private SphereCollider? _sphereCollider;
    private Vector3 _fxSpawnPosition, _steppedOffPosition, _steppedOnPosition;

    /// <summary>The fish that a step frightens.</summary>
    public Fish? fishRef;

    protected override void MStart()
    {
        base.MStart();
        _steppedOnPosition = Transform.Position;
        _fxSpawnPosition = _steppedOnPosition + new Vector3(0, _fxSteppedOnOffset, 0);
        _steppedOffPosition = _steppedOnPosition + new Vector3(0, _steppedOffOffset, 0);
        Transform.Position = _steppedOffPosition;
        _sphereCollider = Get<SphereCollider>();

        // Beside the pad, not below it: the effect stays on the water while the pad moves.
        var holder = new SceneObject("EnableInRangeToLocalActor LilypadFX", SceneObject.Parent.OrNull());
        holder.Transform.Position = _fxSpawnPosition;
        holder.Transform.Rotation = Quaternion.Identity;
        EnableInRangeToLocalActor.Setup(holder, MakeEffect(fxLilypad, holder), ShownWithin, inDisableOffScreen: true);
    }

    private SceneObject MakeEffect(SceneObject template, SceneObject? parent)
    {
        var made = template.Copy(_fxSpawnPosition, Quaternion.Identity, parent);
        if (made.GetInChildren<ParticleEffect>().OrNull() is { } effect && _sphereCollider.Exists())
            effect.Size = 4 * _sphereCollider.Radius;
        return made;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!ControllerBase.IsLocalActor(other))
            return;
        Transform.TweenPosition(_steppedOnPosition, DipSeconds);
        var splash = MakeEffect(fxLilypadSteppedOn, SceneObject.Parent.OrNull());
        if (splash.GetInChildren<ParticleEffect>().OrNull() is { } effect)
            splash.Destroy(3 * effect.Duration);
        fishRef.OrNull()?.Scatter();
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            Transform.TweenPosition(_steppedOffPosition, DipSeconds);
    }
}
