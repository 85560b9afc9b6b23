public enum WorldSurfaceType { Normal = 0, Water = 1, Mud = 2 }

/// <summary>A kind of ground. It changes the speed of walking and the effects under the feet.</summary>
[ChartComponent("World Surface")]
public class WorldSurfaceDefComponent : DefComponent
{
    [ChartEnum] public WorldSurfaceType surfaceType;
    [ChartFloat] public float moveSpeedMultiplier;
    [ChartFloat] public float animationSpeedMultiplier;

    /// <summary>The effects, such as dust or splashes.</summary>
    [ChartBundle] public ChartBundle bundle = new();
}

public class WorldSurfaceChartData : ChartDataObject<BaseDef, WorldSurfaceChartData>
{
    private const string Fallback = "dirt";

    /// <summary>Earlier answers, by type and text in lower case.</summary>
    private readonly Dictionary<(WorldSurfaceType, string), WorldSurfaceDefComponent?> _matchStringToSurfaceDefComponent = [];

    /// <summary>Finds the surface whose name is part of a text, such as a material's name. Dirt if there is none.</summary>
    public WorldSurfaceDefComponent? GetMatchingSurfaceDef(string? matchString, WorldSurfaceType surfaceType)
    {
        if (string.IsNullOrEmpty(matchString))
            return null;
        var surface = GetWorldSurfaceDefComponent(matchString, out string key, surfaceType);
        _matchStringToSurfaceDefComponent[(surfaceType, key)] = surface;
        return surface;
    }

    /// <summary>Like <see cref="GetMatchingSurfaceDef"/>, but does not cache the answer.</summary>
    /// <param name="matchString">The text to search for names of surfaces.</param>
    /// <param name="key">The key to cache the answer under.</param>
    /// <param name="surfaceType">Only surfaces of this type count.</param>
    public WorldSurfaceDefComponent? GetWorldSurfaceDefComponent(string matchString, out string key, WorldSurfaceType surfaceType)
    {
        key = CoreSharedUtils.FastToLower(matchString);
        if (_matchStringToSurfaceDefComponent.TryGetValue((surfaceType, key), out var known))
            return known;
        if (Find(key, surfaceType) is { } found)
            return found;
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
