using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>What the player owns.</summary>
internal sealed class InventoryTour : Tour
{
    internal override int Order => 300;

    internal override IEnumerable<Step> Steps()
    {
        const string inventory = nameof(UI_Window_Inventory);
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the inventory", () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/TabClothing");
        yield return Step.Frames(30);
        yield return Step.Press($"{inventory}/Clothing/ItemCell");
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/PutOnButton");
        yield return Step.Frames(30);
        yield return Step.Picture("inventory");
        yield return Step.Press($"{inventory}/CloseButton");
        yield return new("clothes on the creature", () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built, AttachedClothingItems.Count: > 0 });
        yield return Step.Frames(30);
        yield return Step.Picture("dressed");
    }
}
