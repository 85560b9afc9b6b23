using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Players keep what an author deletes later.</summary>
public class DeletedContentTests : WorldTest
{
    private const int Deleted = 987_000;

    [Fact]
    public void Players_go_on_with_a_whole_creature()
    {
        StartGame();
        Visitor(SeedAccounts.Ready).Dispose();
        string usual = "";
        OnServer(() =>
        {
            var items = Part<Tamsel.Server.Items>();
            var account = Part<Accounts>().ByEmail(SeedAccounts.Ready)!;
            foreach (var type in Enum.GetValues<ItemType>().Where(static type => type > ItemType.None).Distinct())
            {
                var components = items.Of(account.Uuid, type).LastOrDefault()?.Components ?? [];
                items.Add(account.Uuid, type, $"{Deleted + (int)type}", (JsonObject)components.DeepClone());
            }
            var look = items.Find(account.Uuid, account.Look)!;
            var info = look.Components["AvatarLook"]!["info"]!;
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
            var places = (Dictionary<string, string>)Part<WorldFacts>().BodyPartPlaces;
            var look = Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!;
            var head = look.Components["AvatarLook"]!["info"]!["bodyParts"]![0]!;
            string usual = (string)head["bodyPartDefID"]!;
            string chosen = places.First(part => part.Value == places[usual] && part.Key != usual && part.Key[..4] == usual[..4]).Key;
            (head["bodyPartDefID"], head["_decalEntries"]) = (chosen, new JsonArray(new JsonObject { ["defID"] = star }));
            Part<Tamsel.Server.Items>().Save(look);

            places.Remove(chosen, out string? place);
            Assert.Equal((usual, ""), Head());
            Assert.Equal((usual, ""), Head());
            places.Add(chosen, place!);
            Assert.Equal((chosen, star), Head());

            (string? Part, string Decals) Head()
            {
                Part<StoredLooks>().FollowContent(account.Uuid);
                var heads = Part<Tamsel.Server.Items>().Find(account.Uuid, account.Look)!.Components["AvatarLook"]!["info"]!["bodyParts"]!.AsArray()
                    .Where(part => (bool)part!["attached"]! && places[(string)part["bodyPartDefID"]!] == places[usual]);
                var now = Assert.Single(heads)!;
                var decals = now["_decalEntries"]!.AsArray().Select(static decal => (string?)decal!["defID"]);
                return ((string?)now["bodyPartDefID"], string.Join(' ', decals));
            }
        });
    }

    private static string PartsIn(JsonNode look) => string.Join(' ',
        look["bodyParts"]!.AsArray().Select(static part => (string?)part!["bodyPartDefID"])
        .Append((string?)look["eyeShapeDefID"]).Order());
}
