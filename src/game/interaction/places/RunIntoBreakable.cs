/// <summary>Something that breaks when the player runs into it. Whoever walks only bumps into it.</summary>
public class RunIntoBreakable : BehaviourBase
{
    /// <summary>Shown while it is whole.</summary>
    public SceneObject? mesh;

    /// <summary>Shown once it is broken.</summary>
    public SceneObject? fx;

    /// <summary>Happens when it breaks. Null for nothing.</summary>
    public Interaction? interaction;

    private bool _done;

    protected override void OnTriggerEnter(Collider other)
    {
        if (_done || other.SceneObject.Tag != "Player" || !Avatar_Local.RunInput)
            return;
        _done = true;
        mesh.OrNull()?.SetActive(false);
        fx.OrNull()?.SetActive(true);
        if (!interaction.Exists())
            return;
        interaction.Enabled = true;
        interaction.Interact();
    }
}
