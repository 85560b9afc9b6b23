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

    private static string PartsIn(JsonNode look) => string.Join(' ',
        look["bodyParts"]!.AsArray().Select(static part => (string?)part!["bodyPartDefID"])
        .Append((string?)look["eyeShapeDefID"]).Order());
}
