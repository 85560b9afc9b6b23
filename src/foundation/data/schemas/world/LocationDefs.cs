/// <summary>Marks a def that is a named place.</summary>
[ChartComponent("Location")]
public class LocationDefComponent : DefComponent;

[ChartComponent("Landmark")]
public class LandmarkDefComponent : DefComponent
{
    [ChartFloat] public float activationDistance = 50;
}

/// <summary>The small game that a def belongs to.</summary>
[ChartComponent("GameReference")]
public class GameReferenceDefComponent : DefComponent
{
    [ChartDef("Level")] public string gameReferenceDefId = "";
}
