/*
 * Visits the shops outside the market stalls: two in the port and, for a visitor who is alone,
 * three on the balloon. Steps travels first and only then calls the method for that land, because
 * those methods build their lists at once and look up objects while doing so. Use opens a shop by
 * the name of the thing in the world, and the helpers of ShopsTour choose, buy and leave.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Looks at the fallen stars in the port. Alone, the visitor also buys something in each of the shops on Gale's balloon.</summary>
internal sealed class SideShopsTour : Tour
{
    /// <summary>
    /// Follows the two tours of the port's shops, which have 105 and 106.
    /// </summary>
    internal override int Order => 107;

    /// <summary>
    /// Read anew at each use. The shop's window must exist, so this belongs in steps that play
    /// between opening and leaving it.
    /// </summary>
    private static Canvas Products => CoreWindowManager.GetWindow<UI_Window_IAPShop>()!.canvas!;

    internal override IEnumerable<Step> Steps()
    {
        // The steps look for things in the land, so each land must have loaded before.
        foreach (var step in LandQuestsTour.Travel(LevelDefDefines.MARKETPORT).Append(LandQuestsTour.GoTo("the stars", -12.4f, 15)))
            yield return step;
        // Both lists are built here, when the travel steps have been handed out. Called any
        // earlier, Use would look for the stars and the jar in the wrong land.
        foreach (var step in Stars().Concat(Jar()))
            yield return step;
        if (IsAlone)
        {
            // A loop of its own, so that Balloon is called only after the journey. Joining the two
            // with Concat would call it before.
            foreach (var step in LandQuestsTour.Travel(LevelDefDefines.EMBERCOAST).Append(LandQuestsTour.OnBalloon))
                yield return step;
            foreach (var step in Balloon().Concat(LandQuestsTour.Travel(LevelDefDefines.MARKETPORT)))
                yield return step;
        }
        yield return LandQuestsTour.GoTo("the market", 2.2f, 0.8f);
    }

    /// <summary>
    /// The details open over the shop, and both have a close button. The window's name in the path
    /// picks the upper one, and Leave then closes the shop.
    /// </summary>
    private static IEnumerable<Step> Stars() =>
    [
        .. Use<UI_Window_AstralShop>("FallenStars"),
        Step.Press("PackRow"),
        Opened<UI_Window_AstralShopItemDetails>("a pack"),
        Step.Frames(60),
        Step.Picture("side-pack"),
        Step.Press($"{nameof(UI_Window_AstralShopItemDetails)}/CloseButton"),
        .. ShopsTour.Leave<UI_Window_AstralShop>(),
    ];

    /// <summary>
    /// Also checks that the product canvas is switched off while the details are open, and comes
    /// back when they close.
    /// </summary>
    private static IEnumerable<Step> Jar() =>
    [
        .. Use<UI_Window_IAPShop>("ThanksJar"),
        Step.Press("ProductCard/MoreButton"),
        Opened<UI_Window_IAPDetails>("a product"),
        new("the products hidden", static () => !Products.Enabled),
        Step.Press($"{nameof(UI_Window_IAPDetails)}/CloseButton"),
        new("the products again", static () => Products.Enabled),
        .. ShopsTour.Leave<UI_Window_IAPShop>(),
    ];

    /// <summary>
    /// Goes through three shops with different window types. Each must be left before the next
    /// thing is used, and only the dye is really bought.
    /// </summary>
    private static IEnumerable<Step> Balloon() =>
    [
        .. Use<UI_Window_Shop_SkyMerchant_Furniture>("Parcels"),
        .. ShopsTour.Choose<UI_Window_Shop_SkyMerchant_Furniture>("Furniture_Hammock"),
        .. ShopsTour.Leave<UI_Window_Shop_SkyMerchant_Furniture>(),
        .. Use<UI_Window_Shop_SkyMerchant_Dye>("Colours"),
        .. ShopsTour.Choose<UI_Window_Shop_SkyMerchant_Dye>("Dye_Sky"),
        .. ShopsTour.Buy("Dye_Sky", 1),
        .. ShopsTour.Leave<UI_Window_Shop_SkyMerchant_Dye>(),
        .. Use<UI_Window_Shop_SkyMerchant_Clothing>("Gale"),
        .. ShopsTour.Choose<UI_Window_Shop_SkyMerchant_Clothing>("Clothing_Bubbles"),
        .. ShopsTour.Choose<UI_Window_Shop_SkyMerchant_Clothing>("Wings_Leaf"),
        .. ShopsTour.Leave<UI_Window_Shop_SkyMerchant_Clothing>(),
    ];

    /// <summary>
    /// Goes up to the named thing and opens its shop, ending with a window of the given type open.
    /// </summary>
    private static IEnumerable<Step> Use<T>(string name) where T : UI_Window
    {
        // Found as soon as these steps are enumerated, not when they are played, so the land must
        // be loaded by then.
        var thing = Objects.Find(name)!;
        yield return VisitorLegs.WalkUntil(name, thing.Transform.Position, () => LandQuestsTour.Offers(thing));
        yield return Step.Frames(20);
        // The creature may have slid on, so that the game now offers something else.
        yield return LandQuestsTour.GoUpTo(name);
        yield return Step.Picture($"side-{name}");
        yield return VisitorLegs.Use("the shop", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        // The picture before the opening bears the name of the thing and this one that of the
        // window type, so the two do not overwrite each other.
        yield return Step.Picture($"side-{typeof(T).Name}");
    }

    /// <summary>
    /// A window that is missing and one that is there but not open both keep the step waiting.
    /// </summary>
    private static Step Opened<T>(string what) where T : UI_Window =>
        new(what, static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });
}
