/*
 * Checks what happens to the stored looks and items of players when content vanishes from the
 * world and perhaps returns. The tests work on the server through OnServer: they edit an account's
 * look, which is JSON inside an item, or change the content with Deliver or directly in
 * LookPlaces. Then a login or StoredLooks.FollowContent fits the look to the content, and the test
 * reads it back. Deliver starts from the full content each time, so a call that changes nothing
 * brings back what an earlier one removed.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Players keep what an author deletes later.</summary>
public class DeletedContentTests : WorldTest
{
    /// <summary>
    /// Base for ids that the content is not supposed to know. Adding the number of an item type
    /// keeps them apart, so type 3 would get 987003.
    /// </summary>
    private const int Deleted = 987_000;
    private const string Scarf = "42159", Collar = "50310";

    [Fact]
    public void Players_go_on_with_a_whole_creature()
    {
        StartGame();
        // The visit ends at once, so the look is edited while the player is offline and is read
        // anew at the next arrival.
        Visitor(SeedAccounts.Ready).Dispose();
        string usual = "";
        OnServer(() =>
        {
            var items = Part<Tamsel.Server.Items>();
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            // Names of an enum can share a value, and GetValues then returns it repeatedly.
            // Distinct prevents a second item of the same type.
            foreach (var type in Enum.GetValues<ItemType>().Where(static type => type > ItemType.None).Distinct())
            {
                // Copies the components of an item the player already has, so that only the id is
                // unknown. A type without items gets empty components.
                var components = items.Of(account.Uuid, type).LastOrDefault()?.Components ?? [];
                items.Add(account.Uuid, type, $"{Deleted + (int)type}", (JsonObject)components.DeepClone());
            }
            var look = items.Find(account.Uuid, account.Look)!;
            var info = look.Components["AvatarLook"]!["info"]!;
            // Must be taken before the ids below are overwritten, as it is what the player should
            // get back.
            usual = PartsIn(info);
            info["eyeShapeDefID"] = $"{Deleted}";
            info["bodyParts"]![0]!["bodyPartDefID"] = $"{Deleted}";
            info["bodyParts"]![1]!["_decalEntries"] = new JsonArray(new JsonObject { ["defID"] = $"{Deleted}" });
            info["clothingItems"] = new JsonArray(new JsonObject
            {
                ["itemInvID"] = items.Of(account.Uuid, ItemType.Clothing)[^1].Id, ["clothingItemDefID"] = $"{Deleted + (int)ItemType.Clothing}",
            });
            items.Save(look);
        });
        Arrive();
        // The deleted eye shape and body part have to be replaced by those the player had before,
        // with no gap and nothing extra.
        Assert.Equal(usual, PartsIn(OnServer("Ready", static player => player.Look)));
    }

    [Fact]
    public void A_head_that_comes_back_brings_what_was_on_it()
    {
        const string star = "40462";
        StartGame();
        Visitor(SeedAccounts.Ready).Dispose();
        OnServer(() =>
        {
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            // The cast makes the server's own table writable, so a single part can vanish and
            // return without a new delivery.
            var places = (Dictionary<string, string>)Part<WorldFacts>().LookPlaces;
            var look = Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!;
            var head = look.Components["AvatarLook"]!["info"]!["bodyParts"]![0]!;
            string usual = (string)head["bodyPartDefID"]!;
            // Picks another part for the same place whose id begins with the same four characters
            // as the usual one.
            string chosen = places.First(part => part.Value == places[usual] && part.Key != usual && part.Key[..4] == usual[..4]).Key;
            (head["bodyPartDefID"], head["_decalEntries"]) = (chosen, new JsonArray(new JsonObject { ["defID"] = star }));
            Part<Tamsel.Server.Items>().Save(look);

            places.Remove(chosen, out string? place);
            Assert.Equal((usual, ""), Head());
            // Following the content again while the part is still missing must not forget the
            // chosen head.
            Assert.Equal((usual, ""), Head());
            places.Add(chosen, place!);
            Assert.Equal((chosen, star), Head());

            // A player who was online meanwhile has chosen it once more.
            var worn = head.DeepClone();
            places.Remove(chosen, out place);
            Assert.Equal((usual, ""), Head());
            places.Add(chosen, place!);
            // Read again, because following the content may have changed the stored look since.
            look = Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!;
            var parts = look.Components["AvatarLook"]!["info"]!["bodyParts"]!.AsArray();
            // Takes off the usual head and adds the chosen one by hand, while the look may still
            // remember the chosen one from before. Only one may be worn in the end.
            parts.Single(part => (string?)part!["bodyPartDefID"] == usual)!["attached"] = false;
            parts.Add(worn);
            Part<Tamsel.Server.Items>().Save(look);
            Assert.Equal((chosen, star), Head());

            // Nobody gets a second head because the usual one was missing.
            places.Remove(usual, out place);
            // Runs while the usual head is missing, although the player wears the chosen one.
            // Nothing needs replacing then.
            Part<StoredLooks>().FollowContent(account.Uuid);
            places.Add(usual, place!);
            Assert.Equal((chosen, star), Head());

            (string? Part, string Decals) Head()
            {
                Part<StoredLooks>().FollowContent(account.Uuid);
                // Parts that are not attached are skipped before the lookup. An attached part
                // unknown to the content makes the lookup throw, so a leftover also fails the
                // test.
                var heads = Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!.Components["AvatarLook"]!["info"]!["bodyParts"]!.AsArray()
                    .Where(part => (bool)part!["attached"]! && places[(string)part["bodyPartDefID"]!] == places[usual]);
                // Fails for no head as well as for two.
                var now = Assert.Single(heads)!;
                var decals = now["_decalEntries"]!.AsArray().Select(static decal => (string?)decal!["defID"]);
                return ((string?)now["bodyPartDefID"], string.Join(' ', decals));
            }
        });
    }

    [Theory]
    [InlineData("", Scarf)]
    [InlineData("wears a collar", Collar)]
    [InlineData("gives it away", "")]
    public void Clothes_and_eyes_that_come_back_are_worn_again(string meanwhile, string worn)
    {
        const string chosenEye = "40452", chosenPupil = "40457";
        StartGame();
        Visitor(SeedAccounts.Ready).Dispose();
        OnServer(() =>
        {
            // The scarf is missing from the content in the middle of each case. The first
            // parameter says what the player does meanwhile, the second what is worn once it is
            // back.
            var items = Part<Tamsel.Server.Items>();
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            Change(look =>
            {
                (look["eyeShapeDefID"], look["eyePupilDefID"]) = (chosenEye, chosenPupil);
                look["clothingItems"] = new JsonArray(PutOn(Scarf));
            });
            Deliver(static world =>
            {
                // The single bar makes both removals run. An id need be in only one of the tables,
                // but must be gone from both.
                foreach (string id in new[] { Scarf, chosenEye, chosenPupil })
                    Assert.True(world["lookPlaces"]!.AsObject().Remove(id) | world["lookParts"]!.AsObject().Remove(id));
            });
            var (clothes, eye, pupil) = Follow();
            Assert.Equal("", clothes);
            Assert.DoesNotContain(chosenEye, eye);
            Assert.DoesNotContain(chosenPupil, pupil);
            // A second pass without the content must not lose what is to come back later.
            Follow();
            if (meanwhile == "wears a collar")
                Change(look => look["clothingItems"] = new JsonArray(PutOn(Collar)));
            // Without the item, the scarf must stay off even though its content returns.
            if (meanwhile == "gives it away")
                items.Of(account.Uuid, ItemType.Clothing).FindAll(static thing => thing.DefId == Scarf).ForEach(items.Remove);
            // Delivers the full content, so the scarf and both eye parts exist again.
            Deliver(static _ => { });
            // The eyes return in all three cases, since what happens to the clothes has no bearing
            // on them.
            Assert.Equal((worn, chosenEye, chosenPupil), Follow());

            // Also adds the item to the player's things, because a worn piece refers to an owned
            // one by its id.
            JsonObject PutOn(string clothing) => new()
            {
                ["itemInvID"] = items.Add(account.Uuid, ItemType.Clothing, clothing, []).Id, ["clothingItemDefID"] = clothing,
            };

            // Fetches the look for each change, so that an older copy never overwrites what
            // following the content has stored.
            void Change(Action<JsonNode> change)
            {
                var look = items.Find(account.Uuid, account.Look)!;
                change(look.Components["AvatarLook"]!["info"]!);
                items.Save(look);
            }

            (string Clothes, string Eye, string Pupil) Follow()
            {
                Part<StoredLooks>().FollowContent(account.Uuid);
                var look = items.Find(account.Uuid, account.Look)!.Components["AvatarLook"]!["info"]!;
                return (string.Join(' ', look["clothingItems"]!.AsArray().Select(static piece => (string?)piece!["clothingItemDefID"])),
                    (string)look["eyeShapeDefID"]!, (string)look["eyePupilDefID"]!);
            }
        });
    }

    /// <param name="hasReturned">Whether the eyes are back in the content, but not yet in the player's game, when the look changes.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void Eyes_that_are_missing_for_a_while_come_back_to_players_who_have_changed_their_look_meanwhile(bool hasReturned)
    {
        const string chosen = "40452";
        StartGame();
        // This player stays connected, because the look is changed through messages from the
        // client.
        var player = Visitor(SeedAccounts.Ready);
        var (id, look) = Read();
        look["eyeShapeDefID"] = chosen;
        Save();
        OnServer(() => Deliver(static world => Assert.True(world["lookParts"]!.AsObject().Remove(chosen))));
        if (hasReturned)
        {
            FollowContent();
            // The copy keeps the look with the replaced eyes, as the player's game knows it, apart
            // from later changes on the server.
            look = Read().Look.DeepClone();
            OnServer(() => Deliver(static _ => { }));
        }
        // Sends a look from a client that is behind the content. It must not make the server
        // forget the eyes chosen earlier.
        Save();
        // Clients don't know before the next login what has come back.
        Assert.DoesNotContain((string?)Read().Look["eyeShapeDefID"], new[] { null, chosen });
        OnServer(() => Deliver(static _ => { }));
        FollowContent();
        Assert.Equal(chosen, (string?)Read().Look["eyeShapeDefID"]);

        void FollowContent() => OnServer(() => Part<StoredLooks>().FollowContent(Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid));

        void Save()
        {
            player.Send(XtCmd.AvatarLookCustomize, id, "", "2", look.ToJsonString());
            // Waits for the server's reply, so that the next Read sees the look after the change.
            Assert.Equal(id, Expect(player, XtCmd.AvatarLookCustomize).Data[^1]);
        }

        (string Id, JsonNode Look) Read() => OnServer(() =>
        {
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            return (account.Look, Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!.Components["AvatarLook"]!["info"]!);
        });
    }

    [Fact]
    public void Nobody_gets_for_nothing_what_is_not_for_sale_for_a_while()
    {
        const string offer = "58270", wings = "58260", house = "52502";
        StartGame();
        // Takes one thing out of the content and leaves another with an empty cost. Neither may be
        // mistaken for something free.
        OnServer(() => Deliver(static world =>
        {
            world["things"]!.AsObject().Remove(offer);
            world["things"]![house]!["cost"] = new JsonArray();
        }));
        // The newcomer arrives after the change, so anything handed out on arrival is decided with
        // the reduced content.
        Visitor();
        OnServer("Friend", player =>
        {
            Assert.Null(Part<Tamsel.Server.Items>().FindByDef(player.Uuid, ItemType.BodyPart, wings));
            Assert.Null(Part<Tamsel.Server.Items>().FindByDef(player.Uuid, ItemType.House, house));
        });
    }

    [Fact]
    public void Clothes_that_are_worn_get_the_colour_of_a_new_area()
    {
        StartGame();
        Visitor(SeedAccounts.Ready).Dispose();
        OnServer(() =>
        {
            var items = Part<Tamsel.Server.Items>();
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            var scarf = items.FindByDef(account.Uuid, ItemType.Clothing, Scarf)!;
            // A colour that differs from the one in the content, as if the piece had been stored
            // before that area could be coloured.
            var black = new JsonObject { ["_h"] = "", ["_s"] = "", ["_v"] = "", ["_hsv"] = "0,0,0" };
            scarf.Components["Colorable"]!["color2HSV"] = black;
            items.Save(scarf);
            var look = items.Find(account.Uuid, account.Look)!;
            // The look holds its own copy of the colour beside the item's. Both are set, and
            // DeepClone is needed because a JSON node can have only one parent.
            look.Components["AvatarLook"]!["info"]!["clothingItems"] = new JsonArray(new JsonObject
            {
                ["itemInvID"] = scarf.Id, ["clothingItemDefID"] = Scarf, ["_clothingColor2HSV"] = black.DeepClone(),
            });
            items.Save(look);
        });
        // The second login is what brings the stored colours up to date.
        Visitor(SeedAccounts.Ready);
        var worn = OnServer(player => player.Look["clothingItems"]![0]!["_clothingColor2HSV"]);
        // DeepEquals compares the contents. Two separate nodes would not be equal by reference.
        Assert.True(JsonNode.DeepEquals(Part<WorldFacts>().Colors(Scarf)!["color2HSV"], worn));
    }

    /// <summary>
    /// Sorts the ids of the body parts together with the eye shape, so two looks match whatever the
    /// order of their parts. Clothes and decals are left out of the comparison.
    /// </summary>
    private static string PartsIn(JsonNode look) => string.Join(' ',
        look["bodyParts"]!.AsArray().Select(static part => (string?)part!["bodyPartDefID"])
        .Append((string?)look["eyeShapeDefID"]).Order());
}
