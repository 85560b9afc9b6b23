/*
 * Works the definition editor's window inside the whole game, by pressing, searching and choosing
 * rows, and compares what it shows with PropertyEditor and the game's server. OpenTool comes first
 * in each test: it enters the world, opens the window and logs in. Choose then picks a definition
 * by its name, and Find reaches the rows and fields that the window has at that moment. Code that
 * touches the server's parts goes through OnServer where it changes them.
 */
using Tamsel.Builder;
using Tamsel.Server;

namespace Tamsel.Authoring.Tests;

/// <summary>The tool's window, which needs the whole game.</summary>
public class ToolWindowTests : WorldTest
{
    protected override ServerOptions Adjust(ServerOptions options) =>
        options with { DefinitionFiles = static () => new DefinitionFiles(), IsForDevelopers = true };

    /// <summary>
    /// Looked up at each use. Until the window is there it gives null, which is why OpenTool asks
    /// through OrNull.
    /// </summary>
    private static UI_Window_Definitions Tool => CoreWindowManager.GetWindow<UI_Window_Definitions>()!;

    private void OpenTool()
    {
        Arrive();
        UI_Window_Definitions.OpenWindow();
        Until(static () => Tool.OrNull() is { IsOpen: true }, what: "the tool");
        LogIn();
    }

