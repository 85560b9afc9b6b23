/// <summary>How the maps draw one kind of mark.</summary>
public class MinimapBlipData : Asset
{
    /// <summary>Higher ones lie above lower ones.</summary>
    public int blipPriority = -1;
    public SceneObject? blipObject;

    /// <summary>The mark turns with what it stands for.</summary>
    public bool rotateToFacing;
    public bool showOutsideOfMap = true;
    public bool forceShowInFullscreenMap = true;

    /// <summary>It stays as large as it is, however large the map is drawn.</summary>
    public bool freezeScale = true;

    /// <summary>What is shown in its place while it lies beyond the rim.</summary>
    public SceneObject? blipObjectOutsideMap;
    public bool blipObjectOutsideMapRotateToMapEdge;

    /// <summary>Beyond the rim it is held there, so that it shows the way.</summary>
    public bool clampToEdge;

    /// <summary>Farther away than this it is not shown; -1 is never.</summary>
    public float outsideHideDistance = -1;
}
