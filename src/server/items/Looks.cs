/*
 * Stores looks in items of type AvatarLook and keeps three things in step: the item's components,
 * the id of the worn item in the account, and the copy in player.Look that others are shown.
 * Requests read their fields in the order the client wrote them, then Change saves the item and
 * Wear puts it on. Requests that change or switch a look are answered even when refused, with an
 * empty id.
 */
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>How players look: choosing, changing and showing it.</summary>
[ServerPart]
internal sealed class Looks(Items items, Accounts accounts, Players players, People people, WorldFacts facts)
{
    /// <summary>
    /// LookSlots creates new slots under this same key, with a gender but no info yet.
    /// </summary>
    private const string Component = "AvatarLook";
    private const string CreatureClass = "actorClassDefID";
    private const int LongestName = 32;

    /// <summary>Everybody must know a figure's look before they see it.</summary>
    internal void Dress(Player player)
    {
        // Who has not chosen a creature yet is seen as the first one that there is.
        player.Look = accounts.ByUuid(player.Uuid) is { } account && items.Find(player.Uuid, account.Look) is { } item ? InfoOf(item) : facts.Look(Starters.Fox);
    }

    /// <summary>
    /// Returns a copy, because a JSON node can have only one parent and the item keeps its own. A
    /// slot without info gives an empty object.
    /// </summary>
    private static JsonObject InfoOf(Item item) => (item.Components[Component]?["info"] as JsonObject)?.DeepClone() as JsonObject ?? [];

    /// <summary>The first creature is chosen. Asked twice, it answers twice the same.</summary>
    [Command(XtCmd.TutorialComplete)]
    public void Complete(Player player, XtReader fields)
    {
        string name = ReadName(fields);
        int gender = fields.ReadInt();
        var look = ReadLook(fields);
        string creature = (string?)look[CreatureClass] ?? "";
        // Finds the player's slot by the creature in its stored look. A slot without a creature
        // yields null here and never matches, as the requested creature is not null.
        var item = items.Of(player.Uuid, ItemType.AvatarLook).Find(item => (string?)InfoOf(item)[CreatureClass] == creature);
        if (item is null)
        {
            player.Send(new XtWriter(XtCmd.TutorialComplete).WriteBool(false).WriteString(""));
            return;
        }
        // Must come before Wear, which copies the look out of the item.
        Change(item, name, gender, look);
        accounts.AddFlags(player.Uuid, AccountPendingFlag.CustomizationCompleted);
        Wear(player, item);
        Items.Tell(player, item);
        player.Send(new XtWriter(XtCmd.TutorialComplete).WriteString("true").WriteString(item.Id));
    }

    [Command(XtCmd.AvatarLookCustomize)]
    public void Customize(Player player, XtReader fields)
    {
        var item = items.Find(player.Uuid, fields.ReadString());
        string name = ReadName(fields);
        int gender = fields.ReadInt();
        // All fields are read before anything is stored, so a malformed look throws and leaves the
        // item as it was.
        var look = ReadLook(fields);
        // Find returns the player's items of any type, so the type is checked too.
        if (item is { Type: ItemType.AvatarLook })
        {
            Change(item, name, gender, look);
            Items.Tell(player, item);
            // Changing a look that is not worn concerns only its owner, so the room hears nothing.
            if (accounts.ByUuid(player.Uuid)?.Look == item.Id)
                Wear(player, item);
        }
        player.Send(new XtWriter(XtCmd.AvatarLookCustomize).WriteString(item?.Type == ItemType.AvatarLook ? item.Id : ""));
    }

    [Command(XtCmd.AvatarLookSwitch)]
    public void Switch(Player player, XtReader fields)
    {
        var item = items.Find(player.Uuid, fields.ReadString());
        bool possible = item is { Type: ItemType.AvatarLook };
        // Who has it on already is not dressed anew before everybody's eyes.
        if (possible && accounts.ByUuid(player.Uuid)?.Look != item!.Id)
            Wear(player, item);
        player.Send(new XtWriter(XtCmd.AvatarLookSwitch).WriteString(possible ? item!.Id : ""));
    }

    [Command(XtCmd.AvatarLookGet)]
    public void Get(Player player, XtReader fields)
    {
        string uuid = fields.ReadString();
        // Takes the first that exists: the look of a player who is found in the game, the worn
        // item of a stored account, a resident's look, or an empty object.
        var look = players.Find(uuid)?.Look
            ?? (accounts.ByUuid(uuid) is { } account && items.Find(uuid, account.Look) is { } item ? InfoOf(item)
                : people.ResidentLook(uuid) is { } resident ? facts.Look(resident) : []);
        var answer = new JsonObject { ["info"] = look.DeepClone(), ["gender"] = 2 };
        player.Send(new XtWriter(XtCmd.AvatarLookGet).WriteString(XtText.Pack(answer.ToJsonString())));
    }

    // --- Changing -----------------------------------------------------------------------------------------------

    private void Change(Item item, string name, int gender, JsonObject look)
    {
        // Replaces the whole component. Gender is kept within 0 to 2, so 5 becomes 2 and -1
        // becomes 0.
        item.Components[Component] = new JsonObject { ["info"] = look.DeepClone(), ["gender"] = Math.Clamp(gender, 0, 2) };
        item.Components["Name"] = new JsonObject { ["name"] = name };
        items.Save(item);
    }

    /// <summary>The others learn of it as of a newcomer: a figure that they know changes its look.</summary>
    private void Wear(Player player, Item item)
    {
        // The account keeps only the item's id, from which Dress finds the look again.
        accounts.Wear(player.Uuid, item.Id);
        player.Look = InfoOf(item);
        if (player.IsReady)
            player.Room?.Tell(player.Describe(), except: player);
    }

    private static string ReadName(XtReader fields)
    {
        // The limit applies to the decoded text. A name of 40 characters keeps its first 32 and is
        // not refused.
        string name = XtText.FromField(fields.ReadString());
        return name.Length <= LongestName ? name : name[..LongestName];
    }

    private static JsonObject ReadLook(XtReader fields) => fields.ReadJson() as JsonObject ?? throw new FormatException("A look that is no JSON object.");
}
