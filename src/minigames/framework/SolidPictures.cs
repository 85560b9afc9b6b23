/// <summary>For things that players can only touch where their picture is solid.</summary>
public static class SolidPictures
{
    /// <summary>Pictures are blended at their edges, so the alpha of solid parts may be a little below 1.</summary>
    private const float Solid = 0.99f;

    /// <param name="point">A point in the world.</param>
    public static bool IsSolidAt(this Picture picture, Vector3 point)
    {
        if (picture.ShownSprite.OrNull() is not { } sprite || sprite.Texture.OrNull() is not { } texture)
            return false;
        var place = picture.Rect.ToLocal(point);
        var area = picture.Rect.Area;
        var share = (new Vector2(place.X, place.Y) - area.Min) / area.Size;
        return share == Vector2.Clamp(share, Vector2.Zero, Vector2.One) && texture.Sample(sprite.Uv.At(share)).A >= Solid;
    }
}
