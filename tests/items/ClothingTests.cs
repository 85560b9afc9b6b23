/*
 * Follows clothes from the inventory onto a creature and off again. The player's look lists what
 * is worn, an ActorBase builds models to match it, and the server keeps its own record of the
 * look. Tests change the look directly or through the bag, whose draft reaches the look later.
 * Models load over several frames and the server answers late, so most results are awaited with
 * Until. StandPlayer and PutOnHatInBag prepare the two usual starting points, a built creature and
 * an open bag with a hat put on.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Items.Tests;

public class ClothingTests : ItemsTest
{
    private const string Scarf = "42159", Hat = "42160", Glasses = "42161", Socks = "42169";

    /// <summary>
    /// Needs a player who has entered, because it takes their active look. It returns only when the
    /// body is built, so tests can tell later loading of clothes from the first build.
    /// </summary>
    private ActorBase StandPlayer()
    {
        var actor = new SceneObject("Creature").Add<ActorBase>();
        actor.SetNewInfo(Me.ActiveAvatarAppearance);
        Until(() => actor.BuildState == ActorBuildState.Built, what: "a built creature");
        return actor;
    }

    /// <summary>
    /// Finds an item by its definition, not by its own id. The exclamation mark only quiets the
    /// compiler and doesn't check that the player has one.
    /// </summary>
    private static Item Owned(string defID) => Me.Inventory.GetItemByDefId(defID)!;

    [Fact]
    public void Clothes_from_the_inventory_are_worn_and_stored()
    {
        EnterMain();
        var actor = StandPlayer();
        // Kept to show later that this same renderer survived. A creature built anew would have
        // another one.
        var body = actor.BodyBodyPart!.instanceRenderer!;
        int counted = 0;
        CoreMessageManager.AddListener<SeasonPassChallengeUpdateResponse>(message => counted = message.progressCount);
        UI_Window_Inventory.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        Press("TabClothing");
        Run(0.5f);
        var window = CoreWindowManager.GetWindow<UI_Window_Inventory>()!;
        window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data == Owned(Hat)).Button!.Click();
        Press("PutOnButton");
        // The button changes only the draft of the bag. The look gets the hat when the window
        // closes.
        Assert.Empty(Me.ActiveAvatarAppearance!.clothingItems);
        UI_Window_Inventory.CloseWindow();

        // The build state alone proves nothing, since it was already Built before the hat. The
        // renderer must be there and switched on as well.
        Until(() => actor.BuildState == ActorBuildState.Built
            && actor.GetAttachedClothingItemWithItemDefID(Hat)?.instanceRenderer.OrNull() is { IsOn: true }, what: "a hat");
        var hat = actor.GetAttachedClothingItemWithItemDefID(Hat)!.instanceRenderer!;
        // The lower edge of the hat must lie between the joint of the head and the top of the
        // head, so it neither floats nor sinks to the neck.
        Assert.InRange(hat.Bounds.Min.Y, actor.GetSkeletonJointTransform("head")!.Position.Y, actor.HeadBodyPart!.instanceRenderer!.Bounds.Max.Y);
        Assert.Equal(Layers.Index("Actor"), hat.SceneObject.Layer);
        Assert.True(body.Exists(), "The creature was built again, so it was invisible for a while.");
        JsonArray Kept(Player player, Tamsel.Server.Items items) =>
            (JsonArray)items.Find(player.Uuid, Me.ActiveAvatarLookItem!.item.Id)!.Components["AvatarLook"]!["info"]!["clothingItems"]!;
        Until(() =>
        {
            // Starts at 0 in each attempt and is filled on the server, then compared here. The
            // wait repeats this until the look has been saved.
            int kept = 0;
            OnServer((player, items) => kept = Kept(player, items).Count);
            return kept == 1;
        }, what: "the server to keep the look");
        Until(() => counted == 1, what: "the season to count a piece of clothing");

        // Saving gives the look new entries for the same clothes. They stay on, and take over the colours.
        var saved = Me.ActiveAvatarAppearance.Clone<ActorInfo>();
        saved.clothingItems[0].ClothingColor1HSV = new HSVColor(0.5f, 0.25f, 1);
        saved.CopyOver(Me.ActiveAvatarAppearance);
        // Tells the creature that the clothes have changed. The wait below ends when it has dealt
        // with that.
        Me.ActiveAvatarAppearance.SetDirty(ActorInfoDirtyType.ClothingItems, true);
        Until(() => !actor.IsAnyDirty);
        // The same renderer means that the hat was recoloured in place and not loaded again.
        Assert.Same(hat, actor.GetAttachedClothingItemWithItemDefID(Hat)!.instanceRenderer);
        Assert.True(hat.Exists());
        Assert.Equal(new Vector4(0.5f, 0.25f, 1, 1), hat.Material!.GetVector(Names.Id("_ColorID1HSV")));

        // Clothes that the player no longer owns are removed from all looks.
        OnServer((player, items) =>
        {
            // The item is removed on the server first and then reported to the client, which has
            // to clear both the look and the creature.
            var sold = items.Find(player.Uuid, Owned(Hat).Id)!;
            items.Remove(sold);
            Tamsel.Server.Items.TellRemoved(player, sold.Id);
        });
        Until(() => !hat.Exists(), what: "no hat");
        Assert.Empty(Me.ActiveAvatarAppearance.clothingItems);
        Assert.Empty(actor.AttachedClothingItems);
    }

    [Fact]
    public void Each_place_of_the_body_holds_one_piece()
    {
        Enter();
        var look = Me.ActiveAvatarAppearance!;
        List<string> told = [];
        // Keeps each event as a sign and an id, so a single comparison checks which pieces went on
        // or off and in what order.
        look.OnClothingEquip += (worn, on) => told.Add($"{(on ? '+' : '-')}{worn.clothingItemDefID}");
        foreach (string piece in new[] { Scarf, Hat, Glasses })
            look.AddClothingItem(Owned(piece));
        // Has the same definition as the owned hat but is an item of its own.
        var another = ColorableItemComponent.CreateFromDef(Owned(Hat).Def!).item;
        Assert.Equal([Hat], look.AddClothingItem(another).Removed!.Select(worn => worn.clothingItemDefID));
        // This item is no piece for the body: nothing is added or removed, and the list below
        // shows no event for it.
        Assert.Equal((null, null), look.AddClothingItem(Owned("2327")));
        Assert.Equal([$"+{Scarf}", $"+{Hat}", $"+{Glasses}", $"-{Hat}", $"+{Hat}"], told);
        // A hat of this definition is worn, yet the answer is no, because the check is about the
        // item and not its definition.
        Assert.False(look.ClothingItemIsEquipped(Owned(Hat)));

        // A hat that covers the face and glasses exclude each other: the newer one stays on.
        told.Clear();
        Owned(Hat).GetDefComponent<ActorClothingDefComponent>()!.clearAttachNodeGroups = new ChartDefList([ActorAttachNodeGroupDefDefines.FACE]);
        look.AddClothingItem(Owned(Hat));
        look.AddClothingItem(Owned(Glasses));
        // The owned hat first pushes out the other hat and the glasses, then goes on. The glasses
        // then push out that hat in turn. The scarf has another place and causes no event.
        Assert.Equal([$"-{Hat}", $"-{Glasses}", $"+{Hat}", $"-{Hat}", $"+{Glasses}"], told);
        Assert.Equal([Scarf, Glasses], look.clothingItems.Select(worn => worn.clothingItemDefID));
    }

    [Fact]
    public void Clothes_taken_off_while_they_load_never_appear()
    {
        EnterMain();
        var actor = StandPlayer();
        var look = Me.ActiveAvatarAppearance!;
        // Inactive visuals are included, so a model that is left behind hidden would also be
        // noticed.
        int before = actor.SceneObject.GetAllInChildren<Visual>(inactive: true).Count;
        look.AddClothingItem(Owned(Scarf));
        // The piece must be taken off in the middle of loading. Without this wait, the removal
        // could come before loading has begun.
        Until(() => actor.ClothingBuildState == ActorClothingBuildState.Building);
        look.RemoveClothingItem(Owned(Scarf));
        Until(() => actor.ClothingBuildState == ActorClothingBuildState.Built);
        // Leaves time for a model that arrives late to show up by mistake.
        Run(1);
        Assert.Equal(before, actor.SceneObject.GetAllInChildren<Visual>(inactive: true).Count);
    }

    [Fact]
    public void A_hat_stays_on_until_the_next_one_has_loaded()
    {
        const string cap = "69853";
        EnterMain();
        var actor = StandPlayer();
        var look = Me.ActiveAvatarAppearance!;
        SceneObject? Model(string piece) => actor.GetAttachedClothingItemWithItemDefID(piece)?.instanceObject.OrNull();
        look.AddClothingItem(Owned(Hat));
        Until(() => Model(Hat).Exists(), what: "a hat");
        var hat = Model(Hat);
        bool wasBare = false;
        look.AddClothingItem(ColorableItemComponent.CreateFromDef(BaseDef.GetDef(cap)!).item);
        Until(() =>
        {
            // Noted in each attempt, before the result is returned, and never reset. A single
            // moment with neither hat nor cap is enough to fail the test.
            wasBare |= !hat.Exists() && !Model(cap).Exists();
            return Model(cap).Exists();
        }, what: "a cap");
        Assert.False(wasBare);
        // The old hat may still be there when the cap appears, but must be gone a frame later.
        Frames();
        Assert.False(hat.Exists());
    }

    /// <summary>The bag hides its creature while it shows another thing.</summary>
    [Fact]
    public void Clothes_that_load_while_their_creature_is_hidden_appear_together_with_it()
    {
        EnterMain();
        var actor = StandPlayer();
        Me.ActiveAvatarAppearance!.AddClothingItem(Owned(Scarf));
        Until(() => actor.ClothingBuildState == ActorClothingBuildState.Building);
        actor.SceneObject.SetActive(false);
        // The creature stays hidden for a few frames in the middle of loading, then has to finish
        // its scarf once it is shown again.
        Frames(3);
        actor.SceneObject.SetActive(true);
        Until(() => actor.GetAttachedClothingItemWithItemDefID(Scarf)?.instanceRenderer.OrNull() is { IsOn: true }, what: "the scarf");
    }

    [Fact]
    public void Soft_clothes_move_with_the_body()
    {
        EnterMain();
        var actor = StandPlayer();
        var look = Me.ActiveAvatarAppearance!;
        int before = actor.SceneObject.GetAllInChildren<Transform>(inactive: true).Count;
        look.AddClothingItem(Owned(Socks));
        Until(() => actor.GetAttachedClothingItemWithItemDefID(Socks)?.instanceRenderer.OrNull() is SkinVisual, what: "socks");
        var socks = actor.GetAttachedClothingItemWithItemDefID(Socks)!;
        // Otherwise the animation could move the hand again and hide the change made here.
        actor.FreezeAnimation(true);
        actor.GetSkeletonJointTransform("hand_l")!.LocalPosition += new Vector3(0, 1, 0);
        // No frame passes in between, so the joint of the socks must follow the body at once.
        Assert.Equal(actor.GetSkeletonJointTransform("hand_l")!.Position, socks.GetSkeletonJointTransform("hand_l")!.Position);
        look.RemoveAllClothingItems();
        Until(() => actor.AttachedClothingItems.Count == 0);
        Frames();
        // Soft clothes bring joints of their own. The count is back at its old value only if these
        // were removed too.
        Assert.Equal(before, actor.SceneObject.GetAllInChildren<Transform>(inactive: true).Count);
    }

    /// <summary>
    /// Leaves the window open on purpose, with the hat only in the draft. The tests that call this
    /// check what becomes of the draft without an ordinary close.
    /// </summary>
    private void PutOnHatInBag()
    {
        EnterMain();
        UI_Window_Inventory.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        Press("TabClothing");
        Run(0.5f);
        CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
            .Single(row => row.Data == Owned(Hat)).Button!.Click();
        Press("PutOnButton");
    }

    [Fact]
    public void Closing_the_program_keeps_what_was_put_on_in_the_bag()
    {
        PutOnHatInBag();
        // The window is never closed here, so the hat must be saved while the program shuts down.
        Restart();
        EnterMain();
        Assert.Equal(Hat, Assert.Single(Me.ActiveAvatarAppearance!.clothingItems).clothingItemDefID);
    }

    [Fact]
    public void What_was_put_on_in_the_bag_is_saved_while_its_player_is_away()
    {
        PutOnHatInBag();
        CoreMessageManager.SendMessage(new PlayerAwayMessage());
        bool isSaved = false;
        Until(() =>
        {
            OnServer((player, _) => isSaved = Tamsel.Server.Looks.ClothesOf(player.Look).Contains(Hat));
            return isSaved;
        }, what: "the saved hat");
    }

    [Fact]
    public void The_bag_dresses_the_creature_for_which_it_was_opened()
    {
        PutOnHatInBag();
        var fox = Me.ActiveAvatarLookItem!;
        var cat = Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>().First(look => look.IsPrimaryLook && look != fox);
        // Noted before the switch. If the draft were written to the wrong look, the species of the
        // cat would change.
        string species = cat.info.actorClassDefID;
        // After a lost connection, the answer to a change of creatures can come as late as this.
        Await(AvatarXtHandler.RequestAvatarLookSwitch(cat.item.Id));
        Assert.Same(cat, Me.ActiveAvatarLookItem);
        UI_Window_Inventory.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Inventory>().Exists());
        Assert.Equal(species, cat.info.actorClassDefID);
        // The window closes after the switch, but its draft still belongs to the first creature.
        Assert.Equal(Hat, Assert.Single(fox.info.clothingItems).clothingItemDefID);
    }

    [Fact]
    public void What_the_player_gives_away_is_also_taken_off_in_the_open_bag()
    {
        PutOnHatInBag();
        // Read while the item is still owned, because it can't be looked up by its definition
        // after the removal.
        string hat = Owned(Hat).Id;
        OnServer((player, items) =>
        {
            items.Remove(items.Find(player.Uuid, hat)!);
            Tamsel.Server.Items.TellRemoved(player, hat);
        });
        Until(() => !Me.Inventory.Contains(hat), what: "the hat to go");
        Assert.Empty(UI_Window_Inventory.Draft!.clothingItems);
    }

    /// <summary>The comet and the lantern belong on the tip of the tail. The comet had another place before, so old looks can have both.</summary>
    [Fact]
    public void A_saved_look_keeps_one_of_two_pieces_that_now_share_a_place()
    {
        const string comet = "65911", lantern = "50322";
        EnterMain();
        var look = Me.ActiveAvatarAppearance!;
        // Writes straight into the list. AddClothingItem would already take one piece off, and the
        // look wouldn't be in the old state.
        foreach (string piece in new[] { comet, lantern })
            look.clothingItems.Add(new ActorInfoClothingItem(ColorableItemComponent.CreateFromDef(BaseDef.GetDef(piece)!)));
        // Building the creature is what cleans up the look. Of the two, the piece that was added
        // later stays.
        StandPlayer();
        Assert.Equal([lantern], look.clothingItems.Select(static worn => worn.clothingItemDefID));
    }
}
