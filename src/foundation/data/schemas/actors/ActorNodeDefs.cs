// Where things sit on a creature.

/// <summary>The joints that clothing hangs on.</summary>
public class ActorAttachNodeChartData : ChartDataObject<BaseDef, ActorAttachNodeChartData>;

[ChartComponent("Actor Attach Node")]
public class ActorAttachNodeDefComponent : DefComponent
{
    [ChartString] public string jointName = "";
}

/// <summary>Places of the body that hold one piece of clothing each.</summary>
public class ActorAttachNodeGroupChartData : ChartDataObject<BaseDef, ActorAttachNodeGroupChartData>;

[ChartComponent("Actor Attach Node Group")]
public class ActorAttachNodeGroupDefComponent : DefComponent
{
    [ChartList, ChartDef("ActorAttachNode")] public ChartDefList attachNodes = new();

    public List<BaseDef> AttachNodes => attachNodes.Defs;

    public bool Contains(BaseDef attachNode) => AttachNodes.Contains(attachNode);
}

/// <summary>The places of body parts: head, tail, ears.</summary>
public class ActorBodyPartNodeChartData : ChartDataObject<BaseDef, ActorBodyPartNodeChartData>;

[ChartComponent("Actor Body Part Node")]
public class ActorBodyPartNodeDefComponent : DefComponent
{
    public bool copyUV1ToUV2;
    public bool uniqueMaterial;
}

/// <summary>Joints whose size a player chooses together.</summary>
public class ActorScaleGroupChartData : ChartDataObject<BaseDef, ActorScaleGroupChartData>
{
    public override bool SortInEditor => true;
    public override string BundleRoot => "Actors/";
}

[ChartComponent("Actor Scale Group")]
public class ActorScaleGroupDefComponent : DefComponent
{
    /// <summary>The animator's parameter that takes the size.</summary>
    [ChartString] public string jsonID = "";
}
