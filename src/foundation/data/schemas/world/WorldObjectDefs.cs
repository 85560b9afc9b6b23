/// <summary>Things that the game server knows: creatures, players, objects of a level.</summary>
public class WorldObjectChartData : ChartDataObject<BaseDef, WorldObjectChartData>;

[ChartComponent("World Object")]
public class WorldObjectDefComponent : DefComponent
{
    /// <summary>The class of the record that describes such an object.</summary>
    [ChartString] public string infoClassName = "";
}

/// <summary>Objects of a level that the server moves.</summary>
public class NetworkedObjectsChartData : ChartDataObject<BaseDef, NetworkedObjectsChartData>;

[ChartComponent("NetworkedObjects")]
public class NetworkedObjectsDefComponent : DefComponent
{
    [ChartString] public string scriptJson = "";
}

public class NetworkedObjectsDef : BaseDef
{
    public string ScriptJson = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        ScriptJson = LoadString("ScriptJson");
    }
}
