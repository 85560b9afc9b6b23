/// <summary>The size of one part of a creature, such as its head. Definitions name the joints that belong to it.</summary>
[Authored]
public class ActorInfoScaleGroup
{
    [ChartDef("ActorScaleGroup")] public string scaleGroupDefID = "";
    [Runtime] public bool enabled = true;
    public float scale = 0.5f;

    private ActorScaleGroupDefComponent? _scaleGroupDef;

    public ActorScaleGroupDefComponent? ScaleGroupDef => ActorInfo.DefOf(ref _scaleGroupDef, scaleGroupDefID);

    [NotYetUsed("For authoring tools that exchange definitions while the game runs.")]
    public void ResetCaches() => _scaleGroupDef = null;
}
