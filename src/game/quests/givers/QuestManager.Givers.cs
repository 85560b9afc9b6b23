// The signs over characters who have a quest for the player.
public partial class QuestManager
{
    /// <summary>Up to this distance, players don't see the sign over somebody without an interaction.</summary>
    private const float UsualRange = 2;

    private readonly Dictionary<MinimapBlip, UI_QuestGiverIconography> _questGiverIconographys = [];

    /// <summary>Adds the sign for a mark on the map, or removes it.</summary>
    public IEnumerator SetQuestGiverIconography(MinimapBlip blip, bool enable)
    {
        while (!UI_InteractionPrompt.instance.Exists())
            yield return null;
        if (!enable)
            Remove(blip);
        else if (blip.Exists() && BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(BundleIDDefDefines.QUESTGIVERSIGN) is { } sign)
        {
            var hud = UI_InteractionPrompt.instance.SceneObject.Parent;
            SceneObject.InstantiateBundledAsset<SceneObject>(sign.BundleID, hud.OrNull()?.Transform, true, made => Place(made, blip));
        }
    }

    private void Place(SceneObject? made, MinimapBlip blip)
    {
        // The mark may have gone while the sign was loading.
        if (made.OrNull()?.Get<UI_QuestGiverIconography>().OrNull() is not { } sign || !blip.Exists() || !blip.SceneObject.Active)
        {
            made.OrNull()?.Destroy();
            return;
        }
        Remove(blip);
        _questGiverIconographys[blip] = sign;
        if (blip.GetInParents<Interactable>().OrNull() is { } talker)
            sign.Setup(talker.Transform, talker.interactImageOffset, MathF.Sqrt(talker.interactRange), blip.blipType);
        else
        {
            var usual = InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(InteractableDefDefines.INTERACT_DEFAULT);
            sign.Setup(blip.Transform, usual?.interactImageOffset ?? Vector3.Zero, usual?.interactRange ?? UsualRange, blip.blipType);
        }
    }

    private void Remove(MinimapBlip blip)
    {
        if (_questGiverIconographys.Remove(blip, out var sign))
            sign.OrNull()?.SceneObject.Destroy();
    }
}
