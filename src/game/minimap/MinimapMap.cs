/// <summary>The picture of one floor in a level.</summary>
[Authored]
public class MapImageInfo
{
    public Sprite mapImage;

    /// <summary>The upper end of the floor, relative to the centre of the map.</summary>
    public float mapHeight = 100;
}

/// <summary>The map of a level: the pictures, and which part of the world they show.</summary>
public class MinimapMap : ManagedBehaviour
{
    public Vector3 mapCenter;

    /// <summary>The length in metres of one side of the picture.</summary>
    public float mapSize = 100;

    /// <summary>The length in pixels of one side of the picture.</summary>
    public int mapTextureSize = 2048;
    public bool flip180;

    /// <summary>Makes the map smaller in the large window, so that a long land fits in.</summary>
    public float largeMapScale = 1;

    /// <summary>The floors, from the lowest to the highest.</summary>
    public List<MapImageInfo> mapImageInfos = [];

    private float _mapUnitScale;

    /// <summary>The number of pixels per metre.</summary>
    public float mapUnitScale => _mapUnitScale == 0 ? _mapUnitScale = mapTextureSize / mapSize : _mapUnitScale;

    /// <summary>The index of the floor at a height. 0 above all floors.</summary>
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
