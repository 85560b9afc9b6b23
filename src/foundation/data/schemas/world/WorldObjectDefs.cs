/// <summary>The kinds of objects that the game server keeps track of: players, other creatures and objects of a level.</summary>
public class WorldObjectChartData : ChartDataObject<BaseDef, WorldObjectChartData>;

[ChartComponent("World Object")]
public class WorldObjectDefComponent : DefComponent
{
    /// <summary>The class of the record with the object's data.</summary>
    [ChartString] public string infoClassName = "";
}

/// <summary>Objects of a level that the server controls. The builder writes their script into the column.</summary>
[ChartColumn("ScriptJson")]
public class NetworkedObjectsChartData : ChartDataObject<BaseDef, NetworkedObjectsChartData>;

[ChartComponent("NetworkedObjects")]
public class NetworkedObjectsDefComponent : DefComponent
{
    [ChartString] public string scriptJson = "";
}

[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class NetworkedObjectsDef : BaseDef
{
    public string ScriptJson = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        ScriptJson = LoadString("ScriptJson");
    }
}
