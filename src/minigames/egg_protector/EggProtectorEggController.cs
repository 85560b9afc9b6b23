/// <summary>An egg in the nest of <see cref="EggProtector"/>.</summary>
public class EggProtectorEggController : BehaviourBase
{
    [Authored] private SceneObject _whole, _cracked, _chick;

    public Rect Place => (Rect)Transform;

    /// <summary>Whether something at a point of the board touches the egg.</summary>
    public bool IsHit(float x, float y) =>
        y < Place.AnchoredPosition.Y - Place.Height * 0.2f && y > Place.AnchoredPosition.Y - Place.Height
        && MathF.Abs(x - Place.AnchoredPosition.X - Place.Width / 2) < Place.Width * 0.8f;

    public void Crack() => Show(_cracked);

    public void Hatch() => Show(_chick);

    private void Show(SceneObject picture)
    {
        _whole.SetActive(false);
        picture.SetActive(true);
        picture.Transform.PunchScale(new Vector3(0.3f), 0.35f);
    }
}
