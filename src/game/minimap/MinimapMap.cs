/// <summary>The picture of one floor of a level.</summary>
[Authored]
public class MapImageInfo
{
    public Sprite mapImage;

    /// <summary>Where the floor ends, above the map's centre.</summary>
    public float mapHeight = 100;
}

/// <summary>The map of a level: its pictures, and which part of the world they show.</summary>
public class MinimapMap : ManagedBehaviour
{
    public Vector3 mapCenter;

    /// <summary>Metres that a side of the picture covers.</summary>
    public float mapSize = 100;

    /// <summary>Pixels on a side.</summary>
    public int mapTextureSize = 2048;
    public bool flip180;

    /// <summary>The lowest floor first.</summary>
    public List<MapImageInfo> mapImageInfos = [];

    private float _mapUnitScale;

    /// <summary>Pixels of the picture for a metre.</summary>
    public float mapUnitScale => _mapUnitScale == 0 ? _mapUnitScale = mapTextureSize / mapSize : _mapUnitScale;

    /// <summary>The floor on which something at a height stands; the first one above all of them.</summary>
    public int FloorAt(float height)
    {
        for (int i = 0; mapImageInfos.Count > 1 && i < mapImageInfos.Count; i++)
        {
            if (height < mapCenter.Y + mapImageInfos[i].mapHeight)
                return i;
        }
        return 0;
    }
}
