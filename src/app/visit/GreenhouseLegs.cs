/*
 * Leads the visitor over the bridge into the greenhouse, plants a seed in the beds and leads back
 * out. HomeTour runs these steps while the visitor is at home and outside the house, and lends its
 * Arrived step for the wait after each door. The first step waits until the greenhouse has both
 * its exterior and its interior, because the later steps read them without a check.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plants a seed in the greenhouse beside the visitor's home.</summary>
internal static class GreenhouseLegs
{
    private const string Window = nameof(UI_Window_SanctuaryGreenhouse);

    /// <summary>Visitors may reach the first place a little to the side. Without the second one, they would then walk past the bridge.</summary>
    private static readonly Vector3 _bridge = new(33, 0, -4.4f), _onBridge = new(42, 0, -4.4f);

    private static SanctuaryGreenHouse House => SanctuaryGreenHouse.instance!;

    /// <summary>
    /// Looked up anew at each read. It needs an interior that has a planter among its camera
    /// interactables.
    /// </summary>
    private static SanctuaryGreenHouseCameraInteractable Beds =>
        House.interior!.cameraInteractables.Find(static place => place.cameraType == SanctuaryGreenHouseBox.EType.Planter)!;

    internal static IEnumerable<Step> Steps()
    {
        yield return new("the greenhouse", static () =>
            SanctuaryGreenHouse.instance.OrNull() is { } house && house.exterior.Exists() && house.interior.Exists());
        yield return VisitorLegs.WalkTo("the bridge", _bridge, Key.LeftShift);
        yield return VisitorLegs.WalkTo("the middle of the bridge", _onBridge, Key.LeftShift);
        // The argument is read when the iterator gets here, so the caller must finish the first
        // step before asking for this one.
        yield return VisitorLegs.WalkTo("the greenhouse", House.exterior!.spawn.Position, Key.LeftShift);
        yield return VisitorLegs.WalkUntil("into the greenhouse", House.exterior.enterVolumes[0].Position, static () => House.insideGreenhouse);
        yield return HomeTour.Arrived();
        yield return VisitorLegs.WalkTo("the beds", Beds.Transform.Position);
        yield return VisitorLegs.Use("the seeds", static () =>
            CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Press($"{Window}/Marker");
        yield return Step.Frames(20);
        yield return Step.Press($"{Window}/SeedCell");
        yield return Step.Frames(10);
        yield return Step.Picture("greenhouse");
        yield return Step.Press($"{Window}/PrimaryButton");
        // The press alone does not show that the seed is in the bed. A bed that can be watered
        // does.
        yield return new("a plant", static () => House.interior!.CanWater());
        yield return Step.Press($"{Window}/CloseButton");
        yield return new("the view of the greenhouse", static () => !CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().Exists());
        yield return Step.Frames(20);
        yield return Step.Picture("greenhouse-plant");
        // The aim below lies beyond the door, so the visitor does not stop short of it. With the
        // spawn at x 10 and the door at x 12, it is x 16.
        var (door, inside) = (House.interior!.exitVolumes[0].Position, House.interior.spawn.Position);
        yield return VisitorLegs.WalkUntil("out of the greenhouse", door + (door - inside) * 2, static () => !House.insideGreenhouse);
        yield return HomeTour.Arrived();
    }
}
