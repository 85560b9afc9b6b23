/// <summary>Finds clothes and furniture in a photo that the season's challenges ask for.</summary>
internal static class PhotoChallenges
{
    /// <summary>Clothes count for a photo up to this distance.</summary>
    private const float ItemsSeenWithin = 20;

    /// <returns>The ids of their definitions.</returns>
    internal static List<string> ItemsInView(Camera camera)
    {
        // A set, because several challenges may ask for the same id, and each piece of furniture
        // below is looked up in it.
        var wanted = WantedItems().ToHashSet();
        if (wanted.Count == 0)
            return [];
        // Each wanted id enters here at most once, whether the player or somebody else wears it.
        var seen = wanted.Where(id => Avatar_Local.instance.OrNull()?.HasVisibleClothingItem(id, camera, ItemsSeenWithin) == true
            || ActorBase.DoesAnyVisibleNetworkAvatarHaveClothingItem(id, camera, ItemsSeenWithin)).ToList();
        foreach (var thing in SanctuaryController.instance.OrNull()?.sanctuaryObjectsInScene ?? [])
        {
            if (thing.OrNull()?.item?.defID is not { } id || !wanted.Contains(id))
                continue;
            // Furniture without either collider is never counted. Unlike clothes, it gets no
            // distance limit here, and two wanted chairs of one kind in view add their id twice.
            Collider? shape = thing.meshCollider.Exists() ? thing.meshCollider : thing.touchCollider;
            if (shape.Exists() && camera.Sees(shape.Bounds))
                seen.Add(id);
        }
        return seen;
    }

    /// <summary>
    /// Empty without a season pass. The filter drops challenges without a definition, so the later
    /// "def!" can't meet null.
    /// </summary>
    private static IEnumerable<string> WantedItems() => (SeasonPassManager.instance.OrFail().SeasonPass?.AvailableChallenges ?? [])
        .Select(static challenge => CraftableItemChartData.GetDefWithDefID(challenge.DefId)?.GetComponent<SeasonPassChallengeDefComponent>())
        .Where(static def => def is not null && def.actions.Exists(static action => action.action == nameof(AchievementActionType.SelfieShot)))
        .SelectMany(static def => def!.defs);
}
