/// <summary>Marks what can be gathered for a quest on the maps. While this is active, the marks of these places look different.</summary>
public class SwapHarvestPointBlips : BehaviourBase
{
    [ChartDef("Interactable")] public List<string> interactableDefIds = [];

    private readonly List<MinimapBlip> _blips = [];

    protected override void OnEnable() => SwapToMainQuestBlips();

    protected override void OnDisable() => SwapToNormalBlips();

    [Callable] public void SwapToMainQuestBlips() => Swap(EBlipType.HarvestPoint, EBlipType.QuestHarvestPoint);

    [Callable] public void SwapToNormalBlips() => Swap(EBlipType.QuestHarvestPoint, EBlipType.HarvestPoint);

    /// <summary>Also finds places that the player has just emptied. They come back while the quest goes on.</summary>
    public void FindHarvestPointBlips() => _blips.AddRange(Objects.All<Interactable>(inactive: true)
        .Where(place => interactableDefIds.Contains(place.interactableDefId))
        .Select(static place => place.GetInChildren<MinimapBlip>(inactive: true)).OfType<MinimapBlip>());

    private void Swap(EBlipType from, EBlipType to)
    {
        if (_blips.Count == 0)
            FindHarvestPointBlips();
        foreach (var blip in _blips.Where(blip => blip.Exists() && blip.blipType == from))
            blip.ChangeType(to);
    }
}
