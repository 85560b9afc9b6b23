/*
 * Checks reports about other players and suspensions by the owner. The first test works through
 * the client's windows and looks at what stays in them when the server refuses a report. The
 * second changes the settings file of the running server through Suspend, then watches the
 * friend's connection, the answers to logins and the end of the player's own game.
 */
using System.Text.Json.Nodes;
using Tamsel.ChatVoice.Tests;

namespace Tamsel.Social.Tests;

public class ModerationTests : ChatTest
{
    [Fact]
    public void A_report_arrives_or_stays_to_be_sent_again()
    {
        ArriveInTalk();
        string uuid = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        UI_Window_PlayerCard.OpenWindow(uuid);
        Press("UI_Window_PlayerCard/ReportButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ReportPlayer>().OrNull() is { IsOpen: true });
        // The form for reports begins with the list of reasons. The Tab key moves on to the text field.
        Frames(5);
        Press(Key.Tab);
        Frames(5);
        Hand.Type("100% rude");
        Frames(5);
        Press("UI_Window_ReportPlayer/SendButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_ReportPlayer>().Exists());
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());

        // The server refuses a report about an unknown player. The player's text stays in the window.
        UI_Window_ReportPlayer.OpenWindow(new UserInfo("nobody", "Nobody"));
        Press("UI_Window_ReportPlayer/Words");
        Frames(5);
        Hand.Type("Rude");
        Frames(20);
        // The window is kept for two comparisons: its text has to survive the refusal, and the
        // next report has to open in another window than this one.
        var window = CoreWindowManager.GetWindow<UI_Window_ReportPlayer>()!;
        window.BtnClicked_ReportPlayer();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true });
        Assert.Equal("Rude", window.GetInChildren<InputField>()!.Text);
        Press("UI_Window_OkErrorPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());

        // A report about somebody else begins without this text.
        UI_Window_ReportPlayer.OpenWindow(new UserInfo(uuid, "Friend"));
        Until(() => CoreWindowManager.GetFocusedWindow() is UI_Window_ReportPlayer next && next != window, what: "the next report");
        Assert.Equal("", CoreWindowManager.GetFocusedWindow()!.GetInChildren<InputField>()!.Text);
    }

    [Fact]
    public void Players_whom_the_owner_suspends_leave_at_once_and_cannot_come_back()
    {
        Arrive();
        using var friend = Visitor();
        Suspend("friend");
        var penalty = Expect(friend, XtCmd.FacilitatorDiscipline);
        // The values are read from the message one after the other, so their order in the tuple is
        // the order of the message.
        Assert.Equal((DisciplineType.Suspension, true, -1), (penalty.ReadString(), penalty.ReadBool(), penalty.ReadInt()));
        Until(() => friend.Pump().Losses == 1, what: "the end of the connection");
        Assert.Equal("player_suspended", (string?)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["error"]);
        // Without names, the list becomes empty and the suspension ends, so the same login
        // succeeds again.
        Suspend();
        Assert.Equal(200, Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Status);

        Assert.False(GameLoop.QuitRequested);
        Suspend(Me);
        Until(() => GameLoop.QuitRequested, what: "the end of the game");
        ExpectErrors("SUSPENDED_PERMANENT");
    }

    /// <summary>
    /// Replaces the whole list of suspended players and keeps the other settings. Whoever isn't
    /// named is no longer suspended. The server gets no message about this and has to notice the
    /// changed file by itself.
    /// </summary>
    private void Suspend(params string[] players)
    {
        string file = Path.Combine(DataFolder, "server", "settings.json");
        var settings = JsonNode.Parse(File.ReadAllText(file))!;
        settings["Suspended"] = new JsonArray([.. players.Select(player => JsonValue.Create(player))]);
        File.WriteAllText(file, settings.ToJsonString());
    }
}
