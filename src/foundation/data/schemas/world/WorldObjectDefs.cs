/// <summary>Things that the game server knows: creatures, players, objects of a level.</summary>
public partial class WorldObjectChartData : ChartDataObject<BaseDef, WorldObjectChartData>;

[ChartComponent("World Object")]
public partial class WorldObjectDefComponent : DefComponent
{
    /// <summary>The class of the record that describes such an object.</summary>
    [ChartString] public string infoClassName = "";
}

/// <summary>Objects of a level that the server moves.</summary>
public partial class NetworkedObjectsChartData : ChartDataObject<BaseDef, NetworkedObjectsChartData>;

[ChartComponent("NetworkedObjects")]
public partial class NetworkedObjectsDefComponent : DefComponent
{
    [ChartString] public string scriptJson = "";
}

public partial class NetworkedObjectsDef : BaseDef
{
    public string ScriptJson = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        ScriptJson = LoadString("ScriptJson");
    }
}
