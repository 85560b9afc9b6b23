/*
 * Combines sketches into riddles, both by direct requests to the server and through the window
 * with the bubble, and buys the things that solved riddles unlock. GiveSketches puts sketches into
 * the player's inventory on the server and waits until the client has them, which must come before
 * Choose can find their rows. Combine skips the window and returns the server's answer. A separate
 * test follows the sign that opens for a riddle and counts its callbacks.
 */
using Tamsel.Server;
using Status = InspirationCombineResponse.Status;

namespace Tamsel.Items.Tests;

/// <summary>Sketches and the riddles that they solve.</summary>
public class InspirationTests : ItemsTest
{
    private const string Hat = "50122", Steam = "50127", Gull = "50120", KettleRiddle = "50140", KettleHat = "50304";

    private static UI_Window_Inspirations Window => CoreWindowManager.GetWindow<UI_Window_Inspirations>()!;
    private static bool CanCombine => Window.SceneObject.FindBelow("CombineButton")!.Get<KxButton>()!.Interactable;

    /// <summary>
    /// Pass different sketches to a player who has none: the wait ends only when the count equals
    /// the number of ids. Each id is given twice, so three sketches mean six gifts but must leave
    /// three items.
    /// </summary>
    private void GiveSketches(params string[] sketches)
    {
        OnServer((player, _) =>
        {
            var goods = Part<Goods>();
            // Nobody finds the same sketch twice.
            Tamsel.Server.Items.Tell(player, [.. sketches.Concat(sketches).SelectMany(sketch => goods.GiveFound(player.Uuid, sketch, 1))]);
        });
        Until(() => Me.Inventory.GetItemCount(ItemType.Inspiration) == sketches.Length, what: "the sketches");
    }

    /// <summary>
    /// Unlike GiveSketches this does not wait for the client. Callers rely on the server's answer
    /// to the purchase.
    /// </summary>
    private void GivePriceOf(string thing) => OnServer((player, _) =>
    {
        foreach (var cost in BaseDef.GetDef(thing)!.GetComponent<PurchaseableDefComponent>()!.Cost)
            Part<Goods>().Give(player.Uuid, cost.itemDefID, cost.count);
    });

    private InspirationCombineResponse Combine(params string[] sketches)
    {
        NetworkManager.SendServerMessage(XtCmd.ItemInspirationCombine, new InspirationCombineRequest(sketches));
        return Await(CoreMessageManager.AwaitMessage<InspirationCombineResponse>(5000))!;
    }

    [Fact]
    public void The_server_wants_the_right_sketches_and_sells_what_they_unlock()
    {
        Enter();
        // Asks the shop again on each call, so the lists before and after solving can differ.
        string[] Offers() => Await(ShopXtHandler.RequestShopList(ShopDefDefines.CLOTHIER))!.ShopItemIds;
        // The pair is right, but the player does not have the sketches yet.
        Assert.Equal(Status.INVALID_COMBO, Combine(Steam, Hat).CombineStatus);
        GiveSketches(Steam, Hat, Gull);
        // The wrong sets are none, one, the same one twice, a pair that fits nothing, the right
        // pair with one too many, and ids that are no sketches. Each set is sent twice, once for
        // the status and once for the riddle.
        foreach (string[] wrong in new string[][] { [], [Steam], [Steam, Steam], [Steam, Gull], [Steam, Hat, Gull], ["5", "2327"] })
            Assert.Equal((Status.INVALID_COMBO, null), (Combine(wrong).CombineStatus, Combine(wrong).EnigmaDefId));
        Assert.DoesNotContain(KettleHat, Offers());

        // The tuple is evaluated from left to right, so the inventory is read after the answer has
        // come. Hat before Steam works as well as the other way round.
        Assert.Equal((Status.SUCCESS, KettleRiddle), (Combine(Hat, Steam).CombineStatus, Me.Inventory.GetItemByDefId(KettleRiddle)?.defID));
        // A solved pair still names its riddle, and the repeated requests must not add a second
        // one to the inventory.
        Assert.Equal((Status.ALREADY_OWNED, KettleRiddle), (Combine(Steam, Hat).CombineStatus, Combine(Steam, Hat).EnigmaDefId));
        Assert.Single(Me.Inventory.GetAllOfType(ItemType.Enigma));
        Assert.Contains(KettleHat, Offers());
        GivePriceOf(KettleHat);
        Assert.True(Await(ShopXtHandler.RequestBuyItem(KettleHat, ShopDefDefines.CLOTHIER, 1))!.Success);
    }

    [Fact]
    public void Each_riddle_has_a_keeper_who_makes_its_thing()
    {
        Enter();
        var riddles = CraftableItemChartData.GetDefsWithComponent<EnigmaDefComponent>().ToArray();
        Assert.NotEmpty(riddles);
        // Riddles can share a sketch. Without Distinct, GiveSketches would wait for more items
        // than the player can get.
        GiveSketches([.. riddles.SelectMany(static riddle => riddle.recipe.DefIDs).Distinct()]);
        foreach (var riddle in riddles)
        {
            // Some recipes lie in the world. No sketches stand for them, and no empty bubble.
            bool hasSketches = riddle.recipe.DefIDs.Count > 0;
            // An empty recipe sends an empty request, which must be refused. The riddle is then
            // given directly, so the player has it on either path before the shops are asked.
            var answer = Combine([.. riddle.recipe.DefIDs]);
            Assert.Equal(hasSketches ? (Status.SUCCESS, riddle.defID) : (Status.INVALID_COMBO, null), (answer.CombineStatus, answer.EnigmaDefId));
            if (!hasSketches)
                OnServer((player, _) => Part<Goods>().GiveFound(player.Uuid, riddle.defID, 1));
            string made = riddle.itemDefID;
            // Single demands that exactly one of the two shops offers the thing; none or both
            // would throw.
            string keeper = new[] { ShopDefDefines.CLOTHIER, ShopDefDefines.FURNITURE }
                .Single(shop => Await(ShopXtHandler.RequestShopList(shop))!.ShopItemIds.Contains(made));
            GivePriceOf(made);
            Assert.True(Await(ShopXtHandler.RequestBuyItem(made, keeper, 1))!.Success, riddle.def.defName);
            Assert.Equal(1, Me.Inventory.GetItemCount(made));
        }
    }

