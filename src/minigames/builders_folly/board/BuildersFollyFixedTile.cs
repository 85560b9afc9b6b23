/// <summary>The delivery tile, or a tile with a resource. Both have a rim.</summary>
public class BuildersFollyFixedTile : BuildersFollyTile
{
    [Runtime] public bool turnOffTopMat, turnOffBottomMat, turnOffLeftMat, turnOffRightMat;
    public SceneObject? topMat;
    public SceneObject? bottomMat;
    public SceneObject? leftMat;
    public SceneObject? rightMat;

    /// <summary>Takes from the level which edges of the rim are shown.</summary>
    public void SetRim(BuildersFollyLevel_Scriptable.FixedTileInfo info)
    {
        (turnOffTopMat, turnOffBottomMat) = (info.turnOffTopMat, info.turnOffBottomMat);
        (turnOffLeftMat, turnOffRightMat) = (info.turnOffLeftMat, info.turnOffRightMat);
        topMat.OrNull()?.SetActive(!turnOffTopMat);
        bottomMat.OrNull()?.SetActive(!turnOffBottomMat);
        leftMat.OrNull()?.SetActive(!turnOffLeftMat);
        rightMat.OrNull()?.SetActive(!turnOffRightMat);
    }
}
