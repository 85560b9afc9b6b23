/// <summary>The sprites of one decal and of its mirror image on the other side of the body.</summary>
public class ActorBodyPartInstantiatedDecal(ActorInfoDecalEntry entry)
{
    public readonly ActorInfoDecalEntry decalEntry = entry;

    /// <summary>The definition for which the sprites were created.</summary>
    public string lastRefreshedDefID = "";
    public SpriteVisual? sprite, outlineSprite, mirrorSprite, mirrorOutlineSprite;

    internal bool HasSprites => sprite.Exists() && (!decalEntry.mirror || mirrorSprite.Exists());

    /// <summary>Whether the sprites fit the current values of <see cref="decalEntry"/>.</summary>
    internal bool IsUpToDate => sprite.Exists() && lastRefreshedDefID == decalEntry.defID && mirrorSprite.Exists() == decalEntry.mirror;

    internal void DestroySprites()
    {
        lastRefreshedDefID = "";
        foreach (var one in (ReadOnlySpan<SpriteVisual?>)[sprite, outlineSprite, mirrorSprite, mirrorOutlineSprite])
            one.OrNull()?.SceneObject.DestroyNow();
        sprite = outlineSprite = mirrorSprite = mirrorOutlineSprite = null;
    }

    internal void Show(bool decal, bool outline)
    {
        sprite.OrNull()?.SceneObject.SetActive(decal);
        mirrorSprite.OrNull()?.SceneObject.SetActive(decal);
        outlineSprite.OrNull()?.SceneObject.SetActive(outline);
        mirrorOutlineSprite.OrNull()?.SceneObject.SetActive(outline);
    }

    /// <param name="ratio">The width of the texture, as a multiple of its height.</param>
    internal void Place(int ratio)
    {
        Place(sprite, decalEntry.position, decalEntry.Rotation + decalEntry.RotationCompensation, decalEntry.flipX);
        Place(outlineSprite, decalEntry.position, decalEntry.Rotation + decalEntry.RotationCompensation, decalEntry.flipX);
        Place(mirrorSprite, decalEntry.mirroredPosition, decalEntry.MirrorRotationCompensation - decalEntry.Rotation, !decalEntry.flipX);
        Place(mirrorOutlineSprite, decalEntry.mirroredPosition, decalEntry.MirrorRotationCompensation - decalEntry.Rotation, !decalEntry.flipX);

        void Place(SpriteVisual? one, Vector2 at, float angle, bool flipX)
        {
            if (!one.Exists())
                return;
            one.Transform.SetLocal(new Vector3(at.X * ratio, at.Y, one.Transform.LocalPosition.Z),
                Rotations.FromAngles(new Vector3(0, 0, angle)), new Vector3(decalEntry.Scale));
            (one.FlipX, one.FlipY) = (flipX, decalEntry.flipY);
        }
    }

    /// <param name="depth">Sprites with lower values cover those with higher ones.</param>
    internal void SetDepth(float depth)
    {
        Set(sprite);
        Set(mirrorSprite);

        void Set(SpriteVisual? one)
        {
            if (one.Exists())
                one.Transform.LocalPosition = one.Transform.LocalPosition with { Z = depth };
        }
    }
}