    [Fact]
    public void The_sign_goes_by_itself_and_says_so_once()
    {
        // Counts the callbacks of the first and the second sign.
        int[] done = [0, 0];
        static UI_Window_RevealEnigma Sign() => CoreWindowManager.GetWindow<UI_Window_RevealEnigma>()!;
        EnterMain();
        UI_Window_RevealEnigma.OpenWindow(UI_Window_RevealEnigma.EnigmaType.Beetle, () => done[0]++);
        Until(static () => Sign().Exists() && Sign().IsOpen);
        // Apart from Dark and Light, one part alone may be active, and it bears the name of the
        // riddle's type.
        Assert.Equal("Beetle", Assert.Single(Sign().SceneObject.Children, static part => part.Active && part.Name is not ("Dark" or "Light")).Name);
        // Another sign ends the wait for the first one.
        UI_Window_RevealEnigma.OpenWindow(UI_Window_RevealEnigma.EnigmaType.Stag, () => done[1]++);
        // There is no wait before this, so the first callback must have run within the second
        // OpenWindow call.
        Assert.Equal([1, 0], done);
        Until(static () => !Sign().Exists(), what: "the end of the sign");
        // The second sign closes without a press and reports once, and the first one must not
        // report again.
        Assert.Equal([1, 1], done);
    }

    [Fact]
    public void The_bubble_takes_sketches_and_shows_solved_riddles()
    {
        EnterMain();
        UI_Window_Inspirations.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inspirations>().OrNull() is { IsOpen: true });
        Run(0.5f);
        // They come while the window is open, as on a slow line.
        GiveSketches(Steam, Hat, Gull);
        Run(0.5f);
        Choose(Steam);
        Assert.False(CanCombine);
        Choose(Gull);
        // Two sketches are enough to try, even if they fit no riddle.
        Assert.True(CanCombine);
        Press("CombineButton");
        Until(() => !CanCombine);
        // The wait above ends as soon as the button goes dead. The extra time lets the answer
        // arrive and would reveal a button that comes back to life.
        Run(2);
        // Wrong sketches stay in the bubble, and the button waits for another choice.
        Assert.Equal((false, true), (CanCombine, Window.InspirationIsAdded(Sketch(Gull))));
        var scribble = Window.SceneObject.FindBelow("Wrong")!;
        Assert.True(scribble.Active);
        Assert.StartsWith("No. ", Window.SceneObject.FindBelow("Hint")!.Get<KxTextLabel>()!.Text);

        // A second click takes the gull out again, which also clears the scribble. Steam is still
        // in place, so adding the hat completes the right pair.
        Choose(Gull);
        Assert.False(scribble.Active);
        Choose(Hat);
        Assert.True(CanCombine);
        Press("CombineButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "the solved riddle");
        // Sketches that solved a riddle leave the bubble, unlike wrong ones.
        Assert.False(Window.InspirationIsAdded(Sketch(Steam)) || Window.InspirationIsAdded(Sketch(Hat)));
        CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.BtnClicked_A();
        Run(0.5f);

        Choose(Hat);
        Choose(Steam);
        // The riddle is already owned, so the window finds it in the inventory and there is
        // nothing left to combine.
        Assert.Equal((KettleRiddle, false), (Window.GetCombinationResultFromInventory()?.defID, CanCombine));
        // Emptying one place breaks up the pair, and the result goes with it.
        Press("Place0/Group");
        Run(0.5f);
        Assert.Null(Window.GetCombinationResultFromInventory());
    }

    [Fact]
    public void A_riddle_is_solved_even_if_the_answer_was_lost()
    {
        EnterMain();
        GiveSketches(Steam, Hat);
        UI_Window_Inspirations.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inspirations>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Choose(Steam);
        Choose(Hat);
        // Solves the riddle behind the window's back, as if the answer to its request had been lost.
        Assert.Equal(Status.SUCCESS, Combine(Steam, Hat).CombineStatus);
        // The server now reports the riddle as already owned instead of solved, and the window
        // must show it all the same.
        Press("CombineButton");
        Until(() => Window.GetCombinationResultFromInventory()?.defID == KettleRiddle, what: "the solved riddle");
        Assert.False(CanCombine);
    }

    private static InspirationItemComponent Sketch(string defID) => Me.Inventory.GetItemByDefId(defID)!.GetComponent<InspirationItemComponent>()!;

    /// <summary>
    /// Works as a toggle: a sketch that is already in the bubble is taken out. The window must be
    /// open and list the sketch exactly once.
    /// </summary>
    private void Choose(string sketch)
    {
        Window.SceneObject.GetAllInChildren<UI_LazyListItem_Inspiration>().Single(row => row.Data == Sketch(sketch)).Button!.Click();
        Run(0.5f);
    }
}
