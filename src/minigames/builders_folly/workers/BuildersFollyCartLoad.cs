/// <summary>The goods that workers have put into the cart. They pile up until the next run.</summary>
public class BuildersFollyCartLoad : BehaviourBase
{
    private const float SecondsToFall = 0.35f, Drop = 1.6f;

    public BuildersFollyTile cart;

    /// <summary>Where the goods lie, from the bottom to the top.</summary>
    public Transform[] places = [];

    private int _count;

    protected override void OnUpdate()
    {
        if (_count > 0 && BuildersFollyGame.instance.OrNull() is { IsPlanning: true })
            Clear();
    }

    /// <summary>Drops something into the cart. A full cart hides what comes after that.</summary>
    public void Add(BuildersFollyResource? good, BuildersFollyResource.EResourceColor color)
    {
        if (_count == places.Length || !good.Exists() || good.resourceImage.OrNull() is not { } image)
            return;
        var place = places[_count++];
        var picture = new SceneObject(good.Name, place.SceneObject);
        var visual = picture.Add<SpriteVisual>();
        (visual.Sprite, visual.Color) = (image, BuildersFollyGame.instance.OrFail().dyeColors[(int)color]);
        if (Camera.Main.OrNull() is { } camera)
            picture.Transform.Rotation = camera.Transform.Rotation;
        picture.Transform.LocalPosition = new Vector3(0, Drop, 0);
        picture.Transform.TweenLocalPosition(Vector3.Zero, SecondsToFall).Eased(Ease.OutBounce);
        cart.Transform.PunchScale(new Vector3(0.06f, -0.08f, 0.06f), SecondsToFall, vibrato: 2);
    }

    private void Clear()
    {
        foreach (var place in places)
        {
            for (int i = place.SceneObject.Children.Count - 1; i >= 0; i--)
                place.SceneObject.Children[i].Destroy();
        }
        _count = 0;
    }
}
