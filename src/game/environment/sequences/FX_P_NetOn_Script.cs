/// <summary>A landing net that swings once, with drops and sparks, and disappears.</summary>
public class FX_P_NetOn_Script : Behaviour
{
    private const string On = "AnimOn";

    public SceneObject net, netHandle, netMesh, netHandleMesh;
    public ParticleEffect particles1, particles2, particles3, particles4, particles5;
    public bool includeChildren = true;

    /// <summary>
    /// Show alone writes this, so OnUpdate hides the meshes once for each showing and not in every
    /// frame.
    /// </summary>
    private bool _isShown;

    /// <summary>
    /// Built anew at each read, so a change to one of the five fields counts from the next call.
    /// </summary>
    private ParticleEffect[] Particles => [particles1, particles2, particles3, particles4, particles5];

    protected override void OnStart() => StartEffect();

    [Callable]
    public void StartEffect()
    {
        Show(true);
        Swing(true);
        foreach (var effect in Particles)
        {
            effect.Play(includeChildren);
            // Without a loop the effect ends by itself. OnUpdate waits for that end in particles1.
            effect.IsLooping = false;
        }
    }

    [Callable]
    public void StopEffect()
    {
        Swing(false);
        foreach (var effect in Particles)
            effect.Stop(includeChildren, clear: true);
    }

    protected override void OnUpdate()
    {
        // Only particles1 decides when the net goes, so it should last as long as the swing.
        // StopEffect leaves the meshes alone; they go here once particles1 no longer plays.
        if (_isShown && !particles1.IsPlaying)
            Show(false);
    }

    private void Swing(bool on)
    {
        net.GetInChildren<Animator>()!.SetBool(On, on);
        netHandle.GetInChildren<Animator>()!.SetBool(On, on);
    }

    private void Show(bool visible)
    {
        _isShown = visible;
        foreach (var mesh in new[] { netMesh, netHandleMesh })
        {
            foreach (var visual in mesh.GetAllInChildren<Visual>())
                visual.Enabled = visible;
        }
    }
}
