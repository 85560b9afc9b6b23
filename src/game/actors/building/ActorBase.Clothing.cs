// What the creature wears.
public partial class ActorBase
{
    public ActorBuildState ClothingBuildState => ActorBuildState.Built;

    private IEnumerator BuildClothing()
    {
        // An iterator needs a yield. This one ends at its first step, without waiting a frame.
        yield break;
    }

    private IEnumerator RefreshClothing()
    {
        yield break;
    }

    private void DestroyClothing() { }
}
