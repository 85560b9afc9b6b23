using static BuildersFollyData;
using static BuildersFollyResource;

/// <summary>Makes a product of what arrives at its entrances.</summary>
public class BuildersFollyStationTile : BuildersFollyTile
{
    /// <summary>Dust, sparks or steam while the station works.</summary>
    public SceneObject? fxStation;
    public EStationType stationType;

    /// <summary>Which of several products the player has chosen.</summary>
    [Runtime] public EResourceOption resourceOption;

    /// <summary>For each entrance, the resource or station that supplies it.</summary>
    [Runtime] public BuildersFollyTile?[] inputTile = [];
    [Runtime] public BuildersFollyTile? outputTile;
    [Runtime] public EResourceColor resourceDyeColor_output;

    /// <summary>What the station will make.</summary>
    [Runtime] public BuildersFollyResource? outPutResource;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (inputTile.Length == 0)
            inputTile = new BuildersFollyTile?[tileType == ETileTypes.StationBuild ? 2 : 1];
    }
}
