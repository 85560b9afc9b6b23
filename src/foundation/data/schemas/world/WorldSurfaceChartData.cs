public enum WorldSurfaceType { Normal = 0, Water = 1, Mud = 2 }

/// <summary>A kind of ground: how fast one walks on it, and what that looks like.</summary>
[ChartComponent("World Surface")]
public class WorldSurfaceDefComponent : DefComponent
{
    [ChartEnum] public WorldSurfaceType surfaceType;
    [ChartFloat] public float moveSpeedMultiplier;
    [ChartFloat] public float animationSpeedMultiplier;

    /// <summary>Its effects.</summary>
    [ChartBundle] public ChartBundle bundle = new();
}

public class WorldSurfaceChartData : ChartDataObject<BaseDef, WorldSurfaceChartData>
{
    private const string Fallback = "dirt";

    private readonly Dictionary<(WorldSurfaceType, string), WorldSurfaceDefComponent?> _matchStringToSurfaceDefComponent = [];

    /// <summary>The surface whose name is part of a text, such as that of a material; dirt if there is none.</summary>
    public WorldSurfaceDefComponent? GetMatchingSurfaceDef(string? matchString, WorldSurfaceType surfaceType)
    {
        if (string.IsNullOrEmpty(matchString))
            return null;
        var surface = GetWorldSurfaceDefComponent(matchString, out string key, surfaceType);
        _matchStringToSurfaceDefComponent[(surfaceType, key)] = surface;
        return surface;
    }

    /// <param name="key">What the answer is kept under.</param>
    public WorldSurfaceDefComponent? GetWorldSurfaceDefComponent(string matchString, out string key, WorldSurfaceType surfaceType)
    {
        key = CoreSharedUtils.FastToLower(matchString);
        if (_matchStringToSurfaceDefComponent.TryGetValue((surfaceType, key), out var known) || Find(key, surfaceType) is { } found && (known = found) is not null)
            return known;
        key = Fallback;
        return _matchStringToSurfaceDefComponent.TryGetValue((surfaceType, key), out known) ? known : Find(key, surfaceType);
    }

    private WorldSurfaceDefComponent? Find(string text, WorldSurfaceType type)
    {
        foreach (var def in defList)
        {
            if (def.GetComponent<WorldSurfaceDefComponent>() is not { } surface)
                Dbg.LogError("Bad Def or WorldSurfaceDefComponent");
            else if (surface.surfaceType == type && CoreSharedUtils.CaseInsensitiveContains(text, def.defName))
                return surface;
        }
        return null;
    }
}
