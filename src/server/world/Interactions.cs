using Server;

namespace Tamsel.Server;

/// <summary>What players do to the things in a room, told to everybody there.</summary>
[ServerPart]
internal sealed class Interactions(Items items)
{
    private const int LongestId = 64;

    // What clients read: a thing that stays as it is, and the state of one that rests now.
    private const int OfNoKind = 1, Snoozes = 2;

    private static string ReadId(XtReader fields) => fields.ReadString() is { Length: > 0 and <= LongestId } id ? id : throw new FormatException("An object without a proper id.");

    [Command(XtCmd.WorldObjectActionStart)]
    public void Start(Player player, XtReader fields) =>
        player.Room?.Tell(new XtWriter(XtCmd.WorldObjectActionStart).WriteString(ReadId(fields)).WriteString(player.Uuid));

    [Command(XtCmd.WorldObjectActionCancel)]
    public void Cancel(Player player, XtReader fields) => player.Room?.Tell(new XtWriter(XtCmd.WorldObjectActionCancel).WriteString(ReadId(fields)));

    [Command(XtCmd.WorldObjectActionFinish)]
    public void Finish(Player player, XtReader fields)
    {
        string id = ReadId(fields);
        if (player.Room is not { } room)
            return;
        var thing = room.Things.Find(thing => thing.Id == id);
        if (thing?.Use() == false)
            return;
        // Before the answer: the client shows what comes in while it is still at the place.
        Item[] found = [.. thing?.Find(Random.Shared).Select(find => items.Give(player.Uuid, find.What.Type, find.What.Item, find.Count)) ?? []];
        if (found.Length > 0)
            Items.Tell(player, found);
        var command = new XtWriter(XtCmd.WorldObjectActionFinish).WriteString(id).WriteInt(thing?.Type ?? OfNoKind);
        if (thing?.CanBeUsedUp == true)
            command.WriteInt(Snoozes);
        room.Tell(command);
    }

    [Command(XtCmd.WorldObjectGlide)]
    public void Glide(Player player, XtReader fields) => player.Send(new XtWriter(XtCmd.WorldObjectGlide).WriteBool(player.IsReady));

    [Command(XtCmd.WorldObjectGlideEnterExit)]
    public void EnterUpdraft(Player player, XtReader fields)
    {
        if (player.Room is not { } room)
            return;
        string updraft = ReadId(fields);
        player.Updraft = fields.ReadBool() ? updraft : player.Updraft == updraft ? null : player.Updraft;
        room.Tell(new XtWriter(XtCmd.WorldObjectGlideEnterExit).WriteString(updraft).WriteInt(room.Players.Count(other => other.Updraft == updraft)));
    }
}
