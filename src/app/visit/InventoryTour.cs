using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>What the player owns.</summary>
internal sealed class InventoryTour : Tour
{
    internal override int Order => 300;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the inventory", () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/ItemCell");
        yield return Step.Frames(60);
        yield return Step.Picture("inventory");
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/CloseButton");
        yield return Step.Frames(30);
    }
}
