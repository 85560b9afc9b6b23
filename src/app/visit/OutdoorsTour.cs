using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Travels by the world map, and digs in Fernhollow.</summary>
internal sealed class OutdoorsTour : Tour
{
    private static readonly Vector3 _digSpot = new(-6.4f, 0, -36.6f);

    /// <summary>This tour comes after the one through all lands.</summary>
    internal override int Order => 111;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in Travel("Fernhollow", LevelDefDefines.FERNHOLLOW))
            yield return step;
        foreach (var step in Dig())
            yield return step;
        foreach (var step in Travel("MarketPort", LevelDefDefines.MARKETPORT))
            yield return step;
    }

    /// <summary>Opens the world map, looks at a land and goes there.</summary>
    private static IEnumerable<Step> Travel(string land, string levelDefId)
    {
        bool asks = RoomManager.instance!.CurrentLevelDef is { levelType: ELevelType.SOCIAL_EXPANSE };
        yield return Step.Press($"{nameof(UI_Window_HUD)}/WorldMapButton");
        yield return new("the world map", static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture($"world-{land}");
        yield return Step.Press($"Sheet/{land}");
        yield return Step.Frames(50);
        yield return Step.Picture($"land-{land}");
        yield return Step.Press($"Sheet/{land}");
        if (asks)
            yield return Step.Press("YesButton");
        yield return LandsTour.At(land, levelDefId);
    }

    private static IEnumerable<Step> Dig()
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the path", new(-1.6f, 0, -38), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the loose earth", _digSpot + new Vector3(1.5f, 0, -0.6f));
        yield return new("the offer to dig", static () =>
            InteractionManager.instance!.PrimaryInteractable.OrNull() is { isSocialExpanseDigSpot: true });
        yield return Step.Do("the key", () =>
        {
            before = CountIngredients();
            Hand.Hold(Key.E);
        });
        yield return new("the camera beside the creature", static () => !PlayerCamera.instance!.CachedCameraSystem!.Enabled);
        yield return Step.Frames(40);
        yield return Step.Picture("digging");
        yield return new("what was buried", () => CountIngredients() > before);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        yield return new("the camera behind the creature", static () => PlayerCamera.instance!.CachedCameraSystem!.Enabled);
        yield return Step.Picture("dug");
    }

    private static int CountIngredients() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Ingredient)
        .Sum(static item => item.GetComponent<QuantityItemComponent>()?.value ?? 0);
}
