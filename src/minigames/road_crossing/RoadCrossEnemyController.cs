/// <summary>Something that drives along the road in <see cref="RoadCross"/>.</summary>
public class RoadCrossEnemyController : BehaviourBase
{
    public Sprite leftFacing = null!, rightFacing = null!;

    [Authored] private Picture _picture;

    public void SetDirection(int dir) => _picture.Sprite = dir == 1 ? rightFacing : leftFacing;

    /// <summary>One step. At the end of the road it begins again at the other side.</summary>
    public void Drive(float way, float roadWidth)
    {
        var place = (Rect)Transform;
        float x = place.AnchoredPosition.X + way, whole = roadWidth + place.Width;
        x += x > roadWidth ? -whole : x < -place.Width ? whole : 0;
        place.AnchoredPosition = place.AnchoredPosition with { X = x };
    }
}
