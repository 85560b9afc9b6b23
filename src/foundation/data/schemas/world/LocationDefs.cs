/// <summary>A place with a name.</summary>
[ChartComponent("Location")]
public class LocationDefComponent : DefComponent;

[ChartComponent("Landmark")]
public class LandmarkDefComponent : DefComponent
{
    [ChartFloat] public float activationDistance = 50;
}

/// <summary>The game that a def belongs to.</summary>
[ChartComponent("GameReference")]
public class GameReferenceDefComponent : DefComponent
{
    [ChartDef("Level")] public string gameReferenceDefId = "";
}
