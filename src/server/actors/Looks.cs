using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>How players look: choosing, changing and showing it.</summary>
[ServerPart]
internal sealed class Looks(Items items, Accounts accounts, Players players, People people, WorldFacts facts)
{
    private const string Component = "AvatarLook";
    private const string CreatureClass = "actorClassDefID";

    /// <summary>Everybody must know a figure's look before they see it.</summary>
    internal void Dress(Player player)
    {
        // Who has not chosen a creature yet is seen as the first one that there is.
        player.Look = accounts.ByUuid(player.Uuid) is { } account && items.Find(player.Uuid, account.Look) is { } item ? InfoOf(item) : facts.Look(Starters.Fox);
    }

    private static JsonObject InfoOf(Item item) => (item.Components[Component]?["info"] as JsonObject)?.DeepClone() as JsonObject ?? [];

    /// <summary>The first creature is chosen. Asked twice, it answers twice the same.</summary>
    [Command(XtCmd.TutorialComplete)]
    public void Complete(Player player, TutorialCompleteRequest request)
    {
        var look = ReadLook(request);
        string creature = (string?)look[CreatureClass] ?? "";
        var item = items.Of(player.Uuid, ItemType.AvatarLook).Find(item => (string?)InfoOf(item)[CreatureClass] == creature);
        if (item is not null)
        {
            Change(item, request, look);
            accounts.AddFlags(player.Uuid, AccountPendingFlag.CustomizationCompleted);
            Wear(player, item);
            Items.Tell(player, item);
        }
        player.Send(XtCmd.TutorialComplete, new TutorialCompleteResponse(item?.Id));
    }

    [Command(XtCmd.AvatarLookCustomize)]
    public void Customize(Player player, AvatarLookCustomizeRequest request)
    {
        var item = items.Find(player.Uuid, request.ItemId);
        var look = ReadLook(request);
        if (item is { Type: ItemType.AvatarLook })
        {
            Change(item, request, look);
            Items.Tell(player, item);
            if (accounts.ByUuid(player.Uuid)?.Look == item.Id)
                Wear(player, item);
        }
        player.Send(XtCmd.AvatarLookCustomize, new AvatarLookCustomizeResponse(item?.Type == ItemType.AvatarLook ? item.Id : ""));
    }

    [Command(XtCmd.AvatarLookSwitch)]
    public void Switch(Player player, ItemsRequest request)
    {
        var item = items.Find(player.Uuid, request.What);
        bool possible = item is { Type: ItemType.AvatarLook };
        // A look that is worn already must not rebuild the creature for everybody.
        if (possible && accounts.ByUuid(player.Uuid)?.Look != item!.Id)
            Wear(player, item);
        player.Send(XtCmd.AvatarLookSwitch, new AvatarLookSwitchResponse(possible ? item!.Id : ""));
    }

    [Command(XtCmd.AvatarLookGet)]
    public void Get(Player player, PlayerRequest request)
    {
        string uuid = request.Player;
        var look = players.Find(uuid)?.Look
            ?? (accounts.ByUuid(uuid) is { } account && items.Find(uuid, account.Look) is { } item ? InfoOf(item)
                : people.ResidentLook(uuid) is { } resident ? facts.Look(resident) : []);
        player.Send(XtCmd.AvatarLookGet, new PlayerLookResponse(new JsonObject { ["info"] = look.DeepClone(), ["gender"] = 2 }));
    }

    private void Change(Item item, LookRequest request, JsonObject look)
    {
        item.Components[Component] = new JsonObject { ["info"] = look.DeepClone(), ["gender"] = Math.Clamp(request.Gender, 0, 2) };
        item.Components["Name"] = new JsonObject { ["name"] = request.Name.Length <= LookRequest.LongestName ? request.Name : request.Name[..LookRequest.LongestName] };
        items.Save(item);
    }

    /// <summary>The others learn of it as of a newcomer: a figure that they know changes its look.</summary>
    private void Wear(Player player, Item item)
    {
        accounts.Wear(player.Uuid, item.Id);
        player.Look = InfoOf(item);
        if (player.IsReady)
            player.Room?.Tell(XtCmd.WorldObjectInfo, player.Describe(), except: player);
    }

    private static JsonObject ReadLook(LookRequest request) => JsonNode.Parse(request.Look) as JsonObject ?? throw new FormatException("A look that is no JSON object.");
}
