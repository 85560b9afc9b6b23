/// <summary>A place with a name.</summary>
[ChartComponent("Location")]
public partial class LocationDefComponent : DefComponent;

[ChartComponent("Landmark")]
public partial class LandmarkDefComponent : DefComponent
{
    [ChartFloat] public float activationDistance = 50;
}

/// <summary>The game that a def belongs to.</summary>
[ChartComponent("GameReference")]
public partial class GameReferenceDefComponent : DefComponent
{
    [ChartDef("Level")] public string gameReferenceDefId = "";
}
