/*
 * Answers the client's requests to start, cancel and finish an action on a world object. Start and
 * cancel are simply confirmed. Finish works out what the object yields, adds it to the player's
 * items, reports the object's new state and schedules its return.
 */
using Kx.Waiters;

namespace Server.Fake;

/// <summary>Lets the player gather what grows and lies in a level.</summary>
[MessageRouteHandler]
public static class InteractionHandler
{
    [FakeMessageRoute(XtCmd.WorldObjectActionStart)]
    public static void HandleStart(WorldObjectRequest request) =>
        FakeServer.Send(XtCmd.WorldObjectActionStart, new WorldObjectActionStartMessage(request.ObjectId, UserManager.Me!.UUID));

    [FakeMessageRoute(XtCmd.WorldObjectActionCancel)]
    public static void HandleCancel(WorldObjectRequest request) =>
        FakeServer.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(request.ObjectId));

    /// <summary>Things from which nothing can be gathered stay as they are.</summary>
    [FakeMessageRoute(XtCmd.WorldObjectActionFinish)]
    public static void HandleFinish(WorldObjectRequest request)
    {
        if (QuestManager.GetWorldObject(request.ObjectId).OrNull() is not { } thing)
            return;
        var used = thing.Get<Interactable>().OrNull();
        // The harvest point named by the definition comes first. Only without one does a craft
        // ingredient yield itself, through FindsOf.
        var harvest = HarvestPointChartData.GetDefComponentWithDefID<HarvestPointDefComponent>(used.OrNull()?.interactableDef?.harvestPointRef)
            ?? (used is Prototype.CraftIngredient ingredient ? FindsOf(ingredient) : null);
        // Both conditions are needed: a thing with a harvest but another actor type gives nothing
        // and is reported as Active.
        bool isGathered = harvest is not null && thing.actorType == NetworkedObjectInfo.EActorType.harvestItem;
        if (isGathered)
            Give(harvest!);
        FakeServer.Send(XtCmd.WorldObjectActionFinish, new WorldObjectActionFinishMessage(
            request.ObjectId, (int)thing.actorType, isGathered ? InteractableState.Snooze : InteractableState.Active));
        // The object may be gone when the wait ends, so it is checked again before Respawn.
        if (isGathered)
            WaitController.DoAfterWait(harvest!.recoverySeconds, () => used.OrNull()?.Respawn()).SetID(thing);
    }

    /// <summary>
    /// Stands for a harvest of exactly one piece of the ingredient, in the form that Give reads.
    /// </summary>
    private static HarvestPointDefComponent FindsOf(Prototype.CraftIngredient ingredient) => new()
    {
        craftableItemRefArray = new([ingredient.DefId]), minimumCraftableItemsPerHarvest = [1], maximumCraftableItemsPerHarvest = [1],
        percentChance = [100],
    };

    private static void Give(HarvestPointDefComponent harvest)
    {
        foreach (string found in harvest.craftableItemRefArray.DefIDs)
        {
            harvest.GetMinAndMaxAndPercent(found, out int least, out int most, out int percent);
            // With least 2 and most 5 this calls Rng.Range(2, 6). If most is below least, as with
            // 3 and 1, it becomes Rng.Range(3, 4), so the range is never empty.
            int count = Rng.Range(least, Math.Max(least, most) + 1);
            // Each find is rolled separately. One that the player doesn't own yet is skipped,
            // since only an existing item is raised.
            if (Rng.Range(0, 100) >= percent || count == 0 || UserManager.Me!.Inventory.GetItemByDefId(found) is not { } owned)
                continue;
            // The new quantity is set on a second item built from JSON, and the owned item takes
            // it over as an update from the server.
            var more = new Item(owned.ToJson());
            more.GetComponent<QuantityItemComponent>()?.value += count;
            owned.UpdateFromServer(more);
        }
    }
}
