/// <summary>Covers exactly the board, so that falling tiles are seen only within it.</summary>
public class Match3GridMask : BehaviourBase
{
    public Match3Grid grid;

    public void UpdateMask()
    {
        Transform.LocalScale = new Vector3(grid.Size, 1);
        Transform.Position = grid.GetCenterPosition();
    }
}
