/*
 * Gathers berries in the wood, then walks to the beach and opens the tin. Both halves compare a
 * count with one taken just before, so they show a gain whatever the player already owned. Gather
 * brings its own walk and lets go of the key it holds, so other code can run it too.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Gathers berries, and opens a tin on the beach.</summary>
internal sealed class HarvestTour : Tour
{
    internal override int Order => 50;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in Gather())
            yield return step;

        var tin = Objects.Find("BiscuitTin")!.Get<NetworkedObjectInfo>()!;
        yield return VisitorLegs.WalkTo("the way back", new Vector3(-4, 0, -10), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the tin", new Vector3(1.6f, 0, -21.6f));
        // Something else near the tin could be offered first, and the next step would then use
        // that.
        yield return new("the offer to open it", () => InteractionManager.instance!.PrimaryInteractable.OrNull()?.SceneObject == tin.SceneObject);
        int likes = UserManager.Me!.Likes;
        yield return VisitorLegs.Use("what is inside", () => tin.State == 1 && UserManager.Me!.Likes > likes);
        yield return Step.Frames(40);
        yield return Step.Picture("tin");
    }

    internal static IEnumerable<Step> Gather()
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the wood", new Vector3(-5, 0, -8), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the berries", new Vector3(-8.2f, 0, -2.2f));
        yield return new("the offer to gather", () => InteractionManager.instance!.PrimaryInteractable.Exists());
        yield return Step.Frames(30);
        yield return Step.Picture("offer");
        // Counting in the same step as the press leaves no gap in which the number could change.
        // The key stays down until the berries are there.
        yield return Step.Do("the key", () =>
        {
            before = Count();
            Hand.Hold(Key.E);
        });
        yield return Step.Frames(20);
        yield return Step.Picture("gathering");
        yield return new("berries", () => Count() > before);
        yield return Step.Frames(12);
        yield return Step.Picture("gathered");
        yield return Step.Do("the key let go", () => Hand.LetGo(Key.E));
    }

    /// <summary>
    /// Adds up all stacks of berries, so stacks of 3 and 4 give 7. An item without a quantity
    /// counts as 0.
    /// </summary>
    private static int Count() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Ingredient)
        .Where(static item => item.defID == CraftableItemDefDefines.INGREDIENT_BERRIES)
        .Sum(static item => item.GetComponent<QuantityItemComponent>()?.value ?? 0);
}
