// Places on a creature for clothing and body parts, and its adjustable proportions.

/// <summary>The joints that clothing is attached to.</summary>
public class ActorAttachNodeChartData : ChartDataObject<BaseDef, ActorAttachNodeChartData>;

[ChartComponent("Actor Attach Node")]
public class ActorAttachNodeDefComponent : DefComponent
{
    [ChartString] public string jointName = "";
}

/// <summary>Groups of joints. A creature wears one piece of clothing per group.</summary>
public class ActorAttachNodeGroupChartData : ChartDataObject<BaseDef, ActorAttachNodeGroupChartData>;

[ChartComponent("Actor Attach Node Group")]
public class ActorAttachNodeGroupDefComponent : DefComponent
{
    [ChartList, ChartDef("ActorAttachNode")] public ChartDefList attachNodes = new();

    public List<BaseDef> AttachNodes => attachNodes.Defs;

    public bool Contains(BaseDef attachNode) => AttachNodes.Contains(attachNode);
}

/// <summary>The exchangeable parts of a body, such as head, tail and ears.</summary>
public class ActorBodyPartNodeChartData : ChartDataObject<BaseDef, ActorBodyPartNodeChartData>;

[ChartComponent("Actor Body Part Node")]
public class ActorBodyPartNodeDefComponent : DefComponent
{
    public bool copyUV1ToUV2;
    public bool uniqueMaterial;
}

/// <summary>Proportions that players can change. Each scales several joints together.</summary>
public class ActorScaleGroupChartData : ChartDataObject<BaseDef, ActorScaleGroupChartData>
{
    public override bool SortInEditor => true;
    public override string BundleRoot => "Actors/";
}

[ChartComponent("Actor Scale Group")]
public class ActorScaleGroupDefComponent : DefComponent
{
    /// <summary>The animator's parameter that is set to the chosen size.</summary>
    [ChartString] public string jsonID = "";
}