    private void LogIn()
    {
        Lathwork.login(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
        // The form has to be gone, the tool idle and the project loaded. With fewer conditions a
        // test could press a button while definitions are still on their way.
        Until(static () => !Tool.SceneObject.FindBelow("Login")!.ActiveSelf && !Tool.IsBusy && PropertyEditor.CurrentProject is { IsLoaded: true },
            60, "the definitions");
    }

    [Fact]
    public void Developers_can_log_in_again_when_their_login_ends_while_the_tool_is_open()
    {
        OpenTool();
        string token = Lathwork.AuthToken;
        // Ends the login on the server only. The game still holds the token and learns of it when
        // the delivery is refused, at which point the open window has to show its form again.
        OnServer(() => Part<Tokens>().End(token));
        Press("UI_Window_Definitions/DeliverButton");
        Until(static () => Tool.SceneObject.FindBelow("Login")!.ActiveSelf, what: "the form");
        LogIn();
    }

    [Fact]
    public void The_game_of_an_author_knows_at_once_what_was_delivered()
    {
        OpenTool();
        var before = Part<WorldFacts>().CodeBreakers;
        string scores = before.Values.Single().ScoreUserVarDefId;
        OnServer(() =>
        {
            var player = Part<Players>().Find(NetworkManager.UUID!)!;
            Part<UserVars>().Set(player, scores, 100);
            // The first two levels have changed their places since.
            var item = Part<Tamsel.Server.Items>().FindByDef(player.Uuid, ItemType.UserVar, scores)!;
            var levels = item.Components["Entries"]!.AsArray();
            // Taking the first entry out and putting it in at 1 swaps the first two: a, b, c
            // becomes b, a, c. The item is then saved with the changed order.
            var first = levels[0];
            levels.RemoveAt(0);
            levels.Insert(1, first);
            Part<Tamsel.Server.Items>().Save(item);
        });
        Press("UI_Window_Definitions/DeliverButton");
        // A delivery puts a new object in place of the old facts, so comparing references is
        // enough to notice it.
        Until(() => Part<WorldFacts>().CodeBreakers != before && !Tool.IsBusy, 60, "the delivery");
        // The player has to hold the very object that the world holds; an equal copy could be left
        // behind by the next delivery.
        Assert.Same(Part<WorldFacts>().CodeBreakers, OnServer(() => Part<Players>().Find(NetworkManager.UUID!)!.Content.CodeBreakers));
        Until(() => UserManager.Me!.GetUserVar(scores)!.GetValueOrDefault(1) == 100, what: "the score at the level's new place");
    }

    private static InputField Search => Find<InputField>(static input => input.SceneObject.Name == "Search")!;

    private static T? Find<T>(Predicate<T> fits) where T : class, IComponent => Tool.SceneObject.GetAllInChildren<T>().Find(fits);

    /// <summary>
    /// Compares the whole name, since a search for \"Clothing_StrawHat\" can also bring up
    /// \"Clothing_StrawHat_Name\". The row may not exist before the search, so it is awaited and
    /// only then clicked.
    /// </summary>
    private void Choose(string name)
    {
        Search.Text = name;
        Until(() => Find<UI_LazyListItem_Definition>(row => row.Data?.DefName == name).Exists(), what: name);
        Find<UI_LazyListItem_Definition>(row => row.Data?.DefName == name)!.ClickItem();
        Frames();
    }

    [Fact]
    public void A_search_leaves_the_form_for_a_new_text_open()
    {
        OpenTool();
        Choose("Clothing_StrawHat_Name");
        Press("UI_Window_Definitions/NewButton");
        var english = Find<DefinitionFieldRow>(static field => field.Key == "English")!;
        // Changes the search without choosing a row. The field found before is asked again
        // afterwards, so a form that was merely rebuilt would fail too.
        Search.Text = "Clothing_Straw";
        Run(1);
        Assert.True(english.Exists());
    }

    [Fact]
    public void Fields_show_while_they_have_an_effect_and_take_only_definitions_of_the_right_kind()
    {
        OpenTool();
        Choose("Clothing_StrawHat");
        Assert.Null(Row("PurchaseableDefComponent._yields"));
        // The yields matter only without the default one, so their row appears once this is false.
        // The revert below drops the edit before the next choice.
        Row("PurchaseableDefComponent._defaultYield")!.Take("false");
        Assert.NotNull(Row("PurchaseableDefComponent._yields"));
        Press("UI_Window_Definitions/RevertButton");

        Choose("Class00_RedFox");
        var look = Row("ActorClassDefComponent.avatarLookDefId")!;
        string before = look.Text;
        // The hat is a definition, but of another template than this field takes. The field goes
        // back to its former text and the reason appears in the tool's progress line.
        look.Take("Clothing_StrawHat");
        Assert.Equal(before, look.Text);
        Assert.Contains("not from AvatarLookTemplate", PropertyEditor.CurrentStateProgress);

        static DefinitionFieldRow? Row(string key) => Find<DefinitionFieldRow>(row => row.Key == key);
    }

    [Fact]
    public void Definitions_that_are_chosen_together_get_the_same_edits()
    {
        string[] names = ["Clothing_StrawHat", "Clothing_Bedroll"];
        OpenTool();
        // Chosen without Control, the hat replaces this text in the selection. If the text stayed,
        // it could show up among the changed definitions below.
        Choose("Clothing_StrawHat_Name");
        Choose(names[0]);
        Hand.Hold(Key.LeftControl);
        Choose(names[1]);
        Hand.LetGo(Key.LeftControl);
        Take($"{nameof(RarityDefComponent)}.{nameof(RarityDefComponent.rarity)}", static _ => "Legendary");
        Assert.Equal(names.Order(), Changed().Select(static entry => entry.DefName).Order());
        Assert.All(Changed(), static entry => Assert.Equal(Rarity.Legendary, entry.GetComponent<RarityDefComponent>()!.rarity));
        Press("UI_Window_Definitions/RevertButton");
        Assert.Empty(Changed());

        // Each keeps its own lists.
        Take($"{nameof(PurchaseableDefComponent)}._cost", static price => price.Replace("8", "9"));
        Assert.Equal(names[1], Assert.Single(Changed()).DefName);

        // Collects the dirty entries anew at each call, from the first chart only.
        static List<PropertyEditor.DefEntry> Changed() =>
            [.. PropertyEditor.CurrentProject!.Charts[0].defEntries.Where(static entry => entry.IsDirty)];

        static void Take(string key, Func<string, string> edit)
        {
            var row = Find<DefinitionFieldRow>(field => field.Key == key)!;
            row.Take(edit(row.Text));
        }
    }
}
