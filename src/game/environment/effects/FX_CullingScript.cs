/// <summary>Pauses a particle effect while no camera looks at its place.</summary>
public class FX_CullingScript : BehaviourBase
{
    /// <summary>The place has this radius around the component's object.</summary>
    public float cullingRadius = 10;
    public ParticleEffect target;

    private ViewSphere? _culling;
    private List<Visual>? _renderers;
    private bool _isShown = true;

    protected override void OnEnable()
    {
        // Gathered once, so visuals added later are not switched.
        _renderers ??= target.Transform.GetAllComponentsOfType<Visual>();
        // The sphere is reused when the component is enabled again; a radius changed after its
        // creation has no effect.
        if (!_culling.Exists())
            _culling = new SceneObject("Culling", SceneObject).Add<ViewSphere>(it => it.Radius = cullingRadius);
        _culling.Enabled = true;
    }

    protected override void OnDisable()
    {
        if (_culling.Exists())
            _culling.Enabled = false;
        // No late update follows while disabled, so a paused effect would stay hidden.
        Show(true);
    }

    protected override void OnLateUpdate() => Show(_culling!.IsSeen);

    private void Show(bool isShown)
    {
        // Acts on changes only, so Play and Pause are not repeated every frame.
        if (isShown == _isShown)
            return;
        _isShown = isShown;
        if (!target.Exists())
            return;
        if (isShown)
            target.Play();
        else
            target.Pause();
        foreach (var visual in _renderers!)
        {
            // Visuals can be destroyed after the list was gathered.
            if (visual.Exists())
                visual.Enabled = isShown;
        }
    }
}
