/// <summary>A place on the board where tiles can be anchored, or one of the cells that a tile covers.</summary>
public class BuildersFollyGridSpot : BehaviourBase
{
    // The looks of a cell at the edge, where only paths may lie, and of a cell inside.
    public SceneObject? pathOnly;
    public SceneObject? pathOnly_corner;
    public SceneObject? pathOnly_straight;
    public SceneObject? gridSpot;

    /// <summary>The column and the row. -1 if the place isn't on the board.</summary>
    [Runtime] public int gridXspot = -1, gridZspot = -1;
    [Runtime] public Vector3 position;

    // Where a worker comes into the cell, and where it leaves.
    [Runtime] public Vector3 enterPoint;
    [Runtime] public Vector3 exitPoint;

    public bool IsAt(BuildersFollyGridSpot other) => gridXspot == other.gridXspot && gridZspot == other.gridZspot;
}
