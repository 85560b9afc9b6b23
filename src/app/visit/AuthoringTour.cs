/*
 * Plays a developer's whole round through the authoring tool inside the running game, from the
 * console to a hat that the creature wears. Steps joins smaller iterators in a fixed order. They
 * share the tool's window and its chosen definition, so Fill and Row act on what Choose, Copy or
 * MakeText left chosen. The trials with a character and with two definitions are taken back before
 * the hat is made, because WriteAllAnew waits for a project without changes. The purchase comes
 * after both deliveries.
 */
using Kx.Debug;
using Tamsel.Engine;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>
/// Makes a new hat with the authoring tool, translates its name and puts it into a shop, while a colleague changes the same hat. Then the
/// definitions are delivered, and the player buys the hat and puts it on.
/// </summary>
internal sealed class AuthoringTour : Tour
{
    private const string Hat = "Clothing_TourHat", HatName = "Clothing_TourHat_Name", Model = "Clothing_StrawHat",
        Window = nameof(UI_Window_Definitions);

    internal override int Order => 139;

    /// <summary>
    /// Looked up at each use, and only usable between OpenTool and the press on CloseButton.
    /// Without the window, reading its members would throw.
    /// </summary>
    private static UI_Window_Definitions Tool => CoreWindowManager.GetWindow<UI_Window_Definitions>()!;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in OpenTool().Concat(LogIn()))
            yield return step;

        foreach (var step in DressCharacter().Concat(EditTogether()))
            yield return step;
        // WriteAllAnew reloads everything and ends only when nothing in the project is dirty, so
        // the lasting edits of the tour have to come after it.
        foreach (var step in WriteAllAnew().Concat(MakeText("Tour hat")))
            yield return step;
        // MakeText leaves the new text chosen, so these rows belong to it. A key is the
        // component's name and the language, such as LocalizationDefComponent.fr.
        foreach (var (language, text) in new[] { ("fr", "Chapeau de visite"), ("de", "Rundganghut"), ("es", "Gorro de paseo"),
            ("pt", "Gorro de passeio") })
            yield return Fill($"{nameof(LocalizationDefComponent)}.{language}", text);
        yield return Step.Frames(5);
        yield return Step.Picture("authoring-text");

        foreach (var step in Copy("CraftableItem", Model, Hat))
            yield return step;
        yield return Fill($"{nameof(LocalizedNameDefComponent)}.localizedDefID", HatName);
        // The field takes raw JSON: a list of costs, here 12 of the item 2327.
        yield return Fill($"{nameof(PurchaseableDefComponent)}._cost", """[{"itemDefID":"2327","count":12}]""");
        yield return Step.Press($"{Window}/CompareButton");
        yield return Step.Frames(5);
        yield return Step.Picture("authoring-compare");

        // Both changes must survive: the price of the player, and the rarity of the colleague.
        yield return Step.Do("a colleague at the same hat", static () =>
        {
            using var colleague = new Colleague(ServerFolder);
            // The colleague's change is given as a piece of JSON text and its replacement, so the
            // spelling counts, with the space after the colon. The hat has its rarity from the
            // model, which is why EditTogether must have reverted that one.
            colleague.Change("CraftableItem", Entry(Hat).defID, "\"rarity\": 1", "\"rarity\": 3");
        });
        foreach (var step in Choose("ShopContent", "Clothier_shelf"))
            yield return step;
        // Puts the hat in front of the list by editing its text: with the ID 9, ["5"] becomes
        // ["9","5"]. This relies on a flat list, because every opening bracket is replaced.
        yield return Step.Do("the hat on the shelf", static () => Row($"{nameof(ListDefComponent)}.list").Take(
            Row($"{nameof(ListDefComponent)}.list").Text.Replace("[", $"[\"{Entry(Hat).defID}\",")));
        yield return Step.Press($"{Window}/SendButton");
        // The colleague's rarity in the local data shows that sending also brought in the change
        // from the server. IsBusy alone would not do, as the tool may still be idle just after the
        // press.
        yield return new("the news of the colleague", static () => !Tool.IsBusy && Entry(Hat).DataJSON.Contains("\"rarity\": 3"));
        yield return Step.Frames(20);
        yield return Step.Picture("authoring-joined");
        yield return Step.Press($"{Window}/DeliverButton");
        // The progress text tells the two jobs apart: the next wait looks for "Built", so a
        // "Delivered" left over from this one can't end it.
        yield return new("the delivery", static () => !Tool.IsBusy && PropertyEditor.CurrentStateProgress == "Delivered", 180);
        yield return Step.Picture("authoring-delivered");
        yield return Step.Press($"{Window}/BuildButton");
        yield return new("the second delivery", static () => !Tool.IsBusy && PropertyEditor.CurrentStateProgress == "Built", 180);
        yield return Step.Press($"{Window}/CloseButton");
        yield return new("the world", static () => !CoreWindowManager.GetWindow<UI_Window_Definitions>().Exists());

        foreach (var step in BuyAndWear())
            yield return step;
    }

    private static IEnumerable<Step> OpenTool()
    {
        yield return Step.Do("the console", DebugConsoleWindow.Create);
        yield return new("its popup", static () => DebugConsoleWindow.instance.Exists());
        yield return Step.Frames(20);
        yield return VisitorLegs.Tap(Key.BackQuote);
        yield return new("the console's window", static () => !DebugConsoleWindow.instance!.IsInPopupMode);
        yield return Step.Frames(20);
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("ButtonTab");
        yield return Step.Frames(25);
        yield return Step.Press("Authoring");
        yield return Step.Frames(5);
        yield return Step.Press("Definitions/Button");
        yield return new("the tool", static () => CoreWindowManager.GetWindow<UI_Window_Definitions>().OrNull() is { IsOpen: true });
        // A button of the console opens the tool, so the console may go only once the tool is
        // open.
        yield return Step.Do("no console", static () => DebugConsoleWindow.instance!.SceneObject.Destroy());
    }

    private static IEnumerable<Step> LogIn()
    {
        foreach (var (field, text) in new[] { ("Email", SeedAccounts.Ready),
            ("Password", SeedAccounts.PasswordOf(SeedAccounts.Ready, ServerFolder)) })
        {
            yield return Step.Press($"{Window}/{field}");
            yield return Step.Frames(2);
            yield return Step.Do($"{field} to type into", () => Hand.Type(text));
            yield return Step.Frames(2);
        }
        yield return Step.Picture("authoring-login");
        yield return Step.Press($"{Window}/LogInButton");
        // While the project or the chart is missing, the count is null, and null > 0 is false. So
        // the step waits until the tool is idle and the chart has entries.
        yield return new("all charts", static () => !Tool.IsBusy
            && PropertyEditor.CurrentProject?.GetChart("CraftableItem")?.defEntries.Count > 0, 120);
        yield return Step.Frames(20);
        yield return Step.Picture("authoring");
    }

    /// <summary>Gives a character more clothing in the customization window. Puts the look into its definition, and takes it back.</summary>
    private static IEnumerable<Step> DressCharacter()
    {
        const string editor = nameof(UI_Window_CreatureCustomization), character = "Crumb", clothing = "Clothing_Bedroll";
        foreach (var step in Choose("ActorNPC", character))
            yield return step;
        yield return Step.Press($"{Window}/Open In NPC Editor");
        yield return new("the character", static () => UI_Stage_Avatar.EditedLook is not null
            && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true, IsDesignerMode: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{editor}/ClothesTab");
        yield return Step.Frames(60);
        // The list is sorted in the chosen language, and only its visible part has rows. So the clothing may have none yet.
        yield return Step.Do($"{clothing} to look for", static () => Objects.All<UI_LazyItemList_ClothingInfo>().Single(static list => list.IsOn)
            .SetSearch(CraftableItemChartData.GetDefWithDefName(clothing)!.GetComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled));
        yield return Step.Frames(20);
        yield return Step.Press($"{editor}/{clothing}");
        yield return Step.Frames(60);
        yield return Step.Picture("authoring-character");
        yield return Step.Press($"{editor}/DoneButton");
        yield return new("the tool again", static () => !UI_Window_CreatureCustomization.Current.Exists());
        // A vertical position of 0 is the bottom of the view and 1 is its top, the same scale as
        // in ScrollTo.
        yield return Step.Do("the end of the fields", static () =>
            Tool.SceneObject.GetAllInChildren<ScrollView>().Find(static view => view.SceneObject.Name == "Fields")!.VerticalPosition = 0);
        yield return Step.Frames(20);
        yield return Step.Press($"{Window}/Get Info From NPC Editor");
        yield return Step.Frames(5);
        yield return Step.Picture("authoring-look");
        // The definition refers to clothing by ID, so the JSON is searched for the ID and not for
        // the name. The entry must be dirty too, which shows that the look is an unsaved change.
        yield return new("the new look in the definition", static () => Entry(character) is { IsDirty: true } entry
            && entry.DataJSON.Contains(Entry(clothing).defID));
        yield return Step.Press($"{Window}/RevertButton");
        yield return new("the old look", static () => !Entry(character).IsDirty);
    }

    /// <summary>Changes two definitions with one edit, and takes it back from both.</summary>
    private static IEnumerable<Step> EditTogether()
    {
        const string other = "Clothing_Bedroll", rarity = $"{nameof(RarityDefComponent)}.{nameof(RarityDefComponent.rarity)}";
        foreach (var step in Choose("CraftableItem", Model))
            yield return step;
        // Held during the next Choose, so that its click adds to the selection instead of
        // replacing it. Choose sets the search text directly rather than by typing, so the key
        // doesn't disturb it. It must be let go before the presses that follow.
        yield return Step.Do("the key for several", static () => Hand.Hold(Key.LeftControl));
        foreach (var step in Choose(other))
            yield return step;
        yield return Step.Do("no key", static () => Hand.LetGo(Key.LeftControl));
        yield return Fill(rarity, nameof(Rarity.Legendary));
        yield return Step.Frames(5);
        yield return Step.Picture("authoring-together");
        yield return new("the edit of both", static () => Array.TrueForAll([other, Model], static name => Entry(name) is { IsDirty: true } entry
            && entry.GetComponent<RarityDefComponent>()!.rarity == Rarity.Legendary));
        yield return Step.Press($"{Window}/RevertButton");
        yield return new("both as before", static () => !Entry(other).IsDirty && !Entry(Model).IsDirty);
    }

    /// <summary>Downloads all definitions again, and writes them as this version of the game does. None of them may look different then.</summary>
    private static IEnumerable<Step> WriteAllAnew()
    {
        foreach (string button in new[] { "ReloadButton", "RewriteButton" })
        {
            yield return Step.Press($"{Window}/{button}");
            // The press needs time to take effect. Without these frames, the wait below could find
            // an idle tool before the work has begun.
            yield return Step.Frames(2);
            yield return new($"the end of {button}", static () => !Tool.IsBusy, 120);
        }
        yield return new("no changes", static () => !PropertyEditor.CurrentProject!.IsDirty);
    }

    /// <summary>Makes a new text. While the developer types, the tool shows texts that begin alike.</summary>
    private static IEnumerable<Step> MakeText(string english)
    {
        foreach (var step in Choose("Localization", Model + "_Name"))
            yield return step;
        yield return Step.Press($"{Window}/NewButton");
        yield return Step.Frames(5);
        // "Str" is only a beginning, and the picture of the suggestions is taken after it. The
        // full text then replaces it, without a second picture.
        foreach (string typed in new[] { "Str", english })
        {
            yield return Step.Do($"{typed} in English", () => Row("English").SceneObject.GetInChildren<InputField>()!.Text = typed);
            yield return Step.Frames(5);
            if (typed != english)
                yield return Step.Picture("authoring-suggestions");
        }
        yield return Step.Do($"the name {HatName}", static () =>
            Tool.SceneObject.GetAllInChildren<InputField>().Find(static field => field.SceneObject.Name == "NameField")!.Text = HatName);
        yield return Step.Press($"{Window}/Create");
        // Ends only when the new text is the tool's chosen entry, with its name and its English.
        // The fills for the other languages depend on that choice.
        yield return new("the new text", () => !Tool.IsBusy && Tool.Entry is { DefName: HatName } text
            && text.GetComponent<LocalizationDefComponent>()?.en == english);
    }

    /// <summary>
    /// The tour asks this for clothing and for a character alike, through the first chart both
    /// times. The project must be loaded, and an unknown name throws with that name in the message.
    /// </summary>
    private static PropertyEditor.DefEntry Entry(string name) =>
        PropertyEditor.CurrentProject!.Charts[0].GetDefEntryWithDefName(name)
            ?? throw new InvalidOperationException($"There is no definition {name}.");

    /// <summary>Chooses a definition by searching for its name.</summary>
    private static IEnumerable<Step> Choose(string chart, string name)
    {
        // A row must exist before it can be clicked, so the list scrolls to the chart first and
        // gets a few frames to make its rows.
        yield return Step.Do($"the place of {chart}", () => ScrollTo(chart));
        yield return Step.Frames(5);
        yield return Click<UI_LazyListItem_Chart>($"the chart {chart}", row => row.Data?.name == chart);
        yield return Step.Frames(5);
        foreach (var step in Choose(name))
            yield return step;
    }

    private static IEnumerable<Step> Choose(string name)
    {
        yield return Step.Do($"{name} to look for", () =>
            Tool.SceneObject.GetAllInChildren<InputField>().Find(static field => field.SceneObject.Name == "Search")!.Text = name);
        var click = Click<UI_LazyListItem_Definition>(name, row => row.Data?.DefName == name);
        // The press alone doesn't end the step, because "&& false" turns its success into "not
        // yet". One check presses the row, and a later one finds the name in Tool.Entry and ends
        // the step. If the definition is chosen already, nothing is pressed.
        yield return click with { Done = () => Tool.Entry?.DefName == name || click.Done() && false };
        yield return Step.Frames(5);
    }

    /// <summary>
    /// The condition of this step does the pressing. It stays false while no row fits or the press
    /// fails, so it also works for rows that appear some frames later.
    /// </summary>
    private static Step Click<T>(string what, Func<T, bool> fits) where T : class, IComponent => new(what, () =>
    {
        return Tool.SceneObject.GetAllInChildren<T>().Find(row => fits(row)).OrNull() is { } row && Hand.Press(row.SceneObject);
    });

    /// <summary>Only the visible part of a list has rows.</summary>
    private static void ScrollTo(string chart)
    {
        var list = Tool.SceneObject.GetInChildren<UI_LazyItemList_Charts>()!;
        // Maps the index to a range from 1 at the top to 0 at the bottom: of 11 charts, the one at
        // index 5 gives 1 - 5 / 10 = 0.5. The f makes the division a fraction; with integers it
        // would be cut to 0.
        list.ScrollRect!.VerticalPosition = 1 - list.DataItems.FindIndex(row => row.name == chart) / (list.DataItems.Count - 1f);
    }

    private static IEnumerable<Step> Copy(string chart, string from, string name)
    {
        foreach (var step in Choose(chart, from))
            yield return step;
        yield return Step.Press($"{Window}/CopyButton");
        // The tool names a copy after its model, here Clothing_StrawHat_New. The new name may be
        // given only once that entry exists.
        yield return new("the copy", () => !Tool.IsBusy
            && PropertyEditor.CurrentProject!.GetChart(chart)!.GetDefEntryWithDefName(from + "_New") is not null);
        yield return Step.Frames(5);
        yield return Step.Do($"the name {name}", () => Tool.EndEdit_Name(name));
    }

    private static DefinitionFieldRow Row(string key) => Tool.SceneObject.GetAllInChildren<DefinitionFieldRow>().Find(row => row.Key == key).OrNull()
        ?? throw new InvalidOperationException($"The tool shows no field {key}.");

    /// <summary>
    /// The row is looked up when the step runs and not when it is made, so it belongs to the
    /// definition that is chosen by then.
    /// </summary>
    private static Step Fill(string key, string text) => Step.Do($"{text} in {key}", () => Row(key).Take(text));

    private static IEnumerable<Step> BuyAndWear()
    {
        yield return Step.Do("the shop", static () => UI_Window_Shop_Clothing.OpenWindow(null));
        yield return new("the clothes", static () => CoreWindowManager.GetWindow<UI_Window_Shop_Clothing>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        foreach (var step in ShopsTour.Choose<UI_Window_Shop_Clothing>(Hat).Concat(ShopsTour.Buy(Hat, 1))
            .Concat(ShopsTour.Leave<UI_Window_Shop_Clothing>()))
            yield return step;

        const string inventory = nameof(UI_Window_Inventory);
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the inventory", static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/TabClothing");
        yield return Step.Frames(30);
        // The cell is found by the definition's name and pressed within the condition, so the step
        // goes on trying until the bought hat shows up in the bag.
        yield return new("the hat in the bag", static () => CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_ItemInventory>().Find(static cell => cell.Data?.Def?.defName == Hat).OrNull() is { } cell
                && Hand.Press(cell.SceneObject));
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/PutOnButton");
        yield return Step.Frames(30);
        yield return Step.Press($"{inventory}/CloseButton");
        // Asks for a creature that is fully built and wears the hat, so the picture doesn't show
        // it half finished.
        yield return new("the hat on the creature", static () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built } creature
            && creature.AttachedClothingItems.Any(static worn => worn.clothingDefComponent.defName == Hat));
        yield return Step.Frames(30);
        yield return Step.Picture("authoring-worn");
    }
}
