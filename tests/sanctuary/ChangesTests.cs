/*
 * Plays the owner and the server against one SanctuaryChanges, without a scene or a connection.
 * Edit turns a short text into updates, removals and a room name, and Send turns the batch back
 * into the same notation, so a test compares two strings. After a batch has been sent, the test
 * answers it itself with Confirm or Refuse. The steps share _changes, and their order is what the
 * tests are about: an edit before an answer must fare differently from one after it.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>The owner's changes, from the first one until the server has saved them.</summary>
public class ChangesTests
{
    private readonly SanctuaryChanges _changes = new();

    /// <summary>
    /// Edit uses FindRoom(0) without a check for null, so this room must exist before a name is
    /// given to it.
    /// </summary>
    public ChangesTests() => _changes.AddRoom(new RoomData { brightness = 1 });

    /// <param name="edits">Such as "lamp 2 table" for a lamp that is now 2 metres to the right on a table, "-lamp" for one that was taken away,
    /// and "name Kitchen" for the first room.</param>
    private void Edit(string edits)
    {
        foreach (string edit in edits.Split(", "))
        {
            // A lone "-" removes the thing with the empty id, and the row "rug 1, -" expects that
            // nothing is sent for it.
            if (edit.StartsWith('-'))
                _changes.Remove(edit[1..]);
            else if (edit.StartsWith("name"))
                _changes.FindRoom(0)!.roomName = edit[4..].Trim();
            else
            {
                string[] parts = edit.Split(' ');
                // Without a third part, the parent is the empty string: "lamp 1 table" stands at X
                // 1 on the table, "rug 1" at X 1 on nothing.
                var place = new Vector3(float.Parse(parts[1]), 0, 0);
                _changes.Update(new UpdateItem(parts[0]) { position = place, parentItemId = parts.ElementAtOrDefault(2) ?? "" });
            }
        }
    }

    /// <summary>Sends all changes, and describes them in the same way.</summary>
    private string Send() => _changes.Send() is not { } batch ? "" : string.Join(", ",
    [
        .. batch.Updates.Select(static it => $"{it.denItemInvId} {it.position.X} {it.parentItemId}".Trim()),
        .. batch.Removals.Select(static it => "-" + it.denItemInvId),
        .. batch.Rooms.Select(static room => $"name {room.roomName}".Trim()),
    ]);

    /// <summary>
    /// Confirm without ids accepts the whole batch, which then is the saved home that later edits
    /// start from.
    /// </summary>
    private void Save(string edits)
    {
        Edit(edits);
        Send();
        _changes.Confirm();
    }

    /// <summary>
    /// In the third row the lamp goes because its table goes. In the last one the name returns to
    /// what it was, so nothing is left to send.
    /// </summary>
    [Theory]
    [InlineData("chair 1, chair 2", "chair 2")]
    [InlineData("chair 1, -chair, chair 3", "chair 3")]
    [InlineData("lamp 1 table, rug 1, -table", "rug 1, -table, -lamp")]
    [InlineData("rug 1, -", "rug 1")]
    [InlineData("name Kitchen", "name Kitchen")]
    [InlineData("name Kitchen, name", "")]
    public void Only_the_last_change_of_each_thing_is_sent(string edits, string sent)
    {
        Edit(edits);
        Assert.Equal(sent, Send());
    }

    [Fact]
    public void What_the_server_refuses_is_sent_again_below_newer_changes()
    {
        Save("chair 1, lamp 1, rug 1");
        Edit("chair 2, -lamp, -rug, name Kitchen");
        Send();
        Assert.True(_changes.IsUnsaved("chair") && _changes.IsTakenAway("lamp"));
        Edit("chair 3, rug 3");
        Assert.False(_changes.IsTakenAway("rug"));
        _changes.Refuse();
        // Chair 3 and rug 3 are newer than the refused batch and win. The lamp's removal and the
        // name come back out of it.
        Assert.Equal("chair 3, rug 3, -lamp, name Kitchen", Send());
        _changes.Confirm();
        Assert.False(_changes.IsUnsaved("chair") || _changes.IsTakenAway("lamp") || _changes.AwaitsAnswer);
        Assert.Equal("", Send());
    }

    [Fact]
    public void What_the_server_could_not_leave_in_its_place_is_no_longer_in_the_home()
    {
        Save("chair 1, cup 1 chair, lamp 1");
        Edit("chair 2, lamp 2, rug 1, -sofa");
        Send();
        Edit("rug 3");
        // The rug has a newer edit and the sofa was to go anyway, so neither is reported.
        Assert.Equal(["chair", "cup"], _changes.Confirm("chair", "cup", "rug", "sofa"));
        Assert.Equal(["lamp"], _changes.WayBack.Places.Keys);
    }

    [Fact]
    public void The_way_back_leads_to_the_home_before_it_was_saved_while_decorating()
    {
        Save("chair 1, lamp 1");
        Edit("chair 2, -lamp, rug 1, name Kitchen");
        _changes.KeepWayBack();
        Save("table 1");
        Edit("chair 3, sofa 1");
        Assert.Equal(["chair", "lamp"], _changes.WayBack.Places.Keys.Order());
        _changes.GoBack();
        // The table was saved after KeepWayBack and goes, too. The sofa was never sent, so it
        // needs no removal.
        Assert.Equal("chair 1, lamp 1, -rug, -table, name", Send());
        _changes.Confirm();
        _changes.EndWayBack();
        Assert.Equal(1, _changes.WayBack.Places["chair"].position.X);
    }

    [Fact]
    public void Going_back_leaves_furniture_that_was_still_loading()
    {
        Save("chair 1");
        Edit("chair 2");
        Send();
        _changes.BeginWayBack();
        _changes.AddSaved(new UpdateItem("lamp"));
        _changes.Confirm();
        Edit("rug 1");
        Send();
        _changes.AddSaved(new UpdateItem("rug"));
        _changes.Confirm();
        _changes.GoBack();
        // Chair 2 was sent before the way back began, so it stays.
        Assert.Equal("-rug", Send());
    }

    [Fact]
    public void Nothing_goes_back_onto_a_table_that_was_given_away()
    {
        Save("table 1, lamp 1 table, chair 1");
        // The lamp stood on the table and loses its place with it.
        _changes.ForgetPlace("table");
        Assert.Equal(["chair"], _changes.WayBack.Places.Keys);
    }
}
