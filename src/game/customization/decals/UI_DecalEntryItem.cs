/// <summary>Shows a single decal of a creature, with a switch that follows whether the decal is visible.</summary>
[NotYetUsed("For pages with a few chosen decals. The list of all decals has rows of its own.")]
public class UI_DecalEntryItem : BehaviourBase
{
    [Authored] private Picture _decalIconImage;
    [Authored] private TamselButton _button;
    [Authored] private TamselButton _isVisible;

    public TamselButton Button => _button;
    public ActorInfoDecalEntry? DecalEntry { get; private set; }

    public void Setup(ActorInfoDecalEntry entry)
    {
        // Leaves the entry shown before, since Setup can run again for another decal. If the same
        // entry comes twice, this also keeps the handler from being attached twice.
        DecalEntry?.OnDecalVisibilityChanged -= ShowVisibility;
        DecalEntry = entry;
        DecalPictures.Show(_decalIconImage, entry.defID, entry.color1HSV);
        // The event tells only later changes, so the switch takes its first state from here. The
        // entry stores the opposite, disabled.
        ShowVisibility(!entry.disabled);
        entry.OnDecalVisibilityChanged += ShowVisibility;
    }

    private void ShowVisibility(bool isVisible) => _isVisible.SetIsOnNoNotify(isVisible);

    protected override void OnDestroy() => DecalEntry?.OnDecalVisibilityChanged -= ShowVisibility;
}
