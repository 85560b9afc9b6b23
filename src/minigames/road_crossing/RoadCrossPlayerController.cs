/// <summary>The figure that crosses the road in <see cref="RoadCross"/>.</summary>
public class RoadCrossPlayerController : BehaviourBase
{
    /// <summary>The part of each side that counts for a hit. Players don't mind if only a feather was touched.</summary>
    private const float HitShare = 0.34f;

    [Authored] private SceneObject _picture, _feathers;

    public bool Touches(Rect enemy)
    {
        var own = (Rect)Transform;
        var gap = Vector2.Abs(Middle(own) - Middle(enemy));
        var reach = (own.Size + enemy.Size) * HitShare;
        return gap.X < reach.X && gap.Y < reach.Y;
    }

    private static Vector2 Middle(Rect rect) => rect.AnchoredPosition + (new Vector2(0.5f) - rect.Pivot) * rect.Size;

    public void Face(int x)
    {
        // The hop of the last step would otherwise turn the figure back.
        Tweens.Kill(_picture.Transform, complete: true);
        if (x != 0)
            _picture.Transform.LocalScale = new Vector3(x, 1, 1);
        _picture.Transform.PunchScale(new Vector3(-0.1f, 0.18f, 0), 0.16f);
    }

    public void ShowHit()
    {
        _picture.SetActive(false);
        _feathers.SetActive(true);
        _feathers.Transform.PunchScale(new Vector3(0.4f), 0.5f);
    }
}
