/// <summary>The sprites of one eye and of its mirror image on the other side of the face.</summary>
public class ActorBodyPartInstantiatedEyeDecal(ActorInfoDecalEntry entry)
{
    public readonly ActorInfoDecalEntry decalEntry = entry;
    public SpriteVisual? shapeSprite, shapeClipSprite, pupilSprite;
    public SpriteVisual? mirrorShapeSprite, mirrorShapeClipSprite, mirrorPupilSprite;

    internal void HideAll()
    {
        ReadOnlySpan<SpriteVisual?> sprites =
            [shapeSprite, shapeClipSprite, pupilSprite, mirrorShapeSprite, mirrorShapeClipSprite, mirrorPupilSprite];
        foreach (var sprite in sprites)
            sprite.OrNull()?.SceneObject.SetActive(false);
    }

    /// <summary>
    /// The pupils go as well, so no pupil is left without its shape. DestroyPupils alone lets new
    /// pupils be made while the shapes stay.
    /// </summary>
    internal void DestroyShapes()
    {
        Destroy(ref shapeSprite);
        Destroy(ref shapeClipSprite);
        Destroy(ref mirrorShapeSprite);
        Destroy(ref mirrorShapeClipSprite);
        DestroyPupils();
    }

    internal void DestroyPupils()
    {
        Destroy(ref pupilSprite);
        Destroy(ref mirrorPupilSprite);
    }

    /// <summary>
    /// Takes the field by reference so that it becomes null along with its object. A sprite that is
    /// null or already gone is skipped, so calling this twice does no harm.
    /// </summary>
    private static void Destroy(ref SpriteVisual? sprite)
    {
        sprite.OrNull()?.SceneObject.DestroyNow();
        sprite = null;
    }

    /// <param name="size">The size from the look. 0 to 1 means 0.8 to 1.2 times the scale of the eye's entry.</param>
    internal void PlaceShapes(float size)
    {
        Place(shapeSprite, mirrorShapeSprite, size);
        Place(shapeClipSprite, mirrorShapeClipSprite, size);
    }

    internal void PlacePupils(float size) => Place(pupilSprite, mirrorPupilSprite, size);

    private void Place(SpriteVisual? own, SpriteVisual? twin, float size)
    {
        // With an entry scale of 2, sizes 0, 0.5 and 1 give 1.6, 2 and 2.4. Nothing is clamped, so
        // a size outside 0 to 1 goes on in the same line.
        float scale = (0.8f + 0.4f * size) * decalEntry.Scale;
        Place(own, decalEntry.position, scale, decalEntry.Rotation + decalEntry.RotationCompensation, decalEntry.flipX);
        // The twin turns the other way and has the opposite flip. With a rotation of 30 and both
        // compensations 0, the angles are 30 and -30.
        Place(twin, decalEntry.mirroredPosition, scale, decalEntry.MirrorRotationCompensation - decalEntry.Rotation, !decalEntry.flipX);
    }

    private void Place(SpriteVisual? sprite, Vector3 at, float scale, float angle, bool flipX)
    {
        if (!sprite.Exists())
            return;
        // This replaces the whole local position, depth included.
        sprite.Transform.SetLocal(at, Rotations.FromAngles(new Vector3(0, 0, angle)), new Vector3(scale));
        (sprite.FlipX, sprite.FlipY) = (flipX, decalEntry.flipY);
    }
}
