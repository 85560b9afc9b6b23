/*
 * Drives the star shop through a purchase that first fails for want of star fragments, then
 * through the store, and then through the same purchase with success. Steps yields the steps one
 * by one, and what it checks is the player's purse: 20 fragments more after the payment, and 12
 * more than at first once the dyes are paid. The local variable that holds the first balance ties
 * these checks together, so it must be read before the payment. ChooseGlow and ClosePopup are each
 * run twice and need the shop window to be open.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Can't pay for glowing dyes, gets star fragments on the store page, and buys the dyes with them.</summary>
internal sealed class StarShopTour : Tour
{
    private const string Glow = "Pack_Glow", CreatureTab = "1_StarShop_Creature";

    private static readonly HttpClient _browser = new();

    internal override int Order => 45;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press("AstralShopButton");
        yield return Opened<UI_Window_AstralShop_v2>("the star shop");
        yield return Step.Frames(60);
        yield return Step.Picture("star-shop");
        yield return Step.Press(CreatureTab);
        foreach (var step in ChooseGlow())
            yield return step;

        yield return Step.Press("BuyButton");
        // The shop opens this question only if the purse can't cover the dyes. They cost 8, so the
        // player must come here with fewer fragments than that.
        yield return Opened<UI_Window_YesNoPopup>("the news that fragments are missing");
        yield return Step.Frames(20);
        yield return Step.Picture("star-shop-short");
        // The window's name is part of the path, because the purchase confirmation further down
        // has a YesButton too.
        yield return Step.Press("UI_Window_YesNoPopup/YesButton");
        // An active product card isn't enough: the details of the dyes must be gone too before a
        // card is pressed.
        yield return new("the products", static () => Objects.All<UI_IAPShopItem>().Any(static card => card.SceneObject.Active)
            && !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists());
        yield return Step.Frames(30);
        yield return Step.Picture("store-products");
        yield return Step.Press("ProductCard/MoreButton");
        yield return Opened<UI_Window_IAPDetails>("a product");
        yield return Step.Frames(20);
        yield return Step.Picture("store-product");
        // Declared outside the lambda because three steps share it: one fills it when it is run,
        // and two later ones compare the purse with it.
        int before = 0;
        yield return Step.Do("a look into the purse", () => before = UserManager.Me!.StarFragments);
        yield return Step.Press("ToPageButton");
        yield return new("the store page", static () => Browser.LastAddress?.Contains("/pay/") == true);
        // Nobody waits for the reply here. The next step notices the payment by its effect on the
        // purse.
        yield return Step.Do("the button on the page", static () => _browser.PostAsync(Browser.LastAddress, null).FireAndForget());
        // The match is exact. With 3 fragments before, the purse must show 23 here, and 15 after
        // the dyes are paid.
        yield return new("the star fragments", () => UserManager.Me!.StarFragments == before + 20);
        foreach (var step in ClosePopup("store-gift"))
            yield return step;
        yield return new("the shop alone", static () => !CoreWindowManager.GetWindow<UI_Window_IAPLoadingWebApp>().Exists());

        // The store products took the place of the creature tab, so it is chosen again before the
        // dyes are looked for.
        yield return Step.Press(CreatureTab);
        foreach (var step in ChooseGlow())
            yield return step;
        yield return Step.Press("BuyButton");
        yield return Opened<UI_Window_AstralShopPurchaseConfirmation>("the question");
        yield return Step.Frames(20);
        yield return Step.Press("UI_Window_AstralShopPurchaseConfirmation/YesButton");
        foreach (var step in ClosePopup("star-shop-bought"))
            yield return step;
        yield return new("the dyes paid", () => UserManager.Me!.StarFragments == before + 12);
        yield return Step.Press("UI_Window_AstralShop_v2/CloseButton");
        yield return new("the world again", static () => !CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().Exists());
        yield return Step.Frames(20);
    }

    /// <summary>
    /// A window that is missing counts as not open, and so does one that exists but hasn't finished
    /// opening.
    /// </summary>
    private static Step Opened<T>(string what) where T : UI_Window =>
        new(what, static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });

    private static IEnumerable<Step> ChooseGlow()
    {
        // Looks the row up afresh on each call, so no step holds on to an old one. Rows without
        // data are passed over, but the shop window itself must exist.
        static UI_LazyListItem_AstralShop_v2? Find() => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_AstralShop_v2>().Find(static row => row.Data?.defName == Glow);
        yield return new("the glowing dyes", static () => Find().Exists());
        yield return Step.Do("a click on them", static () => Find()!.Button!.Click());
        yield return Opened<UI_Window_AstralShopItemDetails>("their details");
        yield return Step.Frames(40);
        yield return Step.Picture("star-shop-pack");
    }

    /// <summary>
    /// Waits until the popup is gone, not just clicked. Otherwise the next press could come too
    /// early, and the second call could take the first popup for its own.
    /// </summary>
    private static IEnumerable<Step> ClosePopup(string picture)
    {
        yield return Opened<UI_Window_ItemPopup>("the news");
        yield return Step.Frames(30);
        yield return Step.Picture(picture);
        yield return Step.Do("the popup closed", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.BtnClicked_A());
        yield return new("the shop again", static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        yield return Step.Frames(20);
    }
}
