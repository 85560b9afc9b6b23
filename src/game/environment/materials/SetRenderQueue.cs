/// <summary>Sets when the materials of its object are drawn: lower numbers come first.</summary>
public class SetRenderQueue : BehaviourBase
{
    public int queue = 1;
    public int[]? queues;

    /// <summary>If false, other objects with the same materials keep their order.</summary>
    public bool useSharedMaterial = true;
    private int queueCache;

    protected override void OnUpdate()
    {
        if (queue == queueCache)
            return;
        queueCache = queue;
        Apply();
    }

    /// <summary>The first material gets <see cref="queue"/>, unless <see cref="queues"/> has a number for it.</summary>
    public void Apply()
    {
        if (Get<Visual>().OrNull() is not { } visual || queues is null || MaterialOf(visual, 0).OrNull() is not { } first)
            return;
        first.Queue = queue;
        for (int i = 0; i < Math.Min(queues.Length, visual.MaterialCount); i++)
        {
            if (MaterialOf(visual, i).OrNull() is { } material)
                material.Queue = queues[i];
        }
    }

    private Material? MaterialOf(Visual visual, int slot) => useSharedMaterial ? visual.GetMaterial(slot) : visual.OwnMaterial(slot);
}
