using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks to Quince's stall behind the clock tower, listens to the talk and buys a lock pick.</summary>
internal static class QuinceVisit
{
    private const string Lockpick = "Currency_Lockpick";

    private static readonly Vector3 _place = new(8.4f, 0, 18.4f);

    /// <summary>Begins and ends at the stone gate of the port.</summary>
    internal static IEnumerable<Step> Steps()
    {
        foreach (var step in LandsTour.Run("the back of the clock tower", "7.2 17.4"))
            yield return step;
        // There is a small door on the way, where one can knock too.
        yield return VisitorLegs.WalkUntil("Quince", _place,
            static () => InteractionManager.instance!.PrimaryInteractable is Interaction { Name: "Quince" });
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
        yield return new("the shop", static () => CoreWindowManager.GetWindow<UI_Window_Shop_BlackMarket>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        foreach (var step in ShopsTour.Choose<UI_Window_Shop_BlackMarket>(Lockpick).Concat(ShopsTour.Buy(Lockpick, 1))
            .Concat(ShopsTour.Leave<UI_Window_Shop_BlackMarket>()))
            yield return step;
        yield return VisitorTalk.Listen();
        foreach (var step in LandsTour.Run("the gate", "3 17.6  0.5 16.5"))
            yield return step;
    }
}
