/*
 * Tries clothes on in the customization window twice: the first time everything is discarded, the
 * second time the hat is kept. OpenClothes leads from the HUD to the clothes tab, PutOn waits
 * until a piece is really on the creature, and Visit goes to another window and back. EditedLook
 * shows what is being tried on, while the appearance in UserManager and the avatar in the room
 * show what was kept.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Dresses the creature, tries a colour, looks into the shop, and drops all of it. Then puts a hat on and keeps it.</summary>
internal sealed class ClothesTour : Tour
{
    private const string Window = nameof(UI_Window_CreatureCustomization), Hat = "Clothing_StrawHat", Scarf = "Clothing_Scarf";

    internal override int Order => 315;

    internal override IEnumerable<Step> Steps()
    {
        // Filled by the step below when it runs, and compared after the discard to see that the
        // old clothes are back.
        int wornBefore = 0;
        yield return Step.Do("a look at the creature", () => wornBefore = UserManager.Me!.ActiveAvatarAppearance!.clothingItems.Count);
        foreach (var step in OpenClothes())
            yield return step;
        // ClearButton is pressed only when something is worn. A missing look doesn't match either,
        // so the press is skipped then as well.
        if (UI_Stage_Avatar.EditedLook is { clothingItems.Count: > 0 })
            yield return Step.Press($"{Window}/ClearButton");
        yield return Step.Frames(20);
        yield return Step.Picture("clothes");
        // PutOn waits for its own piece, so the scarf is pressed only after the hat is on.
        foreach (var step in PutOn(Hat).Concat(PutOn(Scarf)))
            yield return step;
        yield return Step.Picture("clothes-worn");

        yield return Step.Press($"{Window}/Details/First");
        yield return Step.Frames(20);
        // Pressing a slider presses its middle, which sets it to half.
        yield return Step.Press($"{Window}/Details/Hue/Bar");
        yield return Step.Frames(30);
        yield return Step.Picture("clothes-colour");

        // The type argument names the window to wait for and to close, the texts name the button
        // and the pictures. The first visit gives clothes-dyes and clothes-after-dyes.
        foreach (var step in Visit<UI_Window_EditItem>("DyeButton", "dyes").Concat(Visit<UI_Window_Shop_Clothing>("ShopButton", "shop")))
            yield return step;

        yield return Step.Press($"{Window}/BodyTab");
        yield return Step.Frames(30);
        yield return Step.Press($"{Window}/ToPageCharms");
        yield return Step.Frames(60);
        yield return Step.Picture("charms");
        yield return Step.Press($"{Window}/PawCharms/Second");
        yield return Step.Frames(30);
        yield return Step.Picture("charms-chosen");
        yield return Step.Press($"{Window}/BackButton");
        yield return Step.Frames(30);

        // Leaving with changes brings up a question, and DiscardButton is the answer that drops
        // them.
        yield return Step.Press($"{Window}/CancelButton");
        yield return new("the question", () => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("clothes-keep");
        yield return Step.Press($"{nameof(UI_Window_ApplyCreatureChanges)}/DiscardButton");
        yield return new("the world again", IsInWorld);
        yield return new("the old clothes", () => UserManager.Me!.ActiveAvatarAppearance!.clothingItems.Count == wornBefore);

        foreach (var step in OpenClothes())
            yield return step;
        // After the discard the hat is worn only if it was part of the old clothes, and then
        // nothing needs pressing.
        if (!IsWorn(Hat))
        {
            foreach (var step in PutOn(Hat))
                yield return step;
        }
        yield return Step.Press($"{Window}/DoneButton");
        yield return new("the world again", IsInWorld);
        // A piece counts when its object exists, not just its entry in the list. Without an avatar
        // the result is null, and comparing with true makes that a "not yet".
        yield return new("the hat in the world", static () => Avatar_Local.instance.OrNull()?.AttachedClothingItems
            .Any(static piece => piece.clothingDefComponent.defName == Hat && piece.instanceObject.Exists()) == true);
        yield return Step.Frames(30);
        yield return Step.Picture("clothes-in-the-world");
    }

    private static bool IsInWorld() => !CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists();

    /// <summary>
    /// Tells whether the window can be seen, not whether it exists: Visit counts on the canvas
    /// being off while another window takes its place. A null anywhere on the way gives false.
    /// </summary>
    private static bool IsShown => UI_Window_CreatureCustomization.Current.OrNull()?.canvas.OrNull() is { Enabled: true };

    /// <summary>
    /// Reads the look being edited, not the one that was saved. No look means not worn.
    /// </summary>
    private static bool IsWorn(string thing) =>
        UI_Stage_Avatar.EditedLook?.clothingItems.Exists(worn => worn.ClothingDefComponent?.defName == thing) == true;

    private static IEnumerable<Step> OpenClothes()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/CustomizeButton");
        // Both the window and the look on the stage must be there, since the later steps read the
        // look.
        yield return new("the creature on its stage", () => UI_Stage_Avatar.instance.OrNull()?.CurrentLook is not null
            && CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Press($"{Window}/ClothesTab");
        yield return Step.Frames(60);
    }

    private static IEnumerable<Step> PutOn(string thing)
    {
        yield return Step.Press($"{Window}/{thing}");
        // Checks the edited look first and then the actor on the stage. The order matters: the
        // actor is reached without null checks, and && keeps that from happening before the piece
        // is in the look.
        yield return new($"{thing} on the creature", () => IsWorn(thing) && UI_Stage_Avatar.instance!.CurrentLook!.actor!.AttachedClothingItems
            .Any(piece => piece.clothingDefComponent.defName == thing && piece.instanceObject.Exists()));
        yield return Step.Frames(40);
    }

    /// <summary>Opens a window that takes the place of this one, and comes back.</summary>
    private static IEnumerable<Step> Visit<T>(string button, string what) where T : UI_Window
    {
        yield return Step.Press($"{Window}/{button}");
        yield return new($"the {what}", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true } && !IsShown);
        yield return Step.Frames(60);
        yield return Step.Picture($"clothes-{what}");
        // The path starts with the name of T, such as UI_Window_EditItem/CloseButton, so the class
        // name has to match the window's name in the interface.
        yield return Step.Press($"{typeof(T).Name}/CloseButton");
        // The window being gone isn't enough. The canvas must be on again, the edited look present
        // and the loading blocker away before the next press.
        yield return new("the creature again", static () => !CoreWindowManager.GetWindow<T>().Exists() && IsShown
            && UI_Stage_Avatar.EditedLook is not null && !UI_LoadingBlocker.instance!.IsVisible);
        yield return Step.Frames(40);
        yield return Step.Picture($"clothes-after-{what}");
    }
}
