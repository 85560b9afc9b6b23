/// <summary>The look of one type of mark.</summary>
public class MinimapBlipData : Asset
{
    /// <summary>Marks with a higher priority cover those with a lower one.</summary>
    public int blipPriority = -1;
    public SceneObject? blipObject;

    /// <summary>Turns the mark in the direction of its object.</summary>
    public bool rotateToFacing;
    public bool showOutsideOfMap = true;
    public bool forceShowInFullscreenMap = true;

    /// <summary>Keeps the size of the mark when the player zooms.</summary>
    public bool freezeScale = true;

    /// <summary>Replaces the mark while its object is outside the visible part of the map.</summary>
    public SceneObject? blipObjectOutsideMap;
    public bool blipObjectOutsideMapRotateToMapEdge;

    /// <summary>Keeps the mark at the edge of the map while its object is outside, to show the direction.</summary>
    public bool clampToEdge;

    /// <summary>Objects outside the map and farther away than this have no mark. -1 for no limit.</summary>
    public float outsideHideDistance = -1;

    /// <summary>An arrow around the middle of the screen that shows where the object is. Null for none.</summary>
    public SceneObject? blipIndicator;
    public bool blipIndicatorRotateToEdge;
    public float blipIndicatorAlpha = 0.5f, indicatorScale = 1;
}
